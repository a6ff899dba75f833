using UI.TroopPopup;

namespace UI;

/// <summary>Template references of the window.</summary>
public sealed class UIGather : UIWidget
{
    public Text TxtResourceTotal, TxtResourcePerHour;
    public Image ImgItemIcon, ImgResourceIcon;
}

public enum GathererType { None, Self, Ally, Enemy }

/// <summary>A gathering point, with its contents, its rate, the troop that gathers there, and the possible actions.</summary>
[OverTab(WORLD, ClosesOn = CloseTriggers.TabClicked)]
[Popup("Gather/UIGather")]
public sealed class UIGatherPop : HistoricPopup
{
    const string Sheet = "Root/BG/";
    const long Hour = TimeSpan.MillisecondsPerHour;

    [PopupField("")] UIGather view;
    [PopupField(Sheet + "Top/Name/Level")] Text level;
    [PopupField(Sheet + "Top/Name/Level/NameText")] Text pointName;
    [PopupField(Sheet + "Top/Time/Level")] Text lifetime;
    [PopupField(Sheet + "Top")] MapEntityPart thing;
    [PopupField(Sheet + "Content/Gatherer")] SceneObject gatherer;
    [PopupField(Sheet + "Content/Gatherer/Name")] Text gathererName;
    [PopupField(Sheet + "Content/Gatherer/Head_q5")] SceneObject head;
    [PopupField(Sheet + "Content/Loot")] SceneObject loot;
    [PopupField(Sheet + "Content/Loot/Text")] Text lootText;
    [PopupField(Sheet + "Content/Loot/Img")] Image lootIcon;
    [PopupField(Sheet + "Slider")] SceneObject progress;
    [PopupField(Sheet + "Slider/ExpSlider")] Slider progressBar;
    [PopupField(Sheet + "Slider/Num")] Text progressText;
    [PopupField(Sheet + "Slider/Time/Level")] Text progressTime;
    [PopupField(Sheet + "Button/GatherBtn")] SceneObject recallButton;
    [PopupField(Sheet + "Button/EnemyOccupiedBtn")] SceneObject attackButton;
    [PopupField(Sheet + "Button/NoPeopleGatherBtn")] SceneObject gatherButton;

    public override bool PopBackEnabled => true;

    /// <summary>No overlay, so that the point isn't dimmed.</summary>
    public override PopupOverlayType OverlayType => PopupOverlayType.None;

    public override EPopPanelType PopPanelType => EPopPanelType.PopUp;

    /// <summary>Id of the troop that gathers here; 0 for none.</summary>
    public long troopId { get; private set; }

    LGatherableNpc? Point => LGatherInfo.I.GetGatherableNpc(thing.Id);

    protected override void OnLoad()
    {
        recallButton.OnClick(Recall);
        attackButton.OnClick(Attack);
        gatherButton.OnClick(Gather);
    }

    protected override void OnPreShown()
    {
        if (Point is not { } point) return;

        level.Value = LocalizationMgr.Format("ui_soldier_text_level", point.Level);
        pointName.Value = point.GatherName;
        lootText.Value = LocalizationMgr.Get("Gather_Random_Hero");
        UIHelper.SetImage(lootIcon, point.DisplayIcon);
        UIHelper.SetImage(view.ImgItemIcon, point.DisplayIcon);
        if (CH<CVm>.I(point.RssId) is { } resource)
            UIHelper.SetImage(view.ImgResourceIcon, resource.UnitIcon);

        ShowGatherer(point);
        Refresh();
    }

    protected override void OnShown()
    {
        if (Point == null)
            Close();
        else
            Every(1, Refresh);
    }

