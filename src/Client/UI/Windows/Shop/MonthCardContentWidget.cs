namespace UI;

/// <summary>Free gifts for watching videos, in the window for cards. Videos aren't supported, so it is never shown.</summary>
public sealed class MonthCardContentWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Title/TitleText")] Text titleText;
    [PopupField("Title/Time/BG")] TimeTextWidget timeDesc;
    [PopupField("Reward")] SceneObject rewardRootObj;

    readonly List<AdItemNewWidget> rewardList = [];

    /// <returns>False if there are no gifts for videos.</returns>
    public override bool SetData()
    {
        titleText.Value = LocalizationMgr.Get("Gift_freereward_title");
        if (GiftGameData.I.GetPeriodGiftDats(GiftTypeEnum.Daily) is [var daily, ..])
            timeDesc.SetData(daily.GetInvalidTime());

        CADShop[] rows = [.. AdShopGameData.I.GetAdShopPanelData().Where(row => AdShopGameData.I.GetAdGroupData(row.Group) != null)];
        UIHelper.FillSlots(rewardList, rows, (reward, row) => reward.SetData(row));

        return rows is not [];
    }

    public override void Clear()
    {
        timeDesc.Clear();
        foreach (var reward in rewardList) reward.Clear();
    }

    protected override void OnInit() => rewardList.AddRange(rewardRootObj.Children.Select(node => new AdItemNewWidget(node)));
}

/// <summary>A gift for watching a video. Shows how many have been watched today, the time until the next one, or what unlocks it.</summary>
public sealed class AdItemNewWidget(SceneObject? root) : ItemNewWidget(root)
{
    /// <summary>Value for the number of videos per day if there is no limit.</summary>
    const int NoLimit = -1;

    const string SomeWatchedColor = "#F35D5D", AllWatchedColor = "#9DFE96", WaitingColor = "#54FF32", PlainColor = "#FCF4E1";

    [PopupField("Note")] SceneObject note;
    [PopupField("Note")] TimeTextWidget untilNext;
    [PopupField("Note/Text")] Text count;
    [PopupField("UnLock")] SceneObject unLockObj;
    [PopupField("UnLock/Text0")] Text unlockText;
    [PopupField("Check")] SceneObject checkImg;
    [PopupField("Button")] SceneObject watchBtn;

    public void SetData(CADShop row)
    {
        Clear();
        SetData(new TypIDVal { typ = row.ShowType, ID = row.ShowIcon }, needTips: false, needName: true, needCount: false);
        SetCount(UIStringUtils.ExchangeValue(AmountOf(row)));

        var group = AdShopGameData.I.GetAdGroupData(row.Group)!;
        ShowWatchedCount(row, group);
        ShowCooldown(row, group);
        SetBtnClickCallBack(
            () => Watch(row), unless: () => row.IsLocked ? LocalizationMgr.Format("System_Adshop_text_9", row.Openlevel) : null);
    }

    public override void Clear()
    {
        base.Clear();
        untilNext.Clear();
    }

    /// <summary>Shows what unlocks the gift, or how many of today's videos have been watched.</summary>
    void ShowWatchedCount(CADShop row, AdShopData group)
    {
        bool isLocked = row.IsLocked;
        bool isAllGet = group.GetAdLeftTime() == 0;
        unLockObj.Active = isLocked;
        unlockText.Value = LocalizationMgr.Format("Gift_freereward_desc_01", row.Openlevel);
        note.Active = !isLocked;
        checkImg.Active = !isLocked && isAllGet;
        watchBtn.Active = !isLocked && !isAllGet;

        string seenColor = isAllGet ? AllWatchedColor : SomeWatchedColor;
        count.Value = group.GetMaxAdCount() == NoLimit ? "" : $"<color={seenColor}>{group.GetAdCountNow()}</color>/{group.GetMaxAdCount()}";
    }

    void ShowCooldown(CADShop row, AdShopData group)
    {
        bool isWaiting = group.NextTime > GameTime.Time;
        if (isWaiting) untilNext.SetData(group.NextTime, callBack: _ => SetData(row));
        count.Color = Color.Parse(isWaiting ? WaitingColor : PlainColor);
    }

    /// <summary>Amount for a video. Up to <see cref="MetaConfig.ADGoldReduceStage"/>, gold grows with the stage.</summary>
    static long AmountOf(CADShop row)
    {
        int stage = LevelGameData.I.CurrGameLevel;
        bool isReduced = row.IsStageGold && stage <= MetaConfig.ADGoldReduceStage;
        return isReduced ? (long)(row.Amount * ((stage + 1) / MetaConfig.ADGoldReduceStage)) : row.Amount;
    }

    static void Watch(CADShop row) => AdTimingMgr.I.Play(AdTimingConst.MonthCardPop, _ => AdShopMgr.I.BuyAdItem(row.Id));
}
