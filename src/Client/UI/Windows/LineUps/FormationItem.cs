namespace UI;

/// <summary>A line-up on its card: heroes, soldiers, load and power, what it is doing, and ways to change it.</summary>
public sealed class FormationItem : UIGridItem
{
    /// <summary>How far south of a troop the camera stops, to have it in the middle of the free part.</summary>
    const float SouthOfTroop = 15;

    public sealed class Data
    {
        public int Index;
        public Action<int>? CallbackEdit;

        /// <summary>Hears the line-up and the place.</summary>
        public Action<int, int>? CallbackChangeHero;
    }

    public Text labIndex = null!, labFightPower = null!, labLoad = null!, labSoldierNum = null!, labTips = null!;

    /// <summary>How many there are of each kind, where the card has room for that.</summary>
    public Text[] labKinds = [];

    public FormationState labState = null!;
    public SceneObject objTipsIcon = null!, objTips = null!, objTipsBG = null!, objFx = null!;
    public SceneObject objBtnState = null!, objBtnInfo = null!, objBtnEdit = null!;
    public ChangeHeroItem[] objHeroList = [];

    /// <summary>Covers the card of one that isn't open yet, where there is room to show it.</summary>
    public SceneObject? closed;

    Data? data;
    IReadOnlyDictionary<int, long> soldiers = new Dictionary<int, long>();

    string? ReasonAgainstInfo => FormulaCalculate.HeroesOf(Lineup) is [] ? "Troops_Setting_Tips9" : null;

    Lineup? Lineup => this.data is { } data ? LineUpGameData.I.GetLineUpDataByIndex(data.Index) : null;

    public override void InitData(object? data)
    {
        this.data = data as Data;
        RefreshData();
    }

    public void RefreshData()
    {
        if (this.data is not { } data) return;

        SceneObject.Name = $"Team{data.Index + 1}";
        labIndex.Value = $"{data.Index + 1}";

        bool isOpen = LineUpGameData.I.lockedList.Contains(data.Index);
        closed.Alive?.Active = !isOpen;
        if (!isOpen) closed.Alive?.Get<Text>("Text").Value = ClosedLineUp.WhatOpens(data.Index);

        var lineup = Lineup;
        foreach (var (place, slot) in objHeroList.Index())
            slot.ShowPlace(HeroGameData.I.GetHeroById(lineup?.heroes.ElementAtOrDefault(place)?.heroID ?? 0), place);

        bool hasHeroes = FormulaCalculate.HeroesOf(lineup) is [_, ..];
        labState.SceneObject.Active = hasHeroes;
        if (hasHeroes) labState.SetState(lineup!);

        objBtnState.OnClick(FollowTroop, isAllowed: lineup != null && LineUpGameData.IsAway(lineup));
        SetCurSoldierNum(lineup?.soldiers, data.Index);
        ShowTips(false);
    }

    /// <summary>Shows what the line-up would be with those soldiers.</summary>
    public void SetCurSoldierNum(IReadOnlyDictionary<int, long>? counts, int teamIndex)
    {
        soldiers = counts ?? new Dictionary<int, long>();
        var lineup = LineUpGameData.I.GetLineUpDataByIndex(teamIndex);
        long count = soldiers.Values.Sum();
        long most = FormulaCalculate.WorthOf(lineup).Room.Values.Sum();

        labLoad.Value = PublicFunc.FormatNumberThousands((long)(count * PlayerBuffHelper.GetSingleSoldierLoad(teamIndex)));
        labFightPower.Value = lineup == null || most == 0
            ? "0"
            : UIStringUtils.ExchangeValue(FormulaCalculate.WorthOf(lineup).With(soldiers));
        labSoldierNum.Value = $"{PublicFunc.FormatNumberThousands(count)}/{PublicFunc.FormatNumberThousands(most)}";
        foreach (var (index, label) in labKinds.Index())
            label.Value = PublicFunc.FormatNumberThousands(soldiers.GetValueOrDefault(index + 1));
        objFx.Active = objTipsIcon.Active = count < most;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        objBtnEdit.OnClick(() => data?.CallbackEdit?.Invoke(data.Index), unless: ReasonAgainstEdit);
        objBtnInfo.OnClick(
            () => PopupManager.I.ShowDialog<UITeamInfo>(new UITeamInfo.CreateData { TroopIndex = data!.Index }),
            unless: () => ReasonAgainstInfo);
        objTipsIcon.OnClick(() => ShowTips(!objTips.Active));
        objTipsBG.OnClick(() => ShowTips(false));
        foreach (var (place, slot) in objHeroList.Index())
            slot.clickCallback = _ => data?.CallbackChangeHero?.Invoke(data.Index, place);
    }

    protected override void OnEnable() => RefreshData();

    Reason? ReasonAgainstEdit()
    {
        if (data?.CallbackEdit == null) return "";
        if (ReasonAgainstInfo is { } reason) return reason;
        return LineUpGameData.IsAway(Lineup!) ? "Formation_Text_10" : null;
    }

