namespace UI;

/// <summary>
/// The garrison of an area's building, with the gold inside and what the player's own line-ups have gathered. Opened with a
/// <see cref="CentralCityInfo"/>.
/// </summary>
[Popup("AllianceWar/UIAllianceWarCollect")]
public sealed class UIAllianceWarCollect : GarrisonWindow<CCityTroop>
{
    const string Facts = "Root/Top/RightTop/";
    const string Clock = "Root/Top/ExpSlider";
    const float TipDistance = 40;

    CentralCityInfo? info;

    protected override MarchArgs? Order => info == null ? null : new() { targetId = info.entityID, act = info.BuildingMarchAct };

    /// <summary>
    /// The limit only applies to the alliance's own line-ups. Enemies inside are attacked, so they don't take up any room.
    /// </summary>
    protected override bool IsFull => info is { IsDefendedByUs: true, BuildingCfg: { } row } && info.troopCount >= row.NumberLimit;

    protected override IReadOnlyList<CCityTroop> Entries => info?.troops ?? [];

    protected override void OnPreShown()
    {
        info = Data as CentralCityInfo;
        base.OnPreShown();
    }

    protected override void OnShown()
    {
        Show();
        Every(1, ShowTimes);
    }

    [PopupEvent(TEventType.AllianceWarCentralCityInfoAck)]
    void OnBuildingReceived(CentralCityInfo building)
    {
        if (building.cfgID != info?.cfgID) return;

        info = building;
        Show();
    }

    [PopupEvent(TEventType.EntityUpdate)]
    void OnEntityUpdate(EntityInfo entity)
    {
        if (entity.CentralCity is { } building) OnBuildingReceived(building);
    }

    void Show()
    {
        if (info is not { BuildingCfg: { } row } building) return;

        title.Value = $"{LocalizationMgr.Get(row.Name)} {building.troopCount}/{row.NumberLimit}";
        UIHelper.SetImage(picture, row.DisplayKey, "AllianceWar");
        sceneObject.Get<Text>(Facts + "Addition/Text").Value = UIStringUtils.GetProduceInfoHour(building.Produce);
        sceneObject.Get<Text>(Facts + "Pre/Text").Value = LocalizationMgr.Format("Union_War_Hero_Card", row.DropTimes / 60_000);
        ShowTimes();
    }

    /// <summary>Updates the gold inside, the countdown, and the line-ups.</summary>
    void ShowTimes()
    {
        if (info is not { BuildingCfg: { } row } building) return;

        sceneObject.Get<Text>(Facts + "Coin/Text").Value = UIStringUtils.ExchangeValue(building.GetAllTroopGatherCount());
        var (left, total, textKey) = building.SurplusOccupyTime > 0
            ? (building.SurplusOccupyTime, row.OccupyTime, "Union_Building_Occupy")
            : (building.SurplusProjectTime, row.PeaceTime, "Union_Building_Para5");
        sceneObject.Child("Root/Top/Protect").Active = building.SurplusProjectTime > 0;
        sceneObject.Child(Clock).Active = left > 0;
        sceneObject.Get<Slider>(Clock + "/Bar").Value = left / (float)Math.Max(1, total);
        sceneObject.Get<Text>(Clock + "/Text").Value = $"{LocalizationMgr.Get(textKey)} {UIStringUtils.CommonFormatTime(left)}";
        ShowEntries();
    }

    protected override void Fill(SceneObject row, CCityTroop troop, int rank)
    {
        var building = info!;
        var entity = ShowTroop(row, troop.troopID);
        bool isOwn = entity?.IsPlayerSelfOwned == true;
        bool isTaking = building.IsSelfAllianceOccupying;
        bool gathers = troop.speed > 0 && !isTaking;
        new RankIconWidget(row.Child("Rank")).SetData(rank);

        row.Child("Defending").Active = !gathers;
        row.Get<Text>("Defending").Value = LocalizationMgr.Get(isTaking ? "Union_Building_Occupy" : "Union_War_Defending");

        row.Child("Gather").Active = gathers;
        row.Child("Gather/ExpSlider").Active = isOwn;
        row.Child("Gather/Speed").Active = isOwn;
        row.Get<Text>("Gather/Speed").Value = SpeedOf(troop, rank);
        ShowGathering(row, building, troop);

        var tipButton = row.Child("TipBtn");
        tipButton.Active = gathers && isOwn;
        tipButton.OnClick(() => ExplainSpeed(building, troop, rank, tipButton));

        bool mayKick = entity != null && !isOwn && CanKickFrom(building);
        UpdateRecallButton(row.Child("CloseBtn"), building, troop, mayKick);
    }