    public override void Refresh()
    {
        if (Point is not { } point) return;

        long deadline = LMapEntityNpcGather.GetNpcGatherInfo(thing.Id)?.deadline ?? 0;
        if (deadline > 0) lifetime.Value = UIHelper.GetFormatTime(Math.Max(0, deadline - GameTime.Time));

        view.TxtResourceTotal.Value = ResourceUtils.GetResourceShowStr(LGatherInfo.I.GetGatherRssRemain(thing.Id));
        view.TxtResourcePerHour.Value = PerHour(point.GoldSpeed);
        if (LGatherInfo.I.GetGatherPairByCollector(troopId) is { } own) ShowOwnGathering(own, usualSpeed: point.GoldSpeed);
    }

    void ShowOwnGathering(GatherPair own, double usualSpeed)
    {
        double more = own.Speed - usualSpeed;
        if (more * Hour >= 1) view.TxtResourcePerHour.Value += " +" + UIHelper.Colored(PerHour(more), "sage");

        progressText.Value = $"{own.UseCount}/{own.MaxCount}";
        progressBar.Value = own.MaxCount > 0 ? (float)own.UseCount / own.MaxCount : 0;
        progressTime.Value = UIHelper.GetFormatTime(own.GatherRemainTime);
    }

    static string PerHour(double speed) => UIHelper.PerHour(ResourceUtils.GetResourceShowStr((long)Math.Round(speed * Hour)));

    void ShowGatherer(LGatherableNpc point)
    {
        troopId = Math.Max(0, point.TroopId);

        // The troop may be unknown, but the point's record also contains its owner.
        var worker = LMapEntityManager.I.GetEntityInfo(troopId) ?? thing.Entity;
        var gathererType = troopId == 0 ? GathererType.None : TypeOf(worker);

        bool isFree = gathererType == GathererType.None;
        bool isOwn = gathererType == GathererType.Self;

        // A point only expires while it is free, so there is no countdown if a troop is gathering there.
        lifetime.SceneObject.Parent!.Active = isFree;
        loot.Active = isFree;
        gatherer.Active = !isFree;
        progress.Active = isOwn;

        gatherButton.Active = isFree;
        recallButton.Active = isOwn;
        attackButton.Active = gathererType == GathererType.Enemy;
        attackButton.Parent!.Active = gathererType != GathererType.Ally;

        if (!isFree && worker?.owner is { } owner) ShowOwner(owner, gathererType);
        if (isOwn) LGatherInfo.I.RequestGatherInfo(troopId, _ => Refresh());
    }

    static GathererType TypeOf(EntityInfo? worker) => worker switch
    {
        { IsPlayerSelfOwned: true } => GathererType.Self,
        { IsAlly: true } => GathererType.Ally,
        _ => GathererType.Enemy,
    };

    void ShowOwner(OwnerInfo owner, GathererType gathererType)
    {
        string tag = string.IsNullOrEmpty(owner.unionNickName)
            ? ""
            : UIHelper.Colored(UIHelper.PlainName(owner.unionNickName), gathererType == GathererType.Enemy ? "clay" : "sage");
        gathererName.Value = UIHelper.Tagged(tag, UIHelper.PlainName(owner.name), isApart: true);

        new PlayerIconWidget(head).InitData(owner.icon);
        UIHelper.ShowPlayerInfoMenuWhenClickHead(head, owner.ID);
    }

    /// <summary>Closes the window if another troop has started gathering here, or if the troop has left.</summary>
    [PopupEvent(TEventType.EntityUpdate)]
    void OnEntityUpdate(EntityInfo entity)
    {
        if (entity.ID == thing.Id && Math.Max(0, entity.NpcGather?.troopID ?? 0) != troopId) Close();
    }

    [PopupEvent(TEventType.EntityTroopExitGather)]
    void OnTroopLeft(long id)
    {
        if (id == troopId) Close();
    }

    void Gather()
    {
        long target = thing.Id;
        Close();
        MarchOrders.Give(new MarchArgs { targetId = target, act = MarchActGather });
    }

    void Attack() => AttackCommand.March(thing.Id, leaving: () => Close());

    void Recall()
    {
        LMapEntityPlayerTroop.RequestRecallMarch(troopId);
        Close();
    }
}
