namespace UI;

/// <summary>A line of the overview. What it doesn't have stays null.</summary>
public sealed class UIOverviewItem : Component
{
    public Text TextName = null!, TextFree = null!, TextTime = null!, TextLock = null!;
    public Text? TextUnlock;
    public Slider? BarTime;
    public SceneObject? BtnSpeed;
    public SceneObject BtnGo = null!, BtnLock = null!;

    CR8Overview data = null!;
    int? freeDraws;

    public bool IsOpen => data.UnlockId == 0 || MenuOepnUtils.CheckFuncIdOpenState(data.UnlockId, isShowFalseTips: false);

    public CR8Overview getData() => data;

    public void init(CR8Overview row)
    {
        data = row;
        TextName.Value = LocalizationMgr.Get(row.Name);
        TextLock.Value = LocalizationMgr.Get(row.LockTip);
        BtnLock.OnClick(SayWhatOpensIt);
    }

    /// <summary>Whether it is open; what belongs to a closed line is shown or hidden.</summary>
    public bool ShowLock()
    {
        bool isOpen = IsOpen;
        TextName.SceneObject.Active = isOpen;
        TextUnlock.Alive?.SceneObject.Active = !isOpen;
        TextLock.SceneObject.Active = !isOpen;
        return isOpen;
    }

    /// <summary>The sheet looks every second, and the number hardly ever changes.</summary>
    public void ShowFreeDraws(int count)
    {
        if (count == freeDraws) return;

        freeDraws = count;
        TextFree.Value = LocalizationMgr.Format(data.Desc, count);
    }

    void SayWhatOpensIt()
    {
        if (data.LockUISwitchId == 0)
            MenuOepnUtils.CheckFuncIdOpenState(data.UnlockId, isShowFalseTips: true);
        else if (MenuOepnUtils.CheckFuncOpenState("Unlock_vip", isShowFalseTips: true))
            MenuOepnUtils.SwitchUI(data.LockUISwitchId, 0);
    }
}

/// <summary>One kind of queues in the overview: the title and the node that holds its lines.</summary>
public sealed class UIOverviewSection : Component
{
    public Text TextTitle = null!;
    public SceneObject GoList = null!;
}

/// <summary>The groups of the overview's rows.</summary>
enum OverviewKind { BuildingTech = 1, Recruit, March }

/// <summary>The lines of one kind of queues. The place of a line in its group says which queue it shows.</summary>
abstract class OverviewSection
{
    readonly SceneObject root;

    protected OverviewSection(SceneObject root, UIOverview overview, OverviewKind kind)
    {
        this.root = root;
        Overview = overview;
        var rows = CH<CR8Overview>.RawList().FindAll(row => row.Group == (int)kind);
        if (rows is []) D.Error($"Can not find data in table overview with group: {kind}");

        UIHelper.FillList(root.Get<UIOverviewSection>().GoList, rows, (node, entry) =>
        {
            var item = node.Get<UIOverviewItem>();
            item.init(entry);
            Items.Add(item);
        });
    }

    /// <summary>A queue stands free, whether or not there is work for it.</summary>
    public abstract bool HasFreeQueue { get; }

    protected UIOverview Overview { get; }

    protected List<UIOverviewItem> Items { get; } = [];

    public void SetActive(bool isShown) => root.Active = isShown;

    public void Update()
    {
        if (!root.IsActiveInScene) return;

        for (int i = 0; i < Items.Count; i++) Show(i, Items[i]);
    }

    protected abstract void Show(int index, UIOverviewItem item);

    /// <summary>Shows a queue as closed, busy until a time, or free.</summary>
    /// <param name="end">In milliseconds; one that is over means free.</param>
    /// <param name="leadsOn">Its button leads there also while it is busy.</param>
    protected static void ShowQueue(UIOverviewItem item, long end, long fullTime, bool leadsOn = false)
    {
        bool isOpen = item.ShowLock();
        long left = end - GameTime.Time;
        bool isBusy = isOpen && left > 0;
        item.BarTime!.SceneObject.Active = isBusy;
        item.TextFree.SceneObject.Active = isOpen && !isBusy;
        item.BtnGo.Active = isOpen && (leadsOn || !isBusy);
        if (!isBusy) return;

        item.BarTime.Value = 1 - (float)left / Math.Max(1, fullTime);
        item.TextTime.Value = UIHelper.GetFormatTime(left);
    }
}