    void ShowTips(bool shown)
    {
        objTips.Active = objTipsBG.Active = shown;
        if (shown && Lineup is { } lineup) labTips.Value = TipsFor(lineup, soldiers);
    }

    /// <summary>How strong it would be with all soldiers, and how strong it is.</summary>
    internal static string TipsFor(Lineup lineup, IReadOnlyDictionary<int, long> soldiers)
    {
        var worth = FormulaCalculate.WorthOf(lineup);
        long most = worth.With(worth.Room), now = worth.With(soldiers);
        return LocalizationMgr.Format(
            "Troop_power_tips", PublicFunc.FormatNumberThousands(most), PublicFunc.FormatNumberThousands(now),
            most == 0 ? 0 : now / (float)most);
    }

    /// <summary>The troop on the map that this line-up leads, or the rally in which it has gone up.</summary>
    internal static EntityInfo? TroopOf(Lineup lineup)
    {
        var own = LMapEntityPlayerTroop.I?.GetPlayerSelfTroop().Values.LastOrDefault(IsIt);
        if (own != null) return own;

        var rallies = LMapEntityManager.I.GetEntityModule(MapUnitRallyTroop) as LMapEntityRallyTroop;
        return rallies?.PlayerRelatedRallyTroops.Select(LMapEntityManager.I.GetEntityInfo)
            .FirstOrDefault(rally => IsIt(rally?.RallyTroop?.PlayerSelfTroop));

        bool IsIt(EntityInfo? troop) => troop?.PlayerTroop?.lineupID == lineup.id;
    }

    /// <summary>
    /// Whether it stays in a building of others. The server calls that reinforcing, too. Whoever is taking an area or the throne has won its
    /// fight and holds the place.
    /// </summary>
    internal static bool IsInOthersBuilding(Lineup lineup)
    {
        if (StayOf(lineup) is not { } stay) return false;

        var land = LAllianceTerritoryBuilding.I;
        return stay.typ switch
        {
            MapUnitFort => land.TryGetFortInfoById(stay.ID) == null,
            MapUnitFlag => land.TryGetFlagInfoById(stay.ID) == null,
            MapUnitCentralCity =>
                AllianceGameData.I.AllianceWarData.All.FirstOrDefault(area => area.entityID == stay.ID) is { IsDefendedByUs: false },
            MapUnitThroneCity => ThroneWarGameData.I.ThroneWarCityInfo is { IsDefendedByUs: false },
            _ => false,
        };
    }

    /// <summary>Whether it stays in an area or the throne, where it needs no ally.</summary>
    internal static bool IsInContestedPlace(Lineup lineup) =>
        StayOf(lineup) is { typ: MapUnitCentralCity or MapUnitThroneCity };

    /// <summary>The building in which it stays.</summary>
    static DefendInfo? StayOf(Lineup lineup) =>
        lineup.state == (int)LineupStateReinforce ? TroopOf(lineup)?.PlayerTroop?.defend : null;

    void FollowTroop() => Follow(Lineup);

    /// <summary>Flies to where the line-up is on the map.</summary>
    internal static void Follow(Lineup? lineup)
    {
        if (lineup == null || TroopOf(lineup) is not { } found) return;

        MainTabs.GoTo(WORLD, leaving: PopupManager.I.ClearAllDeepUI, then: () =>
        {
            var place = found.CurrentPosition;
            RMap.JumpIntoTargetPosition(place.X, place.Z - SouthOfTroop, () =>
            {
                EventMgr.FireEvent(TEventType.CameraStopFollow);
                if (found.RallyTroop == null) RMapEntityManager.I.GetEntity(found.ID)?.Select(false);
            }, forceMoving: true);
        });
    }
}

/// <summary>Two line-ups are open from the start, and stages open the others one after another.</summary>
static class ClosedLineUp
{
    const int OpenFromTheStart = 2;

    /// <param name="index">Counted from 0. The texts are numbered from the third line-up on.</param>
    public static string WhatOpens(int index) => LocalizationMgr.Get($"Troops_Setting_Way{index - OpenFromTheStart + 1}");
}

/// <summary>Says in a word and a sign what a line-up is doing.</summary>
public sealed class FormationState : Component
{
    public sealed class StateInfo
    {
        public int state;
        public string str = "";
        public Picture? img;
        public Color color;
    }

    /// <summary>A state of the client's own, beside those that the server tells.</summary>
    const int Attacking = 100;

    public Text LabDes = null!;
    public Image imgIcon = null!;
    public List<StateInfo> stateList = [];

    public void SetState(Lineup lineup)
    {
        int state = FormationItem.IsInOthersBuilding(lineup) ? Attacking : lineup.state;
        if (stateList.FindLast(info => info.state == state) is not { } found) return;

        LabDes.Value = LocalizationMgr.Get(found.str);
        LabDes.Color = found.color;
        imgIcon.Picture = found.img;
    }
}
