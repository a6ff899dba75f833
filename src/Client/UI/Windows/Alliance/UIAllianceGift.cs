using Game.Level;

namespace UI;

/// <summary>What members have left for everybody: a tab for common gifts, one for rare ones, and the alliance's chest above them.</summary>
[OverTab(ALLIANCE)]
[Beside(typeof(UIChat))]
[ClosesAt(TEventType.AllianceExiting)]
[Popup("Alliance/UIAllianceGift")]
public sealed class UIAllianceGift : HistoricPopupLayer
{
    /// <summary>The kinds of gifts.</summary>
    const int Common = 1, Rare = 2;

    const int SecondsBetweenQuestions = 20;
    const string Top = "Root/Top/";
    const string Content = "Root/Content/";

    /// <summary>Colours the names of gifts, by their rows.</summary>
    static readonly Dictionary<int, string> colorDic = new()
    {
        [2001] = "<color=#9BFF96>{0}</color>",
        [2002] = "<color=#9BFF96>{0}</color>",
        [2003] = "<color=#8FD0FF>{0}</color>",
        [2004] = "<color=#8FD0FF>{0}</color>",
        [2005] = "<color=#FF96FD>{0}</color>",
        [2006] = "<color=#F9CF5F>{0}</color>",
    };

    [PopupField(Top + "Img/ChestRoot")] Animation chestClip;
    [PopupField(Top + "Img/red/Text")] Text chestCount;
    [PopupField(Top + "Level")] Text level;
    [PopupField(Top + "Key/Num")] Text keys;
    [PopupField(Top + "Slider")] Slider experienceBar;
    [PopupField(Top + "Slider/Text")] Text experience;
    [PopupField("Root/Tab/tabs")] SkelnTabGroup tabs;
    [PopupField("Root/Tab/tabs/tab1/red/Text")] Text commonCount;
    [PopupField("Root/Tab/tabs/tab2/red/Text")] Text rareCount;
    [PopupField(Content + "ScrollView")] ScrollViewPro commonList;
    [PopupField(Content + "ScrollViewLong")] ScrollViewPro rareList;
    [PopupField(Content + "Buttom")] SceneObject claimAllBar;
    [PopupField(Content + "Buttom/Button")] SceneObject claimAll;
    [PopupField(Content + "Buttom/Limit/Title/Text")] Text limitText;
    [PopupField(Content + "BuyAllianceGift/CommonText")] SceneObject commonHint;
    [PopupField(Content + "BuyAllianceGift/AdvancedText")] SceneObject rareHint;
    [PopupField("Root/EmptyTips")] SceneObject emptyTips;

    /// <summary>What the lists show, by the kind of gift.</summary>
    readonly Dictionary<int, List<R8UnionGift>> giftItemDataDic = [];

    /// <summary>What the player has clicked last; prizes fly from there.</summary>
    SceneObject? curClickRewardItem;

    /// <summary>The next answer to a claim opens the popup with the prizes. Of several claims only the first one's does.</summary>
    bool isOnGetAllReward;

    float lastClickTime;
    int curTabIndex = Common;

    /// <summary>In how many seconds the server is asked for new gifts.</summary>
    int refreshTime = SecondsBetweenQuestions / 2;

    public override bool LFullScreen => true;

    static AllianceGiftGameData Gifts => AllianceGiftGameData.I;

    List<R8UnionGift> Shown => giftItemDataDic.GetValueOrDefault(curTabIndex) ?? [];

    /// <summary>The day's limit holds for common gifts only.</summary>
    string? ReasonOfLimit => curTabIndex == Common && Gifts.NormalRewardLimit() ? "Union_Gift_Limit_Tips" : null;

    string? ReasonOfNone => Shown.Exists(AllianceGiftGameData.IsClaimable) ? null : "ERRCODE_uniongifttreasureboxallget";

    protected override void OnLoad()
    {
        sceneObject.Child(Top + "Info")
            .OnClick(() => PopupManager.I.ShowPanel<UIAllianceGiftRule>(new UIAllianceGiftRuleData { rules = "Union_Gift_Tips" }));
        sceneObject.Child(Top + "Img").OnClick(OpenChest, unless: Reason.None);
        claimAll.OnClick(ClaimAll, unless: () => ReasonOfLimit ?? ReasonOfNone);
        sceneObject.Child(Content + "BuyAllianceGift/Button").OnClick(GetMore);

        foreach (var tab in tabs.SceneObject.Children)
            tab.Get<SkelnTab>().AddTabClickEvent((target, _) => ShowTab(target.SceneObject.Name == "tab1" ? Common : Rare));
    }

