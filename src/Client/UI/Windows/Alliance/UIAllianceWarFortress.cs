namespace UI;

public sealed class UIAllianceWarFortressData : MapEntityPopupData;

/// <summary>An alliance's fortress or flag on the map, with its owner, its builder, and its construction progress or condition.</summary>
[Popup("AllianceFortress/UIAllianceFortressMap")]
[OverTab(WORLD, ClosesOn = CloseTriggers.TabClicked)]
public sealed class UIAllianceWarFortress : HistoricPopup
{
    const string Content = "Root/BG/Content/";
    const string Time = "Root/BG/Time/";

    [PopupField("Root/BG/Top")] MapEntityPart thing;
    [PopupField("Root/BG/Top/Name")] Text buildingName;
    [PopupField(Content + "Icon/Img")] Image picture;
    [PopupField(Content + "Icon/ShovelBtn")] SceneObject removeButton;
    [PopupField(Content + "Alliance/Name")] Text owner;
    [PopupField(Content + "Alliance/IconAllianceSymbol_q5")] SceneObject flag;
    [PopupField(Content + "Player")] SceneObject builder;
    [PopupField(Content + "Player/Name")] Text builderName;
    [PopupField(Content + "Player/Head_q5")] SceneObject head;
    [PopupField(Time + "MemberTime")] SceneObject memberTime;
    [PopupField(Time + "MemberTime/Time/Text")] Text state;
    [PopupField(Time + "MemberTime/Member/Text")] Text members;
    [PopupField(Time + "Power/Text")] Text power;
    [PopupField("Root/BG/Slider")] Slider durability;
    [PopupField("Root/BG/Slider/Text")] Text durabilityText;
    [PopupField("Root/BG/Button/AttackBtn")] SceneObject attackButton;
    [PopupField("Root/BG/Button/DefenseBtn")] SceneObject defenseButton;
    [PopupField("Root/BG/Button/DefenseBtn/UniformText/txt1")] Text defenseText;

    PlayerIconWidget headFrame = null!;
    TerritoryBuildingStateTimer buildTimer = null!;

    public override bool PopBackEnabled => true;
    public override PopupOverlayType OverlayType => PopupOverlayType.None;

    EntityInfo? Entity => thing.Entity;

    protected override void OnLoad()
    {
        headFrame = new(head);
        buildTimer = new(durability, durabilityText);
        removeButton.OnClick(ConfirmRemoval);
        builder.OnClick(OpenProfile);
        attackButton.OnClick(Attack);
        defenseButton.OnClick(() =>
            PopupManager.I.ShowPanel<UIAllianceWarFortressAssist>(new UIAllianceWarFortressAssistData { entityId = thing.Id }));
    }

    protected override void OnShown()
    {
        GMGameData.RecordFort(thing.Id);
        Refresh();
        Every(1, ShowProgress);
    }

    protected override void OnHidden() => buildTimer.StopTimer();

    public override void Refresh()
    {
        if (Entity is not { BuildingInfo: { Cfg: { } row } building } entity) return;

        buildingName.Value = $"{LocalizationMgr.Get(row.Name)} Lv.{row.Level}";
        TerritoryPicture.Show(picture, row, entity.owner?.ID ?? 0);
        removeButton.Active = entity.IsPlayerUnionOwned && LAllianceMgr.I.HavePermission(TerritoryUtils.BuildPermissionFor(row));

        owner.Value = ColorText.FormatColorText(entity.owner?.name, ColorText.WHITE, ColorText.MapBlue, entity.owner?.unionNickName);
        UIHelper.SetAllianceFlag(flag, entity.owner?.unionFlag ?? 0);

        ShowBuilder(building.leaderID > 0 ? building.head : null);

        power.Value = UIStringUtils.ExchangeValue(building.GarrisonPower);
        members.Value = $"{building.troops.Count}/{row.DefenseMember}";

        attackButton.Active = !entity.IsPlayerUnionOwned;
        defenseButton.Active = entity.IsPlayerUnionOwned;
        buildTimer.RefreshData(building);
        ShowState();
    }

    void ShowProgress()
    {
        buildTimer.Tick();
        ShowState();
    }

    /// <param name="person">Null hides the builder.</param>
    void ShowBuilder(UnifyPlayerHead? person)
    {
        builder.Active = person != null;
        if (person == null) return;

        headFrame.InitData(person);
        builderName.Value = UIHelper.PlainName(person.name);
    }

    void ShowState()
    {
        if (Entity is not { BuildingInfo: { Cfg: { } row } building } entity) return;

        memberTime.Active = !buildTimer.IsUnfinished;
        defenseText.Value = building.SendButtonText;
        state.Value = IsCutOff(entity, row)
            ? LocalizationMgr.Get("Union_territory_status_7")
            : building.GetState();
    }

    void Attack()
    {
        if (!LPlayer.I.IsPlayerInUnion())
        {
            FloatTips.FloatKey("Union_Building_No_Alliance");
            return;
        }

        long id = thing.Id;
        Close();
        ShieldWarning.Before(() => MarchOrders.Give(new MarchArgs { targetId = id, act = MarchActAttack }));
    }

    /// <summary>Whether the building is a flag in its normal state that isn't connected to effective land of its alliance.</summary>
    static bool IsCutOff(EntityInfo entity, CUnionTerritory row) =>
        row.TerritoryType == UnionTerritoryType.Flag && entity.BuildingInfo.state == FortStateNormal
        && TerritoryUtils.TerritoryLayer?.IsConnectLand(entity.owner?.ID ?? 0, entity.Position, row.Range, row.Range) == false;

    void OpenProfile()
    {
        if (Entity?.BuildingInfo is not { leaderID: > 0 } building) return;

        UIOtherPlayerData.Open(building.leaderID);
        Close();
    }

    void ConfirmRemoval()
    {
        if (Entity?.BuildingInfo is not { Cfg: { } row, id: var id }) return;

        TerritoryConfirmations.ConfirmRemoval(row, () =>
        {
            LAllianceTerritoryBuilding.I.ReqUnionFortUnbuild(id);
            Close();
        });
    }
}
