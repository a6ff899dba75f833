namespace UI;

public sealed class UIAllianceWarNpcDamageRankData : PopupData
{
    public CentralCityInfo? Obj;

    public bool canAttack, canAssemble;
}

/// <summary>Full damage ranking for an area's building, below its guards or its holder.</summary>
[Popup("AllianceWar/UIAllianceWarNpcDamageRank")]
[OverTab(WORLD, ClosesOn = CloseTriggers.TabClicked)]
public sealed class UIAllianceWarNpcDamageRank : DamageRanking
{
    const string Top = "Root/Top/";
    const string Buttons = "Root/Button/BtnGroup/";

    [PopupField(Top + "IconAllianceSymbol_q5")] SceneObject flag;
    [PopupField(Top + "Aliiance_name")] Text allianceName;
    [PopupField(Top + "Power")] SceneObject alliancePower;

    UIAllianceWarNpcDamageRankData Target => (UIAllianceWarNpcDamageRankData)Data!;

    protected override IReadOnlyList<RankItem> Entries => RankNewMgr.I.GetAllRankItems(RankTypeUnionWarDamage, Target.Obj?.cfgID ?? 0);

    protected override void OnLoad()
    {
        sceneObject.Child(Buttons + "Attack").OnClick(
            () => Leave(WarBuildingView.Attack),
            unless: () => Target.Obj is { } building ? WarBuildingView.ReasonNotToAttack(building, Hide) : null);
        sceneObject.Child(Buttons + "Assemble").OnClick(
            () => Leave(WarBuildingView.Rally),
            unless: () => Target.Obj is { } building ? WarBuildingView.ReasonNotToRally(building) : null);
    }

    protected override void OnShown()
    {
        if (Target.Obj is not { BuildingCfg: { } row } building) return;

        bool isNpc = building.IsGuarded && row.NPCTroop.Count == 2;
        guardName.SceneObject.Active = isNpc;
        guardLevel.Active = isNpc;
        guardPower.Active = isNpc;

        flag.Active = !isNpc;
        allianceName.SceneObject.Active = !isNpc;
        alliancePower.Active = !isNpc;

        if (isNpc)
        {
            var (name, level, power, fullPower) = WarBuildingView.GuardsOf(building, row);
            ShowGuard(name, level, power, fullPower);
        }
        else
        {
            ShowAllianceInfo(building);
        }

        sceneObject.Child(Buttons + "Attack").Active = Target.canAttack;
        sceneObject.Child(Buttons + "Assemble").Active = Target.canAssemble;
    }

    [PopupEvent(TEventType.AllianceWarDamageRankUpdate)]
    void OnRankingChanged() => ShowEntries();

    /// <summary>The alliance that owns the building or, if there is none, the one that is capturing it.</summary>
    static UnionSimpleInfo? OwnerOrOccupier(CentralCityInfo building)
    {
        if (AllianceWarGameData.HolderOf(building.owner) is { } owner) return owner;

        return building.currOccupy is { unionID: > 0 } taker ? taker : null;
    }

    void ShowAllianceInfo(CentralCityInfo building)
    {
        var holder = OwnerOrOccupier(building);
        flag.Active = holder != null;
        if (holder != null) UIHelper.SetAllianceFlag(flag, holder.flag);
        allianceName.Value = AllianceWarGameData.NameOf(holder);
        alliancePower.Get<Text>("tx").Value = holder == null ? "0" : UIStringUtils.ExchangeCostValue(building.power);
    }

    void Leave(Action<CentralCityInfo> next)
    {
        if (Target.Obj is not { } building || WarBuildingView.AutoLookTarget(building)) return;

        Hide();
        next(building);
    }
}