    /// <summary>
    /// The button recalls the player's own line-up. With the right to do so, the player can also use it to remove others.
    /// </summary>
    static void UpdateRecallButton(SceneObject button, CentralCityInfo building, CCityTroop troop, bool mayKick)
    {
        button.Active |= mayKick;
        button.OnClick(() =>
        {
            if (mayKick)
                Confirm("Dragon_Nest_Troop_Remove_Toast", () => LAllianceWar.I.AllianceLeaderCollectKickReq(building.cfgID, troop.troopID));
            else
                ConfirmRecall(troop.troopID);
        }, unless: Reason.WhilePending<RecallMarchAck>);
    }

    static void ShowGathering(SceneObject row, CentralCityInfo building, CCityTroop troop)
    {
        long got = troop.asset + building.GetTroopGatherCount(troop, (float)troop.speed);
        row.Get<Slider>("Gather/ExpSlider").Value = troop.load > 0 ? (float)got / troop.load : 0;
        row.Get<Text>("Gather/ExpSlider/Text").Value = $"{UIStringUtils.ExchangeValue(got)}/{UIStringUtils.ExchangeValue(troop.load)}";

        long left = Math.Max(0, troop.endTime - GameTime.Time);
        bool isGathering = troop.speed > 0 && left > 0;
        row.Get<Text>("Gather/Time").Value = isGathering ? UIHelper.GetFormatTime(left) : LocalizationMgr.Get("Union_War_Defending");
    }

    static bool CanKickFrom(CentralCityInfo building) =>
        building.IsSlefAllianceOccupy && building.IsDefendedByUs
        && LAllianceMgr.I.HavePermission(AlliancePermissionEnum.UnionAuthorityUnionWarKick);

    /// <summary>Shows the line-up's leading hero.</summary>
    protected override SceneObject ShowPortrait(SceneObject row, EntityInfo? troop)
    {
        var card = row.Child("HeroItem");
        var leader = troop?.PlayerTroop?.heros.FirstOrDefault();
        card.Active = leader != null;
        if (leader != null) UIHeroNewUtils.SetData(card, leader.cfgID, leader.level, leader.star);
        return card;
    }

    /// <summary>The line-up's gathering speed per hour. A percentage shows the bonus for arriving early, if any.</summary>
    static string SpeedOf(CCityTroop troop, int rank)
    {
        int percent = TableSet.GatheringShare(rank - 1);
        string speed = UIStringUtils.GetProduceInfoHour((float)troop.speed);
        return percent > 100 ? $"{speed} {UIHelper.Colored($"({percent}%)", "good")}" : speed;
    }

    /// <summary>Explains the three parts of the line-up's speed: the basic speed, bonuses, and the extra for arriving early.</summary>
    static void ExplainSpeed(CentralCityInfo building, CCityTroop troop, int rank, SceneObject button)
    {
        float basic = building.BaseProduce;
        float inItsPlace = basic * TableSet.GatheringShare(rank - 1) / 100;
        UIBubbleTipsMgr.I.ShowTip(new()
        {
            pos = UIHelper.CenterOf(button.Transform),
            PosOffset = new(-TipDistance, 0, 0),
            arrowDir = ArrowDir.Right,
            KeepLeftRight = true,
            desc = LocalizationMgr.Format(
                "Gather_Speed_Desc", UIStringUtils.GetProduceInfoHour(basic),
                UIStringUtils.GetProduceInfoHour(Math.Max(0, (float)troop.speed - inItsPlace)),
                UIStringUtils.GetProduceInfoHour(inItsPlace - basic)),
        });
    }
}