    protected override void OnShown()
    {
        tabs.TurnTabOn(tabs.SceneObject.Child("tab1").Get<SkelnTab>());
        ShowTab(Common);
        Gifts.RefreshUnionGiftInfo();
        Every(1, Tick);
    }

    [PopupEvent(TEventType.UnionGiftInfoAck)]
    [PopupEvent(TEventType.ReceiveGiftAck)]
    [PopupEvent(TEventType.ReceiveBigChestsAck)]
    void ShowAll()
    {
        Sort();
        ShowChest();
        if (Gifts.ClaimLimit is { } limit) limitText.Value = $"{Gifts.GetRewardCount}/{limit}";

        ShowCount(commonCount, giftItemDataDic[Common].Count(AllianceGiftGameData.IsClaimable));
        ShowCount(rareCount, giftItemDataDic[Rare].Count(AllianceGiftGameData.IsClaimable));
        ShowRows();
    }

    /// <summary>What can be claimed comes first. Common gifts that are more than the day allows aren't shown.</summary>
    void Sort()
    {
        bool isLimitReached = Gifts.NormalRewardLimit();
        giftItemDataDic[Common] = [];
        giftItemDataDic[Rare] = [];
        foreach (var gift in Gifts.UnionGifts.OrderBy(gift => gift.isRewarded).ThenByDescending(gift => gift.invalidTime))
        {
            if (gift.showTime <= GameTime.Time || CH<CUnionGift>.I(gift.cfgID) is not { } row) continue;
            if (row.Type == Common && isLimitReached && AllianceGiftGameData.IsClaimable(gift)) continue;

            giftItemDataDic.GetValueOrDefault(row.Type)?.Add(gift);
        }
    }

    void ShowChest()
    {
        chestClip.Enabled = Gifts.UnionBigChests.Count > 0;
        ShowCount(chestCount, Gifts.UnionBigChests.Count);
        if (Gifts.CurChestMeta is not { } row) return;

        bool isHighest = Gifts.Level >= Gifts.ChestMaxLevel;
        level.Value = $"Lv.{Gifts.Level}";
        keys.Value = $"{Gifts.Key}/{row.Needkey}";
        experienceBar.Value = isHighest ? 1 : Gifts.Exp / (float)row.Needexperience;
        experience.Value = isHighest ? LocalizationMgr.Get("UI_Common_Max_Text") : $"{Gifts.Exp}/{row.Needexperience}";
    }

    static void ShowCount(Text count, int value)
    {
        count.Value = $"{value}";
        count.SceneObject.Parent!.Active = value > 0;
    }

    void ShowTab(int tab)
    {
        curTabIndex = tab;
        commonList.SceneObject.Active = claimAllBar.Active = commonHint.Active = tab == Common;
        rareList.SceneObject.Active = rareHint.Active = tab == Rare;
        ShowAll();
    }

    void ShowRows()
    {
        var list = curTabIndex == Common ? commonList : rareList;
        var gifts = Shown;
        list.SetRows(gifts, FillRow, resetPos: false);
        emptyTips.Active = gifts is [];
    }

    void Tick()
    {
        if (--refreshTime <= 0)
        {
            refreshTime = SecondsBetweenQuestions;
            Gifts.RefreshUnionGiftInfo();
        }

        ShowRows();
    }

    void FillRow(SceneObject row, R8UnionGift gift)
    {
        if (CH<CUnionGift>.I(gift.cfgID) is not { } kind) return;

        bool isOver = gift.invalidTime <= GameTime.Time;
        row.Child("Received").Active = gift.isRewarded;
        row.Child("Disable").Active = isOver;
        row.Child("Button").Active = !gift.isRewarded && !isOver;

        long until = isOver || gift.isRewarded ? gift.showTime : gift.invalidTime;
        row.Get<Text>("Time").Value = UIHelper.GetFormatTime(until - GameTime.Time);

        UIHelper.SetImage(row.Get<Image>("Icon"), kind.Image, "Item");
        row.Get<Text>("Icon/Count").Value = curTabIndex == Rare
            ? $"x{CH<CReward>.I(kind.Reward)?.Rewards().FirstOrDefault()?.val ?? 0}"
            : "";
        row.Get<Text>("Name").Value = string.Format(colorDic.GetValueOrDefault(gift.cfgID, "{0}"), LocalizationMgr.Get(kind.Name));
        row.Get<Text>("Desc").Value = LocalizationMgr.Format(kind.Desc, UIHelper.PlainName(gift.providerName), gift.giftName);
        row.Child("Button").OnClick(() => Claim(row, gift, kind), unless: () => ReasonOfLimit);
    }

