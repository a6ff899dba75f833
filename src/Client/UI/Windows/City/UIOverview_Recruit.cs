namespace UI;

/// <summary>
/// The overview's section for training soldiers and for free hero draws, first from the rare pool, then from the normal one.
/// </summary>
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
            ShowQueue(item, LEvolution.I.produceFinishTime, (long)(LEvolution.TimePerSoldier * LEvolution.I.produceNum));
            item.BtnSpeed.Active = item.BarTime!.SceneObject.Active;
            return;
        }

        var pool = index == AdvancedDraw ? HeroPool.Advanced : HeroPool.Normal;
        var (end, fullTime) = NextDraw(pool);
        ShowQueue(item, end, fullTime, leadsOn: true);
        item.ShowFreeDraws(pool.Lottery.freeTimes);
    }

    /// <summary>
    /// There is a fixed wait between the free draws of a pool. Once the day's draws from the normal pool are used up, the next ones come at
    /// midnight.
    /// </summary>
    static (long End, long FullTime) NextDraw(HeroPool pool)
    {
        if (pool == HeroPool.Normal && pool.Lottery.freeTimes < 1)
            return (GameTime.Time + (long)GameTime.UntilMidnight.TotalMilliseconds, TimeSpan.MillisecondsPerDay);

        long pause = (long)pool.Pause;
        return ((pool.Lottery.lastReceivedSecTs + pause) * 1000, pause * 1000);
    }

    void Go(CR8Overview row)
    {
        MenuOepnUtils.SwitchUI(row.UISwitchId, 0);
        Overview.CloseWnd();
    }
}
