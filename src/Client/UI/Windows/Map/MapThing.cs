namespace UI;

/// <summary>What a popup about a thing on the map is opened with.</summary>
public abstract class MapThingData : HistoricMovingPopupData
{
    public long entityId { get => EntityId; set => EntityId = value; }
}

/// <summary>
/// The thing on the map that a popup is about. The popup is refreshed when something about it changes, and closes when it has gone or the
/// map has lost sight of it. The node may hold a star, with which the player keeps the place, and a button that tells his alliance of it.
/// </summary>
public sealed class MapThing(SceneObject root) : WindowPart<HistoricPopup>(root)
{
    [PopupField("StarBtn", mandatory: false)] SceneObject? starButton;
    [PopupField("ShareBtn", mandatory: false)] SceneObject? shareButton;

    AllianceShare share = null!;

    public long Id => (Window.Data as IHistoricPopupData)?.EntityId ?? 0;

    /// <summary>Null once it has gone.</summary>
    public EntityInfo? Entity => LMapEntityManager.I.GetEntityInfo(Id);

    public static void Share(EntityInfo? thing)
    {
        if (thing == null || LabelOf(thing) is not var (key, level, kind)) return;

        string words = LocalizationMgr.Format("Share_chatdes_1", level, LocalizationMgr.Get(key));
        var (x, _, z) = Formula.WorldToSharePosition(thing.CurrentPosition);
        UIChatHelper.ShareCoordinateToAllianceChannel(key, level, kind, words, x, z);
    }

    protected override void OnLoad()
    {
        share = new(() => Id, () => Share(Entity), Window.Hide);
        share.Bind(shareButton);
        starButton.OnClick(Save);
    }

    /// <summary>The key of its name, its level or 0, and what the chat calls such a place.</summary>
    static (string Name, int Level, ShareDataTypeEnum Kind)? LabelOf(EntityInfo thing) => thing switch
    {
        { NpcTroop: { } troop } when CH<CR8NpcTroopClass>.I(troop.npcTroopID) is { } row =>
            (row.LcName.Txt, troop.Level, ShareDataTypeEnum.Rally),
        { NpcGather: { } point } when CH<CR8Gather>.I(point.npcGatherID) is { } row => (row.Name, row.Level, ShareDataTypeEnum.Gather),
        { BuildingInfo.Cfg: { } row } => (row.Name, row.Level, ShareDataTypeEnum.FavoritesPos),
        { ClientAltar.BuildingCfg: { } row } => (row.Name, 0, ShareDataTypeEnum.FavoritesPos),
        _ => null,
    };

    void Save()
    {
        if (Entity is not { } thing || LabelOf(thing) is not { } label) return;

        var (x, _, z) = Formula.WorldToSharePosition(thing.CurrentPosition);
        UIFavoritesTipsPanel.Show(x, z, LocalizationMgr.Get(label.Name));
    }

    [PopupEvent(TEventType.ChatGetAllUnionCustomRooms)]
    void OnRoomsKnown() => share.OnRoomsKnown();

    [PopupEvent(TEventType.EntityUpdate)]
    void OnEntityUpdate(EntityInfo entity)
    {
        if (entity.ID == Id) Window.Refresh();
    }

    [PopupEvent(TEventType.EntityDelete)]
    void OnEntityDelete(List<long> ids)
    {
        if (!ids.Contains(Id)) return;

        // Two windows may be open for a fortress, and its alliance hears of it anyway.
        if (Entity?.BuildingInfo.Cfg == null) FloatTips.FloatKey("ERRCODE_entitynotfound");
        Window.Hide();
    }

    /// <summary>
    /// The map can be dragged away below some popups. A march to what it no longer knows would seem to lead to its corner.
    /// </summary>
    [PopupEvent(TEventType.EntityOutOfView)]
    void OnOutOfView(List<long> ids)
    {
        if (ids.Contains(Id)) Window.Hide();
    }
}
