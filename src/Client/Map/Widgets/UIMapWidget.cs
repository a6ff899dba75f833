namespace UI;

/// <summary>
/// What lies over one thing on the map. It is made of pieces of the overlay's template, which all stand on the thing's foot.
/// </summary>
public abstract class UIMapWidget(Entity entity)
{
    readonly List<SceneObject> elements = [];
    UIMapWidgets? overlay;
    RectTransform? transform;
    bool isShown = true;

    /// <summary>How high the camera was when the pieces were last arranged; 0 lets that be done anew.</summary>
    float arrangedFor;

    /// <summary>What the client knows of the thing now; null once that is forgotten.</summary>
    public EntityInfo? Info => LMapEntityManager.I.GetEntityInfo(entity.Id);

    internal Entity RefEntity => entity;

    /// <summary>Where on the land the pieces stand.</summary>
    protected virtual Vector3 Foot => entity.Position;

    /// <summary>A tap on it means the thing.</summary>
    protected virtual bool TakesTaps => true;

    /// <summary>Whether the widget lies over all those for which this is false.</summary>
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
        arrangedFor = 0;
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
        if (!isShown || !TakesTaps) return false;

        return elements
            .Where(element => element.IsActiveInScene)
            .SelectMany(element => element.AllBelow<Image>())
            .Any(image => Covers(image.RectTransform));

        bool Covers(RectTransform plate) =>
            plate.ScreenToLocal(point, GameInstance.UICamera, out var place) && plate.Rect.Contains(place);
    }

    /// <summary>Called every frame.</summary>
    /// <param name="cameraHeight">While it stays the same, only the place changes.</param>
    internal void Follow(Camera camera, RectTransform screen, float cameraHeight)
    {
        if (!isShown || transform == null) return;

        if (cameraHeight != arrangedFor)
        {
            arrangedFor = cameraHeight;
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

    /// <summary>A piece is seen only where the height of the camera allows it, too.</summary>
    protected static void Want(SceneObject element, bool shown)
    {
        if (element.Find<LodActive>() is { } level)
            level.ChangeActive(shown);
        else
            element.Active = shown;
    }

    /// <summary>Moves a piece up from the thing's foot, or down, by pixels.</summary>
    protected static void Lift(SceneObject piece, float height) =>
        piece.RectTransform.AnchoredPosition = new(piece.RectTransform.AnchoredPosition.X, height);

    /// <summary>Repeats something every second until the thing is gone.</summary>
    protected void EverySecond(Action action) => FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, _ => action());

    protected virtual void OnDestroyed() { }

    protected abstract void OnLoaded();
    protected abstract void DoRefresh(EntityInfo info);

    /// <summary>Makes room for the thing itself.</summary>
    /// <param name="unit">Pixels of a unit of the world.</param>
    protected virtual void Arrange(float unit) { }
}
