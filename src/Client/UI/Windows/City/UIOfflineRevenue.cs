namespace UI;

public sealed class UIOfflineRevenueData : PopupData
{
    public string title = "", desc = "", btnText = "";
}

/// <summary>The merge field's income during the player's absence. A second page sells ways to earn more.</summary>
[Popup("OfflineProfit/OfflineProfit")]
public sealed class UIOfflineRevenue : HistoricPopup
{
    const float CountSeconds = 1.2f;
    const int InitialSlots = 4;
    const string TripleKey = "Offline3times";

    [PopupField("Root/TitleBar/TitleText")] Text title;
    [PopupField("Root/Turn/HelpBtn")] SceneObject helpBtn;
    [PopupField("Root/Turn/BackBtn")] SceneObject backBtn;
    [PopupField("Root/Income/Amount/Text")] Text income;
    [PopupField("Root/Income/Rate")] Text rate;
    [PopupField("Root/Income/Clock")] TimeTextWidget timeToLimit;
    [PopupField("Root/Income/Limit/Text")] Text limit;
    [PopupField("Root/Income/Limit/AddBtn")] SceneObject addBtn;
    [PopupField("Root/Places")] SceneObject places;
    [PopupField("Root/NoMonthCard")] SceneObject plainClaim;
    [PopupField("Root/NoMonthCard/Text")] Text hint;
    [PopupField("Root/NoMonthCard/Button")] BtnIconWidget advertBtn;
    [PopupField("Root/HaveMonthCard")] SceneObject tripleClaim;
    [PopupField("Root/HaveMonthCard/Button")] BtnDescWidget tripleBtn;
    [PopupField("Root/Desc")] SceneObject help;
    [PopupField("Root/Desc/MonthCard/Button")] BtnDescWidget cardBtn;
    [PopupField("Root/Desc/MaxTime")] OfflineGiftWidget limitUpgrade;

    long curSpeed;

    public override bool PopBackEnabled => true;

    static OfflineIncomeInfo Income => LOfflineRevenue.I.offlineData;

    protected override void OnLoad()
    {
        sceneObject.Child("Root/NoMonthCard/Close").OnClick(
            () => LOfflineRevenue.I.SendAcquireOfflineRevenue(times: false), unless: ReasonAgainst);
        helpBtn.OnClick(() => Turn(toHelp: true));
        addBtn.OnClick(() => Turn(toHelp: true));
        backBtn.OnClick(() => Turn(toHelp: false));

        int stage = MenuOepnUtils.GetFuncOpenGameLevel(TripleKey);
        hint.Value = LocalizationMgr.Format("No_ad_offline", stage);
        hint.SceneObject.Active = CH<CLevel>.I(stage) != null;

        cardBtn.SetBtnClickCallBack(() =>
        {
            Close();
            MonthCardMgr.I.OpenMonthCardPop(MonthCardEnum.Ad);
        });
    }

    protected override void OnPreShown()
    {
        var data = (UIOfflineRevenueData)InitData!;
        title.Value = data.title;
        advertBtn.SetData(data.btnText, showIcon: true);
        tripleBtn.SetData(data.btnText);
        Refresh();
        LOfflineRevenue.I.SendAdventureOfflineIncomePanelReq();
    }

    protected override void OnHidden() => timeToLimit.Clear();

    static Reason? ReasonAgainst() => Income.current > 0 ? null : "ERRCODE_buildingresgatherfailed";

    static void WatchAdvert()
    {
        int group = AdShopGameData.I.GetGroupId(ShopLogicConfig.Offline_AdID);
        AdTimingMgr.I.Play(
            AdTimingConst.OFFLINE_REVENUE, _ => OnAdvertWatched(group), onAdPlayFailedAction: null, group, ShopLogicConfig.Offline_AdID);
    }

    static void OnAdvertWatched(int group)
    {
        AdTimingMgr.I.AdTimingBI("AdEndToSendAcquireOfflineRevenue", $"groupId:{group}", $"adShopId:{ShopLogicConfig.Offline_AdID}");
        LOfflineRevenue.I.SendAcquireOfflineRevenue(times: true);
    }

    [PopupEvent(TEventType.OffLineGift)]
    void OnLimitRaised() => LOfflineRevenue.I.SendAdventureOfflineIncomePanelReq();