    void Claim(SceneObject row, R8UnionGift gift, CUnionGift kind)
    {
        curClickRewardItem = row;
        isOnGetAllReward = true;
        row.Child("Received").Active = true;
        row.Child("Button").Active = false; // The second half of a double click would be refused.
        Gifts.ReqReceiveGift([gift.giftID], kind.Type, OnClaimed);
    }

    void ClaimAll()
    {
        curClickRewardItem = claimAll;
        isOnGetAllReward = true;
        Gifts.ReqReceiveAllGift(curTabIndex, OnClaimed);
    }

    void OpenChest()
    {
        if (!UIHelper.CheckClick(ref lastClickTime)) return;

        curClickRewardItem = chestClip.SceneObject;
        if (!Gifts.ReceiveBigChests(OnOpened)) FloatTips.FloatKey("Union_Gift_No_Key");
    }

    void GetMore()
    {
        if (curTabIndex != Common)
        {
            Close();
            ShopMgr.I.OpenGiftPanel(ShopTabEnum.Limited);
            return;
        }

        FieldVisit.I.LeaveFirst(() =>
        {
            Close();
            WndMgr.Hide<UIChat>();

            TaskUtils.JumpToWorld(TaskUtils.MapSearch.RallyTargets);
        });
    }

    /// <summary>Shows what was claimed, also to whoever has closed the window meanwhile.</summary>
    void OnClaimed(ReceiveGiftAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        if (answer.assets is [])
        {
            D.Error("OnReceiveGiftAck error rewards.assets.Count = 0");
            return;
        }

        // Not all that was asked for could be claimed.
        List<CUnionGift> claimed = [.. Gifts.UnionGifts.Where(gift => answer.giftIDs.Contains(gift.giftID))
            .Select(gift => CH<CUnionGift>.I(gift.cfgID)).OfType<CUnionGift>()];
        int keyCount = claimed.Sum(kind => kind.Getkey);
        int expCount = claimed.Sum(kind => kind.Getexperience);
        if (!isOnGetAllReward)
        {
            FlyClaimed(answer.assets, keyCount, expCount);
            return;
        }

        isOnGetAllReward = false;
        ShowClaimed(new() { rewards = answer.assets, keyItemCount = keyCount, expItemCount = expCount });
    }

    /// <summary>Only sends the prizes to their places, since the popup still shows what the claim before this one has brought.</summary>
    void FlyClaimed(List<TypIDVal> assets, int keyCount, int expCount)
    {
        var start = curClickRewardItem.Alive?.Transform.Position ?? default;
        Fly(ConfigID.UnionGiftKey, keyCount, keys);
        Fly(ConfigID.UnionGiftExp, expCount, experience);
        UIHelper.FlyItems(UIHelper.FormtRewards(assets), start);

        void Fly(int item, int count, Text target)
        {
            if (count < 1) return;

            var gain = new TypIDVal { typ = AssetType.Item, ID = item, val = count };
            UIHelper.FlyUnionGiftItems(gain, start, target.Transform.Position);
        }
    }

    /// <inheritdoc cref="OnClaimed"/>
    void OnOpened(ReceiveBigChestAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        if (answer.assets is [])
        {
            D.Error("OnReceiveBigChestsAck error rewards.assets.Count = 0");
            return;
        }

        ShowClaimed(new() { rewards = UIHelper.FormtRewards(answer.assets) });
    }

    static void ShowClaimed(UIGetRewardListData prizes)
    {
        prizes.beside = UIGetRewardList.ClaimNext(button => button.Name switch
        {
            "Img" => Gifts.UnionBigChests.Count > 0,
            "Button" => button.Parent?.FindChild("Received") != null,
            _ => false,
        });
        PopupManager.I.ShowPanel<UIGetRewardList>(prizes);
    }
}

public sealed class UIAllianceGiftRuleData : PopupData
{
    /// <summary>The key of the text.</summary>
    public string rules = "";
}

/// <summary>Explains the gifts, and closes when the player leaves the alliance's tab.</summary>
[OverTab(ALLIANCE)]
[Popup("Activity/UIActivityRules")]
public sealed class UIAllianceGiftRule : HistoricPopup
{
    [PopupField("Root/Scroll View/Viewport/Content/Text")] Text text;

    public override bool DisposeOnClose => true;

    protected override void OnShown()
    {
        text.Value = Data is UIAllianceGiftRuleData { rules: not "" } data ? LocalizationMgr.Get(data.rules).Replace(@"\n", "\n") : "";
        UIActivityRules.FitPanel(sceneObject);
    }
}
