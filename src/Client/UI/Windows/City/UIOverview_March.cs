namespace UI;

/// <summary>
/// The overview's line-up section, which shows what each line-up is doing. It is updated every second for hours, so it uses loops instead
/// of LINQ, which would allocate each time.
/// </summary>
sealed class UIOverview_March : OverviewSection
{
    const string ActivityNode = "state_des";

    public UIOverview_March(SceneObject root, UIOverview overview) : base(root, overview, OverviewKind.March)
    {
        foreach (var (i, item) in Items.Index())
        {
            item.BtnGo.OnClick(() => JumpTo(i));
            item.SceneObject.Child(ActivityNode).OnClick(() => JumpTo(i));
        }
    }

    public override bool HasFreeQueue
    {
        get
        {
            for (int i = 0; i < Items.Count; i++)
            {
                if (Lineup(i) is { } lineup && IsIdle(lineup) && Items[i].IsOpen)
                    return true;
            }

            return false;
        }
    }

    protected override void Show(int index, UIOverviewItem item)
    {
        item.ShowLock();
        var lineup = item.IsOpen ? Lineup(index) : null;
        string? deedKey = lineup == null ? null : ActivityKey(lineup);
        var idle = deedKey == null ? lineup : null;

        item.BtnGo.Active = idle != null;
        item.TextFree.SceneObject.Active = idle != null;
        if (idle != null) item.TextFree.Value = LocalizationMgr.Get(IdleKey(idle));

        var activity = item.SceneObject.Child(ActivityNode);
        activity.Active = deedKey != null;
        if (deedKey != null) activity.Get<Text>().Value = LocalizationMgr.Get(deedKey);

        long left = deedKey != null && lineup?.TroopOnMap is { } troop ? EndTimeOf(troop) - GameTime.Time : 0;
        item.TextTime.SceneObject.Active = left > 0;
        if (left > 0) item.TextTime.Value = UIHelper.GetFormatTime(left);
    }

    static Lineup? Lineup(int index) => LineUpGameData.I.GetLineUpDataByIndex(index);

    static bool IsCamping(Lineup lineup) => lineup.state == (int)LineupStateCamp;

    /// <summary>Whether the line-up is idle, at home or in a camp.</summary>
    static bool IsIdle(Lineup lineup) => ActivityKey(lineup) == null;

    static string IdleKey(Lineup lineup)
    {
        if (IsCamping(lineup)) return "Troop_Status_Stationing";
        if (lineup.heroes is []) return "Overview_no_heroes";

        return LineUpGameData.HasSoldiers(lineup) ? "Overview_at_home" : "Overview_no_soldiers";
    }

    /// <summary>Text key for the line-up's current activity; null if it is idle.</summary>
    static string? ActivityKey(Lineup lineup) => (LineupState)lineup.state switch
    {
        LineupStateOutCity => "Overview_Text_22",
        LineupStateRally => "Overview_Text_30",
        LineupStateReinforce when lineup.IsInForeignBuilding => "Lineup_attacking",
        LineupStateReinforce when lineup.IsInContestedArea => "Troop_Status_Stationing",
        LineupStateReinforce or LineupStateJoinRally => "Overview_Text_34",
        LineupStateGathering => "Overview_Text_24",
        LineupStateReturning => "Overview_Text_25",
        _ => null,
    };

    static long EndTimeOf(EntityInfo troop) => troop switch
    {
        { PlayerTroop: { IsGathering: true } own } => own.gather.endTs,
        { RallyTroop.defend.ID: not 0 and var rally } => LMapEntityManager.I.GetEntityInfo(rally)?.MoveEndTime ?? 0,
        { RallyTroop: not null, IsMoving: false } => RallyGameData.I.GetRallyInfo(troop.ID)?.EndTime ?? 0,
        { PlayerTroop.defend.ID: not 0 and var joined } => LMapEntityManager.I.GetEntityInfo(joined)?.MoveEndTime ?? 0,
        _ => troop.MoveEndTime,
    };

    void JumpTo(int index) => MainTabs.GoTo(WORLD, () => GoToLineup(Lineup(index)), leaving: () =>
    {
        Overview.CloseWnd();
        WndMgr.HideAll();
    });

    /// <summary>
    /// Moves the camera to the line-up if it is on the map. If it is at home without heroes or soldiers, opens the line-ups' page.
    /// </summary>
    static void GoToLineup(Lineup? lineup)
    {
        bool isReady = lineup is { heroes: not [] } && LineUpGameData.HasSoldiers(lineup);
        bool isAway = lineup != null && LineUpGameData.IsAway(lineup);
        if (isReady || isAway)
            lineup!.ShowOnMap();
        else if (MenuOepnUtils.CheckFuncOpenState("Unlock_formation"))
            PopupManager.I.ShowLayer<UIFormation>();
    }
}
