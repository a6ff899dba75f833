namespace UI;

/// <summary>The overview's lines about the training of soldiers and the free draws of heroes: rare ones, then everyday ones.</summary>
sealed class UIOverview_Recruit : OverviewSection
{
    const int Training = 0;
    const int AdvancedDraw = 1;

    public UIOverview_Recruit(SceneObject root, UIOverview overview) : base(root, overview, OverviewKind.Recruit)
    {
        foreach (var item in Items) item.BtnGo.OnClick(() => Go(item.getData()));
        Items[Training].BtnSpeed!.OnClick(() =>
        {
            TrainingPage.SpeedUp();
            Overview.CloseWnd();
        });
    }

    public override bool HasFreeQueue =>
        (Items[Training].IsOpen && LEvolution.I.IsIdle) || (Items[AdvancedDraw].IsOpen && LPlayer.I.IsAdvancedDrawFree);

    protected override void Show(int index, UIOverviewItem item)
    {
        item.BtnSpeed!.Active = false;
        if (index == Training)
        {
            ShowQueue(item, LEvolution.I.produceFinishTime, (long)(LEvolution.TimeOfOne * LEvolution.I.produceNum));
            item.BtnSpeed.Active = item.BarTime!.SceneObject.Active;
            return;
        }

        bool isAdvanced = index == AdvancedDraw;
        var lottery = isAdvanced ? LPlayer.I.LotteryAdvance : LPlayer.I.LotteryNormal;
        var (end, fullTime) = isAdvanced ? NextAdvancedDraw(lottery) : NextEverydayDraw(lottery);
        ShowQueue(item, end, fullTime, leadsOn: true);
        item.ShowFreeDraws(lottery.freeTimes);
    }

    static (long End, long FullTime) NextAdvancedDraw(Lottery lottery) =>
        AfterPause(lottery, (long)MetaConfig.HeroLotterySeniorFreeCDTimes * 60);

    /// <summary>When those of the day are used up, new ones come at midnight.</summary>
    static (long End, long FullTime) NextEverydayDraw(Lottery lottery) =>
        lottery.freeTimes < 1 ? AtMidnight() : AfterPause(lottery, (long)MetaConfig.Free_Recruit_CD);

    static (long End, long FullTime) AfterPause(Lottery lottery, long seconds) =>
        ((lottery.lastReceivedSecTs + seconds) * 1000, seconds * 1000);

    static (long End, long FullTime) AtMidnight() =>
        (GameTime.Time + (long)GameTime.UntilMidnight.TotalMilliseconds, TimeSpan.MillisecondsPerDay);

    void Go(CR8Overview row)
    {
        MenuOepnUtils.SwitchUI(row.UISwitchId, 0);
        Overview.CloseWnd();
    }
}
