using Skeln.Map;

namespace Render;

/// <summary>
/// An object that the player is placing on the map, by dragging it or tapping a position. A circle shows the ground that it will occupy.
/// The camera can't be dragged at the same time as the object. When the camera moves, the object follows it into the view.
/// </summary>
public sealed class PlacedObject
{
    public static readonly Color Allowed = Color.Parse("#7ED957"), Refused = Color.Parse("#E5392A");

    const string HandleAsset = "Assets/q5/Res/Map/Building/Grip.template";

    /// <summary>Width of the margin that the object is moved out of, as a fraction of the view.</summary>
    const float Rim = .2f;

    /// <summary>The lower margin is larger, because the window for confirming the position is there.</summary>
    const float LowerRim = .42f;

    readonly SceneObject model, handle;
    readonly GroundCircle circle;
    readonly BuildingLongPressProgresser sign;

    /// <param name="model">The object that is shown. It now belongs to the placed object, which destroys it at the end.</param>
    /// <param name="radius">Radius of the ground that the object occupies.</param>
    public PlacedObject(SceneObject model, Vector3 place, float radius)
    {
        this.model = model;
        model.Name = "PlacedThing";

        circle = new GroundCircle("PlacedCircle", place, radius);
        sign = BuildingLongPressProgresser.Load();
        sign.SceneObject.SetParent(circle.Root, keepPlace: false);

        handle = ResourceMgr.LoadSceneObject(HandleAsset)!;
        handle.Name = "PlacedGrip";
        handle.Transform.LocalScale = new(radius);

        SubscribeToInput();
        Put(place);
    }

    /// <summary>Fired when the object has been moved.</summary>
    public event Action? Moved;

    /// <summary>Fired when a drag has ended, or when the player has moved the object by tapping a position.</summary>
    public event Action? Dropped;

    public Vector3 Position { get; private set; }

    /// <summary>The position on the ground, cut to whole units. This is where the object would be placed.</summary>
    public Vector3 SnappedPosition => new((int)Position.X, 0, (int)Position.Z);

    public bool IsDragged { get; private set; }

    public bool IsCircleShown { set => circle.Root.Active = value; }

    /// <summary>Whether the object can be placed here. If not, the circle is red and has a mark.</summary>
    public bool IsAllowed
    {
        get;
        set
        {
            field = value;
            circle.Color = value ? Allowed : Refused;
            sign.ToggleInvalidMark(!value);
        }
    }

    /// <summary>Gradually moves the object back into the view if it is too close to the edge. Runs once per frame.</summary>
    public void KeepInView()
    {
        if (MapMgr.MapCamera.Alive is not { } camera) return;

        var seen = camera.WorldToView(Position);
        var inside = new Vector3(PullIn(seen.X, Rim), PullIn(seen.Y, LowerRim), seen.Z);
        if (inside == seen) return;

        var place = camera.ViewToWorld(inside) with { Y = 0 };
        const float close = 1e-5f;
        if (Vector3.Distance(place, Position) > close) MoveTo(place);
    }

    public void Destroy()
    {
        RMap.UnregisterMapClick(this);
        if (IsDragged) Drag(false);
        model.Alive?.Destroy();
        circle.Destroy();
        handle.Alive?.Destroy();
    }

    /// <summary>Lets the player drag the object by its handle, or move it by tapping a position.</summary>
    void SubscribeToInput()
    {
        var canvas = handle.FindBelow<Canvas>()!;
        canvas.Camera = MapMgr.MapCamera;
        var pointer = EventTriggerListener.Get(canvas.SceneObject.Child("Hand"));
        pointer.AddListener(EventTriggerType.BeginDrag, (_, _) => Drag(true));
        pointer.AddListener(EventTriggerType.Drag, (_, data) => MoveTo(MapMgr.GetMapHitPosition(data.Position.X, data.Position.Y)));
        pointer.AddListener(EventTriggerType.EndDrag, (_, _) => Drag(false));
        RMap.RegisterMapClick(this, tapped =>
        {
            MoveTo(tapped);
            Dropped?.Invoke();
        });
    }

    /// <summary>Moves a coordinate out of the margin. The further out it is, the larger the step.</summary>
    /// <param name="share">Position in the view, from 0 at the left or bottom to 1.</param>
    static float PullIn(float share, float lowerRim)
    {
        const float upper = 1 - Rim;
        if (share < lowerRim) return float.Lerp(share, lowerRim, Math.Min(1, (lowerRim - share) / lowerRim));
        if (share > upper) return float.Lerp(share, upper, Math.Min(1, (share - upper) / upper));

        return share;
    }

    void Drag(bool isDragged)
    {
        IsDragged = isDragged;
        MapCameraMgr.EnableCameraDrag(!isDragged);
        if (!isDragged) Dropped?.Invoke();
    }

    void MoveTo(Vector3 place)
    {
        Put(place);
        Moved?.Invoke();
    }

    void Put(Vector3 place)
    {
        Position = place;
        model.Transform.Position = place;
        circle.Place = place;
        handle.Transform.Position = place;
    }
}
