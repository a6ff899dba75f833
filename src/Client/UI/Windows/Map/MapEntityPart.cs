namespace UI;

/// <summary>Data for a popup about an object on the map.</summary>
public abstract class MapEntityPopupData : HistoricMovingPopupData
{
    public long entityId { get => EntityId; set => EntityId = value; }
}

/// <summary>
/// The map object that a popup is about. Refreshes the popup when the object changes, and closes it when the object is removed or no longer
/// in view. The node may contain a star button to bookmark the location, and a button to share it with the alliance.
/// </summary>
public sealed class MapEntityPart(SceneObject root) : WindowPart<HistoricPopup>(root)
{
    [PopupField("StarBtn", mandatory: false)] SceneObject? starButton;
    [PopupField("ShareBtn", mandatory: false)] SceneObject? shareButton;

    AllianceShare share = null!;

    public long Id => (Window.Data as IHistoricPopupData)?.EntityId ?? 0;

    /// <summary>Null once the object has been removed or has left the view.</summary>
    public EntityInfo? Entity => LMapEntityManager.I.GetEntityInfo(Id);

    public static void Share(EntityInfo? entity)
    {
        if (entity == null || LabelOf(entity) is not var (key, level, kind)) return;

        string text = LocalizationMgr.Format("Share_chatdes_1", level, LocalizationMgr.Get(key));
        var (x, _, z) = Formula.WorldToSharePosition(entity.CurrentPosition);
        UIChatHelper.ShareCoordinateToAllianceChannel(key, level, kind, text, x, z);
    }

    protected override void OnLoad()
    {
        share = new(() => Id, () => Share(Entity), Window.Hide);
        share.Bind(shareButton);
        starButton.OnClick(Save);
    }

    /// <summary>The object's name key, its level (or 0), and its type for sharing in the chat.</summary>
    static (string Name, int Level, ShareDataTypeEnum Kind)? LabelOf(EntityInfo entity) => entity switch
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
        if (Entity is not { } entity || LabelOf(entity) is not { } label) return;

        var (x, _, z) = Formula.WorldToSharePosition(entity.CurrentPosition);
        UIFavoritesTipsPanel.Show(x, z, LocalizationMgr.Get(label.Name));
    }

    [PopupEvent(TEventType.ChatGetAllUnionCustomRooms)]
    void OnRoomsReceived() => share.OnRoomsReceived();

    [PopupEvent(TEventType.EntityUpdate)]
    void OnEntityUpdate(EntityInfo entity)
    {
        if (entity.ID == Id) Window.Refresh();
    }

    [PopupEvent(TEventType.EntityDelete)]
    void OnEntityDelete(List<long> ids)
    {
        if (!ids.Contains(Id)) return;

        // Fortresses and flags can have two open windows, which would show the toast twice.
        if (Entity?.BuildingInfo.Cfg == null) FloatTips.FloatKey("ERRCODE_entitynotfound");
        Window.Hide();
    }

    /// <summary>Closes the popup when the object leaves the view, since some popups let the player drag the map.</summary>
    [PopupEvent(TEventType.EntityOutOfView)]
    void OnOutOfView(List<long> ids)
    {
        if (ids.Contains(Id)) Window.Hide();
    }
}
