namespace Platform;

/// <summary>Scales a root canvas so that its units are those of a design size. Without this component, a unit is a pixel.</summary>
public sealed class CanvasScaler : Component
{
    /// <summary>The size for which the canvas was designed. If it is zero, <see cref="ScaleFactor"/> is used instead.</summary>
    public Vector2 ReferenceSize { get; set => Change(ref field, value); } = new(Screen.DesignWidth, Screen.DesignHeight);

    /// <summary>Which side of the reference size determines the scale: 0 for the width, 1 for the height.</summary>
    public float Match { get; set => Change(ref field, value); } = 1;

    /// <summary>Whether it fills a wide screen. Otherwise, it is only as wide as <see cref="ColumnWidth"/>.</summary>
    public bool Wide { get; set => Change(ref field, value); }

    /// <summary>Maximum width of the page on a wide screen, in its own units. 0 if it is always a column.</summary>
    public float Broad { get; set => Rearrange(ref field, value); }

    /// <summary>
    /// For a page that uses all available space: the minimum width to count as broad. 0 for a page that has either the width given by
    /// <see cref="Broad"/> or that of a column.
    /// </summary>
    public float Least { get; set => Rearrange(ref field, value); }

    /// <summary>Whether pages opened from this one cover its right side, even if there is space next to it.</summary>
    public bool Covered { get; set => Rearrange(ref field, value); }

    /// <summary>Width available to the page on a wide screen, in its own units.</summary>
    public float Room { get; set => Rearrange(ref field, value); } = float.PositiveInfinity;

    /// <summary>Distance between the lower ends of page and screen, in its own units.</summary>
    public float Below { get; set => Rearrange(ref field, value); }

    /// <summary>Whether the page is currently wider than one column or, if <see cref="Least"/> is set, at least that wide.</summary>
    public bool IsBroad => Least > 0 ? Screen.IsWide && ColumnWidth >= Least : ColumnWidth > ReferenceSize.X;

    /// <summary>Offset of the column to the right of the screen's centre, in its own units.</summary>
    public float Shift { get; set => Change(ref field, value); }

    /// <summary>Pixels per unit if there is no reference size.</summary>
    public float ScaleFactor { get; set => Change(ref field, value); } = 1;

    /// <summary>Its current width in its own units, unless it is <see cref="Wide"/>.</summary>
    public float ColumnWidth => WidthIn(Room);

    /// <summary>The width that the page would have in the given space, in its own units.</summary>
    public float WidthIn(float room)
    {
        if (Broad == 0 || !Screen.IsWide) return ReferenceSize.X;

        float maxWidth = Math.Min(Broad, Screen.Units.X);
        bool takesAnyRoom = Least != 0;
        return takesAnyRoom || room >= maxWidth ? Math.Min(maxWidth, room) : ReferenceSize.X;
    }

    protected override void OnEnable() => Refit();

    internal float ScaleFor(Vector2 screen) => ReferenceSize is { X: > 0, Y: > 0 }
        ? MathF.Pow(screen.X / ReferenceSize.X, 1 - Match) * MathF.Pow(screen.Y / ReferenceSize.Y, Match)
        : Math.Max(.01f, ScaleFactor);

    /// <summary>
    /// Does nothing while an object is being cloned: its children get their sizes later and would then keep the original ones.
    /// </summary>
    void Refit()
    {
        if (IsRunning) SceneObject.Find<Canvas>()?.FitToScreen();
    }

    /// <summary>Sets a property of the page. If that changes the arrangement, all nodes below are notified.</summary>
    void Rearrange<T>(ref T property, T value)
    {
        var before = (IsBroad, Below);
        Change(ref property, value);
        if (before != (IsBroad, Below) && IsRunning) World.Notify(Callback.Reshape, SceneObject);
    }

    void Change<T>(ref T property, T value)
    {
        if (Changes.Apply(ref property, value)) Refit();
    }
}