/// <summary>The research queues.</summary>
sealed class UIOverview_BuildingTech : OverviewSection
{
    public UIOverview_BuildingTech(SceneObject root, UIOverview overview) : base(root, overview, OverviewKind.BuildingTech)
    {
        foreach (var (i, item) in Items.Index())
        {
            item.BtnGo.OnClick(() => TaskUtils.JumpToEra(UIEra.eEraWidgetType.Tech));
            item.BtnSpeed!.OnClick(() => SpeedUp(i));
        }
    }

    public override bool HasFreeQueue => Research.Techs.HasFreeQueue();

    protected override void Show(int index, UIOverviewItem item)
    {
        var tech = RunningIn(index);
        ShowQueue(item, tech?.EndStamp ?? 0, tech?.FullTime ?? 0);
        item.BtnSpeed!.Active = item.BarTime!.SceneObject.Active;
        if (!item.TextFree.SceneObject.Active) return;

        bool hasWork = Research.Techs.HasStepToTake();
        bool refines = !hasWork && Research.Techs.HasSomethingToRefine();
        item.TextFree.Value = LocalizationMgr.Get(hasWork ? "Overview_free" : refines ? "Tech_to_refine" : "Tech_nothing_to_do");
    }

    static Dizi.Game.Data.BuildingTechInfo? RunningIn(int queue) =>
        Research.Techs.GetTechLevelUpInfo(queue) is { endStamp: not 0, techTp: not 0 } running ? Research.Of(running.techTp) : null;

    void SpeedUp(int queue)
    {
        if (RunningIn(queue) is { } tech) tech.OpenSpeedUp();
        Overview.CloseWnd();
    }
}

/// <summary>The training of soldiers, and the free draws of heroes: rare ones, then everyday ones.</summary>
sealed class UIOverview_Recruit : OverviewSection
{
    const int Training = 0, AdvancedDraw = 1;

