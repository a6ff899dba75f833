namespace UI;

public class UIPopMovingBaseData : UIData
{
    /// <summary>The thing on the map that the window is about; 0 for none.</summary>
    public long EntityId;

    /// <summary>What else the window needs.</summary>
    public object? Obj;
}

/// <summary>
/// A window about something on the map. Whoever opens it has brought the thing into the middle of the picture; it closes when the player
/// zooms, and when the thing is gone.
/// </summary>
public abstract class UIPopMovingBase : UIBase
{
    public override bool HideOnZoom => true;
    public override EPopPanelType PopPanelType => EPopPanelType.PopUp;
    public override EUIResCacheTypeEnum UICahceType => EUIResCacheTypeEnum.IMMEDIATELY;

    protected long EntityId => (InitData as UIPopMovingBaseData)?.EntityId ?? 0;

    /// <summary>Null once the thing is gone.</summary>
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
