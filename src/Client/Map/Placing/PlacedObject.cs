using Skeln.Map;

namespace Render;

/// <summary>
/// What the player drags over the map to where it shall stand, or sends there by a tap, on a circle of the ground that it will take. The
/// camera rests meanwhile, and the thing never leaves the picture.
/// </summary>
public sealed class PlacedObject
{
    public static readonly Color Allowed = Color.Parse("#7ED957"), Refused = Color.Parse("#E5392A");

    const string GripAsset = "Assets/q5/Res/Map/Building/Grip.template";

    /// <summary>The thing is pulled out of the rim of the picture, which is this share of it wide.</summary>
    const float Rim = .2f;

    /// <summary>The lower rim is wider, since a window there tells of the thing.</summary>
    const float LowerRim = .42f;

    readonly SceneObject thing, grip;
    readonly GroundCircle circle;
    readonly BuildingLongPressProgresser sign;

    /// <param name="thing">Belongs to the placed object from now on, and is destroyed with it.</param>
    /// <param name="radius">The radius of the ground that the thing takes.</param>
    public PlacedObject(SceneObject thing, Vector3 place, float radius)
    {
        this.thing = thing;
        thing.Name = "PlacedThing";

        circle = new GroundCircle("PlacedCircle", place, radius);
        sign = BuildingLongPressProgresser.Load();
        sign.SceneObject.SetParent(circle.Root, keepPlace: false);

        grip = ResourceMgr.LoadSceneObject(GripAsset)!;
        grip.Name = "PlacedGrip";
        grip.Transform.LocalScale = new(radius);

        ListenToPlayer();
        Put(place);
    }

    /// <summary>Fired when the thing stands somewhere else.</summary>
    public event Action? Moved;

    /// <summary>Fired when the player has let go of the thing.</summary>
    public event Action? Dropped;

    public Vector3 Position { get; private set; }

    /// <summary>Where it would be built: the server takes whole units.</summary>
    public Vector3 Site => new((int)Position.X, 0, (int)Position.Z);

    public bool IsDragged { get; private set; }

    public bool IsCircleShown { set => circle.Root.Active = value; }

    /// <summary>Says whether it may stand here.</summary>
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

    /// <summary>Called every frame: a thing near the rim of the picture comes back step by step.</summary>
    public void KeepInPicture()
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
        thing.Alive?.Destroy();
        circle.Destroy();
        grip.Alive?.Destroy();
    }

    /// <summary>Lets the player drag the thing by its grip, or send it to a place with a tap.</summary>
    void ListenToPlayer()
    {
        var canvas = grip.FindBelow<Canvas>()!;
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

    /// <summary>Brings a place back from the rim. The further out it is, the larger a part of the way it goes at once.</summary>
    /// <param name="share">Where it is in the picture, from 0 at the left or at the bottom to 1.</param>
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
        thing.Transform.Position = place;
        circle.Place = place;
        grip.Transform.Position = place;
    }
}