    public UIOverview_Recruit(SceneObject root, UIOverview overview) : base(root, overview, OverviewKind.Recruit)
    {
        foreach (var item in Items) item.BtnGo.OnClick(() => Go(item.getData()));
        Items[Training].BtnSpeed!.OnClick(() =>
        {
            UIEvo.SpeedUp();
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

        var lottery = index == AdvancedDraw ? LPlayer.I.LotteryAdvance : LPlayer.I.LotteryNormal;
        var (end, fullTime) = index == AdvancedDraw
            ? AfterPause(lottery, (long)MetaConfig.HeroLotterySeniorFreeCDTimes * 60)
            : lottery.freeTimes < 1 ? AtMidnight() : AfterPause(lottery, (long)MetaConfig.Free_Recruit_CD);
        ShowQueue(item, end, fullTime, leadsOn: true);
        item.ShowFreeDraws(lottery.freeTimes);
    }

    static (long End, long FullTime) AfterPause(Lottery lottery, long seconds) =>
        ((lottery.lastReceivedSecTs + seconds) * 1000, seconds * 1000);

    /// <summary>The free draws of everyday heroes come anew each day.</summary>
    static (long End, long FullTime) AtMidnight()
    {
        var now = Skeln.Common.ConvertUnixTimeStampToDateTime(GameTime.Time);
        return (GameTime.Time + (long)(now.Date.AddDays(1) - now).TotalMilliseconds, TimeSpan.MillisecondsPerDay);
    }

    void Go(CR8Overview row)
    {
        MenuOepnUtils.SwitchUI(row.UISwitchId, 0);
        Overview.CloseWnd();
    }
}

/// <summary>The line-ups: at home, or out with what they do.</summary>
sealed class UIOverview_March : OverviewSection
{
    const string StateNode = "state_des";

    public UIOverview_March(SceneObject root, UIOverview overview) : base(root, overview, OverviewKind.March)
    {
        foreach (var (i, item) in Items.Index())
        {
            item.BtnGo.OnClick(() => JumpTo(i));
            item.SceneObject.Child(StateNode).OnClick(() => JumpTo(i));
        }
    }

    public override bool HasFreeQueue
    {
        get
        {
            for (int i = 0; i < Items.Count; i++)
            {
                if (Lineup(i) is { } lineup && StateKey(lineup) == "" && Items[i].IsOpen)
                    return true;
            }
            return false;
        }
    }

    protected override void Show(int index, UIOverviewItem item)
    {
        var lineup = item.ShowLock() ? Lineup(index) : null;
        string stateKey = lineup == null ? "" : StateKey(lineup);
        bool isOut = stateKey != "";
        bool isIdle = lineup != null && !isOut;

        item.BtnGo.Active = item.TextFree.SceneObject.Active = isIdle;
        if (isIdle) item.TextFree.Value = LocalizationMgr.Get(IdleKey(lineup!));
        var state = item.SceneObject.Child(StateNode);
        state.Active = isOut;
        if (isOut) state.Get<Text>().Value = LocalizationMgr.Get(stateKey);

        long left = isOut && lineup!.TroopOnMap is { } troop ? EndOf(troop) - GameTime.Time : 0;
        item.TextTime.SceneObject.Active = left > 0;
        if (left > 0) item.TextTime.Value = UIHelper.GetFormatTime(left);
    }

    static Lineup? Lineup(int index) => LineUpGameData.I.GetLineUpDataByIndex(index);

    /// <summary>It waits on the map, where it was told to stay.</summary>
    static bool IsCamping(Lineup lineup) => lineup.state == (int)LineupStateCamp;

    static bool HasNoSoldiers(Lineup lineup)
    {
        foreach (var (_, count) in lineup.soldiers)
        {
            if (count > 0)
                return false;
        }
        return true;
    }

    static string IdleKey(Lineup lineup) => IsCamping(lineup) ? "Troop_Status_Stationing"
        : lineup.heroes is [] ? "Overview_no_heroes"
        : HasNoSoldiers(lineup) ? "Overview_no_soldiers" : "Overview_at_home";

    /// <summary>Empty for one that stands idle, at home or in a camp.</summary>
    static string StateKey(Lineup lineup) => (LineupState)lineup.state switch
    {
        LineupStateOutCity => "Overview_Text_22",
        LineupStateRally => "Overview_Text_30",
        LineupStateReinforce when lineup.IsInOthersBuilding => "Lineup_attacking",
        LineupStateReinforce when lineup.IsInContestedPlace => "Troop_Status_Stationing",
        LineupStateReinforce or LineupStateJoinRally => "Overview_Text_34",
        LineupStateGathering => "Overview_Text_24",
        LineupStateReturning => "Overview_Text_25",
        _ => "",
    };

    static long EndOf(EntityInfo troop) => troop switch
    {
        { PlayerTroop: { IsGathering: true } own } => own.gather.endTs,
        { RallyTroop.defend.ID: not 0 and var rally } => LMapEntityManager.I.GetEntityInfo(rally)?.MoveEndTime ?? 0,
        { RallyTroop: not null, IsMoving: false } => RallyGameData.I.GetRallyInfo(troop.ID)?.EndTime ?? 0,
        { PlayerTroop.defend.ID: not 0 and var joined } => LMapEntityManager.I.GetEntityInfo(joined)?.MoveEndTime ?? 0,
        _ => troop.MoveEndTime,
    };

    /// <summary>One that stands at home has no place on the map: then the map is all there is to see.</summary>
    void JumpTo(int index) => MainTabs.GoTo(WORLD, () => Lineup(index)?.ShowOnMap(), leaving: () =>
    {
        Overview.CloseWnd();
        WndMgr.HideAll();
    });
}
