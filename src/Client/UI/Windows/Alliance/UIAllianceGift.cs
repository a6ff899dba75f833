using Game.Level;

namespace UI;

/// <summary>Gifts from members for the whole alliance, with one tab for common and one for rare ones.</summary>
[OverTab(ALLIANCE)]
[Beside(typeof(UIChat))]
[CloseOn(TEventType.AllianceExiting)]
[Popup("Alliance/UIAllianceGift")]
public sealed class UIAllianceGift : HistoricPopupLayer
{
    /// <summary>Types of gift.</summary>
    const int Common = 1, Rare = 2;

    const int PollInterval = 20;
    const string Content = "Root/Content/";

    /// <summary>Colours of gift names, by row id.</summary>
    static readonly Dictionary<int, string> colorDic = new()
    {
        [2001] = "<color=#9BFF96>{0}</color>",
        [2002] = "<color=#9BFF96>{0}</color>",
        [2003] = "<color=#8FD0FF>{0}</color>",
        [2004] = "<color=#8FD0FF>{0}</color>",
        [2005] = "<color=#FF96FD>{0}</color>",
        [2006] = "<color=#F9CF5F>{0}</color>",
    };

    [PopupField("Root/Top")] AllianceChest chest;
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

    /// <summary>Contents of the lists, by type of gift.</summary>
    readonly Dictionary<int, List<R8UnionGift>> giftItemDataDic = [];

    /// <summary>Whether the next successful claim opens the popup with the rewards.</summary>
    bool isPopupPending;

    int curTabIndex = Common;

    int secondsUntilPoll = PollInterval / 2;

    public override bool LFullScreen => true;

    static AllianceGiftGameData Gifts => AllianceGiftGameData.I;

    List<R8UnionGift> Shown => giftItemDataDic.GetValueOrDefault(curTabIndex) ?? [];

    /// <summary>The daily limit only applies to common gifts.</summary>
    string? LimitRefusal => curTabIndex == Common && Gifts.NormalRewardLimit() ? "Union_Gift_Limit_Tips" : null;

    string? NothingToClaimRefusal => Shown.Exists(AllianceGiftGameData.IsClaimable) ? null : "ERRCODE_uniongifttreasureboxallget";

    protected override void OnLoad()
    {
        claimAll.OnClick(ClaimAll, unless: () => LimitRefusal ?? NothingToClaimRefusal);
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
        if (Gifts.ClaimLimit is { } limit) limitText.Value = $"{Gifts.GetRewardCount}/{limit}";

        ShowCount(commonCount, giftItemDataDic[Common].Count(AllianceGiftGameData.IsClaimable));
        ShowCount(rareCount, giftItemDataDic[Rare].Count(AllianceGiftGameData.IsClaimable));
        ShowRows();
    }

    /// <summary>Sorts claimable gifts first. Common gifts beyond the daily limit are left out.</summary>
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

    internal static void ShowCount(Text count, int value)
    {
        count.Value = $"{value}";
        count.SceneObject.Parent!.Active = value > 0;
    }

    void ShowTab(int tab)
    {
        curTabIndex = tab;
        commonList.SceneObject.Active = tab == Common;
        commonHint.Active = tab == Common;
        claimAllBar.Active = tab == Common;
        rareList.SceneObject.Active = tab == Rare;
        rareHint.Active = tab == Rare;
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
        if (--secondsUntilPoll <= 0)
        {
            secondsUntilPoll = PollInterval;
            Gifts.RefreshUnionGiftInfo();
        }

        // Gifts can expire, which changes the tabs' counts.
        ShowAll();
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
        row.Child("Button").OnClick(() => Claim(row, gift, kind), unless: () => LimitRefusal);
    }

    void Claim(SceneObject row, R8UnionGift gift, CUnionGift kind)
    {
        // Mark the gift as claimed without waiting for the answer.
        row.Child("Received").Active = true;
        row.Child("Button").Active = false;
        isPopupPending = true;
        Gifts.ReqReceiveGift([gift.giftID], kind.Type, answer => OnClaimed(answer, row));
    }

    void ClaimAll()
    {
        isPopupPending = true;
        Gifts.ReqReceiveAllGift(curTabIndex, answer => OnClaimed(answer, claimAll));
    }

    void GetMore()
    {
        if (curTabIndex != Common)
        {
            Close();
            ShopMgr.I.OpenGiftPanel(ShopTabEnum.Limited);
            return;
        }

        FieldVisit.I.RunAfterLeaving(() =>
        {
            Close();
            WndMgr.Hide<UIChat>();

            // Players who can't join rallies yet have to fight monsters alone.
            TaskUtils.JumpToWorld(
                MenuOepnUtils.UnlockUnionRallyState ? TaskUtils.MapSearch.RallyTargets : TaskUtils.MapSearch.Monsters);
        });
    }

    /// <summary>Shows the claimed rewards, even if the player has closed the window in the meantime.</summary>
    /// <param name="claimed">The row or button that was clicked.</param>
    void OnClaimed(ReceiveGiftAck answer, SceneObject claimed)
    {
        if (answer.err != ErrCodeSuccess) return;

        if (answer.assets is [])
        {
            D.Error("OnReceiveGiftAck error rewards.assets.Count = 0");
            return;
        }

        // The server may have refused some of the requested gifts.
        List<CUnionGift> gifts = [.. Gifts.UnionGifts.Where(gift => answer.giftIDs.Contains(gift.giftID))
            .Select(gift => CH<CUnionGift>.I(gift.cfgID)).OfType<CUnionGift>()];
        int keyCount = gifts.Sum(kind => kind.Getkey);
        int expCount = gifts.Sum(kind => kind.Getexperience);
        if (isPopupPending)
        {
            isPopupPending = false;
            ShowPrizes(new() { rewards = answer.assets, keyItemCount = keyCount, expItemCount = expCount });
            return;
        }

        // The answer to another claim has already opened the popup.
        var start = claimed.Alive?.Transform.Position ?? default;
        chest.FlyGains(keyCount, expCount, start);
        UIHelper.FlyItems(UIHelper.FormtRewards(answer.assets), start);
    }

    internal static void ShowPrizes(UIGetRewardListData prizes)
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
