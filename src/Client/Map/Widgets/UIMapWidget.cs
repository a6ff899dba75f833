namespace UI;

/// <summary>
/// UI elements at an entity on the map. They are created from the overlay's templates and positioned relative to the entity's foot.
/// </summary>
public abstract class UIMapWidget(Entity entity)
{
    readonly List<SceneObject> elements = [];
    UIMapWidgets? overlay;
    RectTransform? transform;
    bool isShown = true;

    /// <summary>Camera height for which the elements were last arranged; 0 to force an update.</summary>
    float arrangedHeight;

    /// <summary>The entity's current record; null if it has been removed.</summary>
    public EntityInfo? Info => LMapEntityManager.I.GetEntityInfo(entity.Id);

    internal Entity RefEntity => entity;

    /// <summary>Position of the elements in the world.</summary>
    protected virtual Vector3 Foot => entity.Position;

    /// <summary>Whether taps on the widget count as taps on the entity.</summary>
    protected virtual bool AcceptsTaps => true;

    /// <summary>Whether the widget is drawn above those for which this is false.</summary>
    protected virtual bool IsOnTop => false;

    internal void Load(UIMapWidgets owner)
    {
        overlay = owner;
        var node = new SceneObject($"{entity.Id}", owner.sceneObject);
        transform = node.RectTransform;
        transform.AnchorMin = new(.5f);
        transform.AnchorMax = new(.5f);
        transform.Pivot = new(.5f);
        transform.Size = default;
        if (!IsOnTop) node.SiblingIndex = 0;

        OnLoaded();
        Refresh();
    }

    internal void Refresh()
    {
        if (Info is not { } info) return;

        DoRefresh(info);
        arrangedHeight = 0;
    }

    internal void SetShown(bool shown)
    {
        isShown = shown;
        transform.Alive?.SceneObject.Active = shown;
    }

    internal void Destroy()
    {
        EventMgr.UnregisterEvent(this);
        FrameUpdateMgr.UnregisterPerSecondFunListUpdate(this);
        OnDestroyed();
        elements.ForEach(overlay!.ReleaseWidgetElement);
        elements.Clear();
        transform.Alive?.SceneObject.Destroy();
    }

    internal bool IsHitBy(Vector2 point)
    {
        if (!isShown || !AcceptsTaps) return false;

        return elements
            .Where(element => element.IsActiveInScene)
            .SelectMany(element => element.AllBelow<Image>())
            .Any(image => Covers(image.RectTransform));

        bool Covers(RectTransform plate) =>
            plate.ScreenToLocal(point, GameInstance.UICamera, out var place) && plate.Rect.Contains(place);
    }

    /// <param name="cameraHeight">If it hasn't changed, only the position is updated.</param>
    internal void Follow(Camera camera, RectTransform screen, float cameraHeight)
    {
        if (!isShown || transform == null) return;

        if (cameraHeight != arrangedHeight)
        {
            arrangedHeight = cameraHeight;
            Arrange(1 / LodScale.UnitsPerPixel(cameraHeight));
        }

        if (screen.ScreenToLocal(camera.WorldToScreen(Foot).XY, GameInstance.UICamera, out var place))
            transform.AnchoredPosition = place;
    }

    protected SceneObject CreateElement(string template)
    {
        var element = overlay!.GetWidgetElement(template, transform!.SceneObject);
        elements.Add(element);
        return element;
    }

    /// <summary>Shows or hides an element. It may still be hidden because of the camera height.</summary>
    protected static void SetVisible(SceneObject element, bool shown)
    {
        if (element.Find<LodActive>() is { } level)
            level.ChangeActive(shown);
        else
            element.Active = shown;
    }

    /// <summary>Sets an element's height above the entity's foot, in pixels. Can be negative.</summary>
    protected static void SetVerticalOffset(SceneObject piece, float height) =>
        piece.RectTransform.AnchoredPosition = new(piece.RectTransform.AnchoredPosition.X, height);

    /// <summary>Calls the action every second until the widget is destroyed.</summary>
    protected void RepeatEverySecond(Action action) => FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, _ => action());

    protected virtual void OnDestroyed() { }

    protected abstract void OnLoaded();
    protected abstract void DoRefresh(EntityInfo info);

    /// <summary>Arranges the elements so that they don't cover the entity.</summary>
    /// <param name="unit">Pixels per world unit.</param>
    protected virtual void Arrange(float unit) { }
}
