namespace Platform;

/// <summary>Makes the units of a root canvas those of a design size. Without it a unit is a pixel.</summary>
public sealed class CanvasScaler : Component
{
    /// <summary>Zero: ScaleFactor holds instead.</summary>
    public Vector2 ReferenceSize { get; set => Change(ref field, value); } = new(Screen.DesignWidth, Screen.DesignHeight);

    /// <summary>0 = by width, 1 = by height.</summary>
    public float Match { get; set => Change(ref field, value); } = 1;

    /// <summary>Fills a wide screen. Others stand in its middle, as wide as their reference size.</summary>
    public bool Wide { get; set => Change(ref field, value); }

    /// <summary>The width of a page that a wide screen shows broad, in its own units; 0 for one that is a column everywhere.</summary>
    public float Broad { get; set => Rearrange(ref field, value); }

    /// <summary>
    /// It takes whatever room there is, and shows from this width on what a broad page does. 0 for one that is as broad as it says, or a
    /// column.
    /// </summary>
    public float Least { get; set => Rearrange(ref field, value); }

    /// <summary>What it opens lies over its right, however much room there is.</summary>
    public bool Covered { get; set => Rearrange(ref field, value); }

    /// <summary>How much of a wide screen's width others leave to it, in its own units.</summary>
    public float Room { get; set => Rearrange(ref field, value); } = float.PositiveInfinity;

    /// <summary>How much of the screen's height others take below it, in its own units.</summary>
    public float Below { get; set => Rearrange(ref field, value); }

    /// <summary>It has more room now than one column.</summary>
    public bool IsBroad => Least > 0 ? Screen.IsWide && ColumnWidth >= Least : ColumnWidth > ReferenceSize.X;

    /// <summary>How far to the right of the middle the column stands, in its own units.</summary>
    public float Shift { get; set => Change(ref field, value); }

    /// <summary>Pixels for one unit when there is no reference size.</summary>
    public float ScaleFactor { get; set => Change(ref field, value); } = 1;

    /// <summary>In its own units.</summary>
    public float ColumnWidth => WidthIn(Room);

    /// <summary>A screen may be narrower than it would like.</summary>
    public float WidthIn(float room)
    {
        float most = Math.Min(Broad, Screen.Units.X);
        return Broad == 0 || !Screen.IsWide || (Least == 0 && room < most) ? ReferenceSize.X : Math.Min(most, room);
    }

    protected override void OnEnable() => Refit();

    internal float ScaleFor(Vector2 screen) => ReferenceSize is { X: > 0, Y: > 0 }
        ? MathF.Pow(screen.X / ReferenceSize.X, 1 - Match) * MathF.Pow(screen.Y / ReferenceSize.Y, Match)
        : Math.Max(.01f, ScaleFactor);

    /// <summary>Not while a clone is being made: its parts take over their old sizes after this, and would keep them.</summary>
    void Refit()
    {
        if (IsRunning) SceneObject.Find<Canvas>()?.FitToScreen();
    }

    /// <summary>What stands otherwise on a broad or a lower page hears of it.</summary>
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
