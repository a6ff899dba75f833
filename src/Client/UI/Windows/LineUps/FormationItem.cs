namespace UI;

/// <summary>A line-up's card, with its heroes, soldiers, load, power and current activity, and buttons to change it.</summary>
public sealed class FormationItem : UIGridItem
{
    public sealed class Data
    {
        public int Index;
        public Action<int>? CallbackEdit;

        /// <summary>Called with the indexes of the line-up and the slot.</summary>
        public Action<int, int>? CallbackChangeHero;
    }

    public Text labIndex, labFightPower, labLoad, labSoldierNum, labTips;

    /// <summary>Numbers of each kind of soldier, on cards that have room for them.</summary>
    public Text[] labKinds = [];

    public FormationState labState;
    public SceneObject objTipsIcon, objTips, objTipsBG, objFx;
    public SceneObject objBtnState, objBtnInfo, objBtnEdit;
    public ChangeHeroItem[] objHeroList = [];

    /// <summary>Covers the card of a locked line-up, which is only shown if there is room.</summary>
    public SceneObject? closed;

    Data? team;
    IReadOnlyDictionary<int, long> soldiers = new Dictionary<int, long>();

    string? ReasonNotToShowInfo => FormulaCalculate.HeroesOf(Lineup) is [] ? "Troops_Setting_Tips9" : null;

    Lineup? Lineup => team == null ? null : LineUpGameData.I.GetLineUpDataByIndex(team.Index);

    public override void InitData(object? data)
    {
        team = data as Data;
        RefreshData();
    }

    public void RefreshData()
    {
        if (team == null) return;

        SceneObject.Name = $"Team{team.Index + 1}";
        labIndex.Value = $"{team.Index + 1}";

        bool isOpen = LineUpGameData.I.lockedList.Contains(team.Index);
        closed.Alive?.Active = !isOpen;
        if (!isOpen) closed.Alive?.Get<Text>("Text").Value = LockedLineUp.GetUnlockHint(team.Index);

        ShowHeroes(Lineup);
        ShowState(Lineup);
        SetCurSoldierNum(Lineup?.soldiers, team.Index);
        ShowTips(false);
    }

    /// <summary>Previews the line-up with the given soldiers.</summary>
    public void SetCurSoldierNum(IReadOnlyDictionary<int, long>? counts, int teamIndex)
    {
        soldiers = counts ?? new Dictionary<int, long>();
        var worth = FormulaCalculate.WorthOf(LineUpGameData.I.GetLineUpDataByIndex(teamIndex));
        long count = soldiers.Values.Sum();
        long maxSoldiers = worth.Room.Values.Sum();
        var load = count * PlayerBuffHelper.GetSingleSoldierLoad(teamIndex);

        labLoad.Value = PublicFunc.FormatNumberThousands((long)load);
        labFightPower.Value = maxSoldiers == 0 ? "0" : UIStringUtils.ExchangeValue(worth.PowerWith(soldiers));
        labSoldierNum.Value = $"{PublicFunc.FormatNumberThousands(count)}/{PublicFunc.FormatNumberThousands(maxSoldiers)}";
        foreach (var (index, label) in labKinds.Index())
            label.Value = PublicFunc.FormatNumberThousands(soldiers.GetValueOrDefault(index + 1));

        bool hasRoom = count < maxSoldiers;
        objFx.Active = hasRoom;
        objTipsIcon.Active = hasRoom;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        objBtnEdit.OnClick(() => team?.CallbackEdit?.Invoke(team.Index), unless: ReasonNotToEdit);
        objBtnInfo.OnClick(
            () => PopupManager.I.ShowDialog<UITeamInfo>(new UITeamInfo.CreateData { TroopIndex = team!.Index }),
            unless: () => ReasonNotToShowInfo);
        objTipsIcon.OnClick(() => ShowTips(!objTips.Active));
        objTipsBG.OnClick(() => ShowTips(false));
        foreach (var (place, slot) in objHeroList.Index())
            slot.clickCallback = _ => team?.CallbackChangeHero?.Invoke(team.Index, place);
    }

    protected override void OnEnable() => RefreshData();

    Reason? ReasonNotToEdit()
    {
        if (team?.CallbackEdit == null) return "";
        if (ReasonNotToShowInfo is { } reason) return reason;
        return LineUpGameData.IsAway(Lineup!) ? "Formation_Text_10" : null;
    }

    void ShowHeroes(Lineup? lineup)
    {
        foreach (var (place, slot) in objHeroList.Index())
        {
            long hero = lineup?.heroes.ElementAtOrDefault(place)?.heroID ?? 0;
            slot.ShowSlot(HeroGameData.I.GetHeroById(hero), place);
        }
    }

    /// <summary>Shows the line-up's current activity. If it is away, clicking this shows it on the map.</summary>
    void ShowState(Lineup? lineup)
    {
        bool hasHeroes = FormulaCalculate.HeroesOf(lineup) is [_, ..];
        labState.SceneObject.Active = hasHeroes;
        if (hasHeroes) labState.SetState(lineup!);

        // The power on the card ignores wounds, so mention them here.
        bool isRecovering = lineup != null && !LineUpGameData.IsAway(lineup) && FormulaCalculate.HealthyShare(lineup) < 1;
        if (isRecovering) labState.LabDes.Value = LocalizationMgr.Get("Troops_Setting_Recovery");

        objBtnState.OnClick(() => Lineup?.ShowOnMap(), isAllowed: lineup != null && LineUpGameData.IsAway(lineup));
    }

    void ShowTips(bool shown)
    {
        objTipsBG.Active = shown;
        objTips.Active = shown;
        if (shown && Lineup is { } lineup) labTips.Value = TipsFor(lineup, soldiers);
    }

    /// <summary>Text with the line-up's power with all soldiers, and with the given ones.</summary>
    internal static string TipsFor(Lineup lineup, IReadOnlyDictionary<int, long> soldiers)
    {
        var worth = FormulaCalculate.WorthOf(lineup);
        long maxPower = worth.PowerWith(worth.Room);
        long now = worth.PowerWith(soldiers);
        float share = maxPower == 0 ? 0 : now / (float)maxPower;
        return LocalizationMgr.Format(
            "Troop_power_tips", PublicFunc.FormatNumberThousands(maxPower), PublicFunc.FormatNumberThousands(now), share);
    }
}
