namespace UI;

/// <summary>The line-ups that stand in a building on the map, with a way to send another one, and to bring one's own home.</summary>
public abstract class GarrisonWindow<TTroop>() : ListPopup<TTroop>("Root/RankList", "Root/Nobody")
{
    [PopupField("Root/Title/TitleText")] protected Text title;
    [PopupField("Root/Add/BG")] protected SceneObject sendButton;
    [PopupField("Root/Top/Icon")] protected Image picture;

    public override bool PopBackEnabled => true;

    protected override void OnLoad() => sendButton.OnClick(() =>
    {
        var order = Order;
        Hide();
        PopupManager.I.ClearAllPanel();
        if (order != null) MarchOrders.Give(order);
    }, unless: () => IsFull ? "ERRCODE_overmaxreinforcenum" : null);

    /// <summary>What a line-up is sent there for; null for a building that is gone.</summary>
    protected abstract MarchArgs? Order { get; }

    /// <summary>No other line-up finds room in it.</summary>
    protected abstract bool IsFull { get; }

    /// <summary>
    /// Whose line-up it is. One that the map doesn't show keeps its place without a name. A tap on the face of the player's own shows who is
    /// in it, and on any other whose it is.
    /// </summary>
    protected EntityInfo? ShowTroop(SceneObject row, long troopId)
    {
        var troop = LMapEntityManager.I.GetEntityInfo(troopId);
        bool isOwn = troop?.IsPlayerSelfOwned == true;
        row.Child("BG").Active = !isOwn;
        row.Child("BG1").Active = row.Child("CloseBtn").Active = isOwn;
        var name = row.Get<Text>("Name");
        name.Value = UIHelper.PlainName(UIHelper.Tagged(IsFoe(troop) ? troop?.owner?.unionNickName : "", troop?.GetOwnerName()));
        LackColor.Show(name, IsFoe(troop));
        row.Get<Text>("Power/Text").Value = UIStringUtils.ExchangeValue(troop?.PlayerTroop?.combatPower ?? 0);
        ShowFace(row, troop).OnClick(() =>
        {
            if (isOwn)
                UIMapTroopInfoPanel.Show(troopId);
            else if (troop?.owner is { ID: > 0 } owner)
                UIOtherPlayerData.Open(owner.ID, overPanels: true);
        });
        return troop;
    }

    /// <summary>He has driven out who stood there before him.</summary>
    protected static bool IsFoe(EntityInfo? troop) => troop is { IsPlayerSelfOwned: false, IsAlly: false };

    /// <summary>The owner's, unless a window has another.</summary>
    protected virtual SceneObject ShowFace(SceneObject row, EntityInfo? troop)
    {
        var head = row.Child("Head_q5");
        if (troop?.owner?.icon is { } icon) new PlayerIconWidget(head).InitData(icon);
        return head;
    }

    /// <summary>Asks first.</summary>
    protected static void AskToRecall(long troopId, Action? confirmed = null) => Ask("Union_Building_TroopBack", () =>
    {
        confirmed?.Invoke();
        LMapEntityPlayerTroop.RequestRecallMarch(troopId);
    });

    protected static void Ask(string question, Action confirmed) =>
        UIMsgBox.Warn(LocalizationMgr.Get("Union_Building_TroopBack_Title"), LocalizationMgr.Get(question), confirmed);
}

/// <summary>
/// An area's building from inside: what it holds, and who gathers how much. It is opened with a <see cref="CentralCityInfo"/>.
/// </summary>
[Popup("AllianceWar/UIAllianceWarCollect")]
public sealed class UIAllianceWarCollect : GarrisonWindow<CCityTroop>
{
    const string Facts = "Root/Top/RightTop/", Clock = "Root/Top/ExpSlider";
    const float TipDistance = 40;

    CentralCityInfo? info;

    protected override MarchArgs? Order => info == null ? null : new() { targetId = info.entityID, act = info.BuildingMarchAct };

    protected override bool IsFull => info?.BuildingCfg is { } row && info.troopCount >= row.NumberLimit;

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
    void OnTold(CentralCityInfo building)
    {
        if (building.cfgID != info?.cfgID) return;

        info = building;
        Show();
    }

