namespace Platform;

/// <summary>Makes the units of a root canvas those of a design size. Without it a unit is a pixel.</summary>
public sealed class CanvasScaler : Component
{
    /// <summary>The size that the canvas was designed in. When it is zero, <see cref="ScaleFactor"/> counts instead.</summary>
    public Vector2 ReferenceSize { get; set => Change(ref field, value); } = new(Screen.DesignWidth, Screen.DesignHeight);

    /// <summary>Which side of the reference size decides: 0 for the width, 1 for the height.</summary>
    public float Match { get; set => Change(ref field, value); } = 1;

    /// <summary>Fills a wide screen. Others stand in its middle, as wide as their reference size.</summary>
    public bool Wide { get; set => Change(ref field, value); }

    /// <summary>The width of a page that a wide screen shows broad, in its own units; 0 for one that is a column everywhere.</summary>
    public float Broad { get; set => Rearrange(ref field, value); }

    /// <summary>
    /// For a page that takes whatever room there is: the width from which on it counts as broad. 0 for one that is either as wide as
    /// <see cref="Broad"/> says or a column.
    /// </summary>
    public float Least { get; set => Rearrange(ref field, value); }

    /// <summary>Whether what the page opens lies over its right, however much room there is.</summary>
    public bool Covered { get; set => Rearrange(ref field, value); }

    /// <summary>How much of a wide screen's width others leave to it, in its own units.</summary>
    public float Room { get; set => Rearrange(ref field, value); } = float.PositiveInfinity;

    /// <summary>How much of the screen's height others take below it, in its own units.</summary>
    public float Below { get; set => Rearrange(ref field, value); }

    /// <summary>Whether the canvas has more room now than one column.</summary>
    public bool IsBroad => Least > 0 ? Screen.IsWide && ColumnWidth >= Least : ColumnWidth > ReferenceSize.X;

    /// <summary>How far to the right of the middle the column stands, in its own units.</summary>
    public float Shift { get; set => Change(ref field, value); }

    /// <summary>Pixels for one unit when there is no reference size.</summary>
    public float ScaleFactor { get; set => Change(ref field, value); } = 1;

    /// <summary>How wide it is now, in its own units.</summary>
    public float ColumnWidth => WidthIn(Room);

    /// <summary>How wide it would be with that much room, in its own units.</summary>
    public float WidthIn(float room)
    {
        if (Broad == 0 || !Screen.IsWide) return ReferenceSize.X;

        float most = Math.Min(Broad, Screen.Units.X);
        bool takesAnyRoom = Least != 0;
        return takesAnyRoom || room >= most ? Math.Min(most, room) : ReferenceSize.X;
    }

    protected override void OnEnable() => Refit();

    internal float ScaleFor(Vector2 screen) => ReferenceSize is { X: > 0, Y: > 0 }
        ? MathF.Pow(screen.X / ReferenceSize.X, 1 - Match) * MathF.Pow(screen.Y / ReferenceSize.Y, Match)
        : Math.Max(.01f, ScaleFactor);

    /// <summary>Does nothing while a clone is being made: its parts take over their old sizes after this, and would keep them.</summary>
    void Refit()
    {
        if (IsRunning) SceneObject.Find<Canvas>()?.FitToScreen();
    }

    /// <summary>Sets a property of the page, and tells all nodes below when it changes, since some stand elsewhere then.</summary>
    void Rearrange<T>(ref T property, T value)
    {
        var before = (IsBroad, Below);
        Change(ref property, value);
        if (before != (IsBroad, Below) && IsRunning) World.Tell(Callback.Reshape, SceneObject);
    }

    void Change<T>(ref T property, T value)
    {
        if (Changes.Apply(ref property, value)) Refit();
    }
}