    [PopupEvent(TEventType.OfflineRevenueRefresh)]
    public override void Refresh()
    {
        Turn(toHelp: false);
        advertBtn.SetBtnClickCallBack(WatchAdvert, unless: ReasonAgainst);
        tripleBtn.SetBtnClickCallBack(() => LOfflineRevenue.I.SendAcquireOfflineRevenue(times: true), unless: ReasonAgainst);

        income.Value = ResourceUtils.GetResourceShowStr(Income.current);
        limit.Value = UIHelper.Pair(LocalizationMgr.Get("Offline_limit"), ResourceUtils.GetResourceShowStr(Income.max));
        timeToLimit.SetData(GameTime.Time + Income.maxTime);
        ShowRate();
        ShowSlots();
        addBtn.Active = limitUpgrade.Offer(Income);
    }

    /// <summary>Shows the hourly rate. If it has risen, counts up to the new value; a lower one is shown immediately.</summary>
    void ShowRate()
    {
        long from = Math.Min(curSpeed, Income.addPerHour);
        long gain = Income.addPerHour - from;
        curSpeed = Income.addPerHour;
        if (gain == 0)
            Write(1);
        else
            Tween.Run(rate, CountSeconds, Write);

        void Write(float part)
        {
            long shown = from + (long)(gain * (double)part);
            rate.Value = UIHelper.PerHour(ResourceUtils.GetResourceShowStr(shown));
        }
    }

    void ShowSlots()
    {
        int count = Income.slotCount < InitialSlots ? InitialSlots : MetaConfig.OfflineQueenLimit;
        UIHelper.FillList(places, count, (node, index) =>
            node.Get<UIOfflineRevenueTroopItem>()
                .InitData(index, Income.slot.ElementAtOrDefault(index), locked: index >= Income.slotCount));
    }

    void Turn(bool toHelp)
    {
        bool hasCard = MonthCardMgr.I.GetHavaCard(MonthCardEnum.Common);
        bool isTriple = hasCard || MenuOepnUtils.CheckFuncOpenState(TripleKey);
        help.Active = toHelp;
        backBtn.Active = toHelp;
        helpBtn.Active = !toHelp;
        plainClaim.Active = !toHelp && !isTriple;
        tripleClaim.Active = !toHelp && isTriple;
        places.Active = !toHelp && MenuOepnUtils.CheckFuncOpenState("Hero_System_OpenLevel");
        ShowCardButton(hasCard);
    }

    /// <summary>Shows the month card's remaining time or, if it is for sale, its price.</summary>
    void ShowCardButton(bool hasCard)
    {
        var card = MonthCardMgr.I.GetMonthCardGift(MonthCardEnum.Common);
        cardBtn.SetRootVisible(hasCard || card != null);
        if (hasCard)
            cardBtn.SetData(LocalizationMgr.Format("Gift_monthcard_time_left", MonthCardMgr.I.GetMonthCardLeftDay(MonthCardEnum.Common)));
        else if (card != null)
            cardBtn.SetPrice(card);
    }
}

/// <summary>Sells the next increase of the income's storage limit.</summary>
public sealed class OfflineGiftWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Title")] Text title;
    [PopupField("Text")] Text desc;
    [PopupField("Time/Now")] Text now;
    [PopupField("Time/Then")] Text then;
    [PopupField("Button")] BtnDescWidget button;

    /// <returns>Whether there is an increase to buy.</returns>
    public bool Offer(OfflineIncomeInfo income)
    {
        int[] packs = MetaConfig.OfflineCapacityPrice;
        int[] limits = MetaConfig.OfflineCapacityUpgrade;
        int step = Array.FindIndex(packs, pack => pack != 0 && !income.maxBought.Contains(pack));
        var gift = step < 0 ? null : GiftGameData.I.GetPeriodGiftData(packs[step], GiftTypeEnum.OffLine);
        bool isOffered = gift is { IsSoldOut: false };
        SetRootVisible(isOffered);
        if (!isOffered) return false;

        now.Value = ResourceUtils.GetResourceShowStr(income.max);
        then.Value = ResourceUtils.GetResourceShowStr(income.max + limits[step] - limits[step - 1]);
        SetData(LocalizationMgr.Get("Offline_limit"), gift!.GetDesc(), gift);
        return true;
    }

    void SetData(string name, string text, GiftItemData gift)
    {
        title.Value = name;
        desc.Value = text;
        button.SetPrice(gift);
        button.SetBtnClickCallBack(() => GiftMgr.I.Buy(gift));
    }
}
