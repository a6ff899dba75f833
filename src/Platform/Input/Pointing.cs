namespace Platform;

/// <summary>
/// Shows what the mouse can do before the player clicks: anything clickable under it is highlighted, and the pointer changes. Updated when
/// the mouse has moved, and shortly after anything else has.
/// </summary>
static class Pointing
{
    /// <summary>Maximum delay, in seconds, until a change under a motionless mouse is noticed.</summary>
    const float RecheckDelay = .1f;

    /// <summary>An object that covers at least this share of its window counts as a backdrop and isn't highlighted.</summary>
    const float BackdropShare = .6f;

    /// <summary>The highlighted sprites of an object in the world.</summary>
    static readonly List<SpriteRenderer> highlightedSprites = [];

    static SceneObject? hovered;
    static float lastCheck;
    static int lastCameras;

    /// <summary>What a drag that began in the world does.</summary>
    static Hand held;

    /// <summary>Whether anything may have moved since the last update.</summary>
    public static bool IsStale { get; set; }

    /// <param name="press">The press of the mouse or the first finger; null if neither is down.</param>
    public static void Step(Press? press, bool isPressed)
    {
        if (isPressed)
        {
            IsStale = true;
            Follow(press);
            return;
        }

        held = Hand.None;
        if (Changes.Apply(ref lastCameras, Camera.Places)) IsStale = true;
        if (Input.HasPointerMoved || (IsStale && Clock.RealTime - lastCheck >= RecheckDelay)) Frame.Guard(Look);
    }

    public static void Reset()
    {
        SetHovered(null);
        MousePointer.Show(Hand.None);
        held = Hand.None;
        IsStale = false;
        lastCheck = 0;
        lastCameras = 0;
    }

    static void Look()
    {
        IsStale = false;
        lastCheck = Clock.RealTime;
        if (!Input.HasMouse)
        {
            SetHovered(null);
            return;
        }

        var reach = ReachAt(Input.Pointer);
        SetHovered(reach.Thing);

        // Highlighting the object has set this again.
        IsStale = false;
        MousePointer.Show(reach.Hand == Hand.Drag ? Hand.None : reach.Hand);
    }

    /// <summary>What the mouse can do there, in the interface or else in the world below it.</summary>
    static Reach ReachAt(Vector2 point)
    {
        var hit = UIInput.TopHit(point);
        if (FindClickable(hit) is not { } target) return UIInput.ReachBeneath(point, hit);

        bool isTextField = target.Find<InputField>() is not null;
        return new(isTextField ? Hand.Type : Hand.Click, target);
    }

    /// <summary>During a press, nothing is highlighted, and the pointer becomes a closed hand if it holds or drags something.</summary>
    static void Follow(Press? press)
    {
        if (press is null) return;

        if (Input.PointerDown) held = UIInput.ReachBeneath(press.Start, UIInput.TopHit(press.Start)).Hand;
        SetHovered(null);
        bool carries = held == Hand.Open || (held != Hand.None && UIInput.IsDrag(press.Start, Input.Pointer));
        if (carries || press.IsDragging) MousePointer.Show(Hand.Closed);
    }

    static void SetHovered(SceneObject? next)
    {
        if (ReferenceEquals(next, hovered)) return;

        foreach (var picture in highlightedSprites) picture.Alive?.IsLit = false;
        highlightedSprites.Clear();
        NotifyHover(hovered.Alive, false);

        hovered = next;
        NotifyHover(next, true);
        if (next is null or { IsRect: true }) return;

        next.AllBelow(highlightedSprites);
        foreach (var picture in highlightedSprites) picture.IsLit = true;
    }

    static void NotifyHover(SceneObject? target, bool isPointedAt)
    {
        if (target?.Transform is RectTransform place) place.IsLit = isPointedAt;
        Receivers.Notify(target, isPointedAt, static (IHoverHandler handler, bool isPointedAt) => handler.OnHover(isPointedAt));
    }

    /// <summary>
    /// Returns the object that a click on this one would reach, or null if that is a backdrop or the click would have no effect.
    /// </summary>
    public static SceneObject? FindClickable(SceneObject? hit)
    {
        var target = Receivers.Nearest<IClickHandler>(hit);
        for (var node = hit; node is not null && node != target; node = node.Parent)
        {
            if (!Receivers.Any<IPressHandler>(node, IsPressOnly)) continue;

            target = node;
            break;
        }

        if (target is null || IsBackdrop(target) || Receivers.Any<Control>(target, static control => !control.Interactable))
            return null;

        bool answers = Receivers.Any<IClickHandler>(target, static handler => handler is { AcceptsClick: true, RespondsToClick: true })
            || Receivers.Any<IPressHandler>(target, IsPressOnly);
        return answers ? target : null;
    }

    /// <summary>
    /// Whether a control works by being pressed rather than clicked, like a slider. Others only show that they are pressed.
    /// </summary>
    static bool IsPressOnly(IPressHandler handler)
    {
        if (!handler.AcceptsPress || handler is IClickHandler) return false;

        return handler is DragControl { Touchable: true } or not Control;
    }

    static bool IsBackdrop(SceneObject target)
    {
        if (target.Transform is not RectTransform place) return false;

        var canvas = target.FindAbove<Canvas>()?.Root;
        if (canvas is null || canvas.Mode == CanvasMode.World) return false;

        var all = canvas.RectTransform.Rect;
        var covered = place.RectIn(canvas.RectTransform).Intersect(all);
        return covered.Width * covered.Height >= all.Width * all.Height * BackdropShare;
    }
}
