namespace UI;

public class UIPopMovingBaseData : UIData
{
    /// <summary>Id of the map object that the window is about; 0 for none.</summary>
    public long EntityId;

    public object? Obj;
}

/// <summary>
/// Base class for windows about an object on the map. They close when the object is removed and, by default, when the player zooms.
/// </summary>
public abstract class UIPopMovingBase : UIBase
{
    public override bool HideOnZoom => true;
    public override EPopPanelType PopPanelType => EPopPanelType.PopUp;
    public override EUIResCacheTypeEnum UICahceType => EUIResCacheTypeEnum.IMMEDIATELY;

    protected long EntityId => (InitData as UIPopMovingBaseData)?.EntityId ?? 0;

    /// <summary>Null if the object isn't known, for example because it has been removed.</summary>
    protected EntityInfo? Entity => LMapEntityManager.I.GetEntityInfo(EntityId);

    [PopupEvent(TEventType.EntityUpdate)]
    void OnEntityUpdate(EntityInfo entity)
    {
        if (entity.ID == EntityId) Refresh();
    }

    [PopupEvent(TEventType.EntityDelete)]
    void OnEntityDelete(List<long> ids)
    {
        if (EntityId == 0 || !ids.Contains(EntityId)) return;

        FloatTips.FloatKey("ERRCODE_entitynotfound");
        CloseSelf();
    }
}