    [PopupEvent(TEventType.EntityUpdate)]
    void OnEntityUpdate(EntityInfo entity)
    {
        if (entity.CentralCity is { } building) OnTold(building);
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

    void ShowTimes()
    {
        if (info is not { BuildingCfg: { } row } building) return;

        sceneObject.Get<Text>(Facts + "Coin/Text").Value = UIStringUtils.ExchangeValue(building.GetAllTroopGatherCount());
        var (left, whole, words) = building.SurplusOccupyTime > 0
            ? (building.SurplusOccupyTime, row.OccupyTime, "Union_Building_Occupy")
            : (building.SurplusProjectTime, row.PeaceTime, "Union_Building_Para5");
        sceneObject.Child("Root/Top/Protect").Active = building.SurplusProjectTime > 0;
        sceneObject.Child(Clock).Active = left > 0;
        sceneObject.Get<Slider>(Clock + "/Bar").Value = left / (float)Math.Max(1, whole);
        sceneObject.Get<Text>(Clock + "/Text").Value = $"{LocalizationMgr.Get(words)} {UIStringUtils.CommonFormatTime(left)}";
        ShowEntries();
    }

    protected override void Fill(SceneObject row, CCityTroop troop, int rank)
    {
        var building = info!;
        var entity = ShowTroop(row, troop.troopID);
        long left = Math.Max(0, troop.endTime - GameTime.Time);
        bool isGathering = troop.speed > 0 && left > 0;
        long got = troop.asset + building.GetTroopGatherCount(troop, (float)troop.speed);
        bool isTaking = building.IsSelfAllianceOccupying;
        bool gathers = troop.speed > 0 && !isTaking;
        new RankIconWidget(row.Child("Rank")).SetData(rank);
        bool isOwn = entity?.IsPlayerSelfOwned == true;
        row.Child("Gather").Active = gathers;
        row.Child("Gather/ExpSlider").Active = row.Child("Gather/Speed").Active = isOwn;
        row.Child("Defending").Active = !gathers;
        row.Get<Text>("Defending").Value = LocalizationMgr.Get(isTaking ? "Union_Building_Occupy" : "Union_War_Defending");
        row.Get<Slider>("Gather/ExpSlider").Value = troop.load > 0 ? (float)got / troop.load : 0;
        row.Get<Text>("Gather/ExpSlider/Text").Value = $"{UIStringUtils.ExchangeValue(got)}/{UIStringUtils.ExchangeValue(troop.load)}";
        row.Get<Text>("Gather/Time").Value = isGathering ? UIHelper.GetFormatTime(left) : LocalizationMgr.Get("Union_War_Defending");
        row.Get<Text>("Gather/Speed").Value = SpeedOf(troop, rank);

        var tipButton = row.Child("TipBtn");
        tipButton.Active = gathers && isOwn;
        tipButton.OnClick(() => ExplainSpeed(building, troop, rank, tipButton));

        bool mayKick = entity is { IsPlayerSelfOwned: false } && building.IsSlefAllianceOccupy && building.IsDefendedByUs
            && LAllianceMgr.I.HavePermission(AlliancePermissionEnum.UnionAuthorityUnionWarKick);
        row.Child("CloseBtn").Active |= mayKick;
        row.Child("CloseBtn").OnClick(() =>
        {
            if (mayKick)
                Ask("Dragon_Nest_Troop_Remove_Toast", () => LAllianceWar.I.AllianceLeaderCollectKickReq(building.cfgID, troop.troopID));
            else
                AskToRecall(troop.troopID);
        });
    }

    /// <summary>Here it is the leader's.</summary>
    protected override SceneObject ShowFace(SceneObject row, EntityInfo? troop)
    {
        var card = row.Child("HeroItem");
        var leader = troop?.PlayerTroop?.heros.FirstOrDefault();
        card.Active = leader != null;
        if (leader != null) UIHeroNewUtils.SetData(card, leader.cfgID, leader.level, leader.star);
        return card;
    }

    /// <summary>The line-up's speed, with the share that its place adds, if any.</summary>
    static string SpeedOf(CCityTroop troop, int rank)
    {
        int place = TableSet.GatheringShare(rank - 1);
        string speed = UIStringUtils.GetProduceInfoHour((float)troop.speed);
        return place > 100 ? $"{speed} {UIHelper.Colored($"({place}%)", "good")}" : speed;
    }

    /// <summary>The first who came are the fastest. The three add up to its speed.</summary>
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

public sealed class UIAllianceWarFortressAssistData : MapThingData;

/// <summary>Who builds or defends a fortress or flag.</summary>
[Popup("AllianceFortress/UIAllianceFortressTeamList")]
public sealed class UIAllianceWarFortressAssist : GarrisonWindow<long>
{
    [PopupField("Root")] MapThing thing;
    [PopupField("Root/Top/State")] Text state;
    [PopupField("Root/Top/Slider")] Slider slider;
    [PopupField("Root/Top/Slider/Text")] Text sliderText;
    [PopupField("Root/Add/BG/UniformText/txt1")] Text sendText;

    TerritoryBuildingStateTimer timer = null!;

    EntityInfo? Entity => thing.Entity;

    protected override MarchArgs? Order => Entity == null ? null : new() { targetId = thing.Id, act = MarchActOccupy };

    /// <summary>Enemies inside take nobody's place: one fights them for it.</summary>
    protected override bool IsFull => Entity?.BuildingInfo is { Cfg: { } row } building && building.troops.Count >= row.DefenseMember
        && !building.troops.Exists(troop => IsFoe(LMapEntityManager.I.GetEntityInfo(troop)));

    protected override IReadOnlyList<long> Entries => Entity?.BuildingInfo?.troops ?? [];

    protected override void OnLoad()
    {
        base.OnLoad();
        timer = new(slider, sliderText);
    }

    protected override void OnShown()
    {
        Refresh();
        Every(1, timer.Tick);
    }

    protected override void OnHidden() => timer.StopTimer();

    protected override void Fill(SceneObject row, long troop, int place)
    {
        ShowTroop(row, troop);
        row.Child("CloseBtn").OnClick(() => AskToRecall(troop, Hide));
    }

    public override void Refresh()
    {
        if (Entity is not { BuildingInfo: { Cfg: { } row } building } entity) return;

        title.Value = $"{LocalizationMgr.Get(row.Name)} Lv.{row.Level}";
        TerritoryPicture.Show(picture, row, entity.owner?.ID ?? 0);
        state.Value = $"{LAllianceTerritoryBuilding.GetState(building)}  {building.troops.Count}/{row.DefenseMember}";
        sendText.Value =
            LocalizationMgr.Get(building.buildTs > 0 ? "Union_territory_select_troop_defend" : "Union_territory_select_troop_build");
        timer.RefreshData(building);
        timer.Tick();
        ShowEntries();
    }
}
