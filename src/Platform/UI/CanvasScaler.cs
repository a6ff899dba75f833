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

    /// <summary>The width of a column where a wide screen has room for it, in its own units; 0 for as wide as anywhere.</summary>
    public float Broad { get; set => Rearrange(ref field, value); }

    /// <summary>What it opens lies over its right, however much room there is.</summary>
    public bool Covered { get; set => Rearrange(ref field, value); }

    /// <summary>How much of the screen's width others take beside it, in its own units.</summary>
    public float Taken { get; set => Rearrange(ref field, value); }

    /// <summary>How much of the screen's height others take below it, in its own units.</summary>
    public float Below { get; set => Rearrange(ref field, value); }

    /// <summary>It has more room now than one column.</summary>
    public bool IsBroad => ColumnWidth > ReferenceSize.X;

    /// <summary>How far to the right of the middle the column stands, in its own units.</summary>
    public float Shift { get; set => Change(ref field, value); }

    /// <summary>Pixels for one unit when there is no reference size.</summary>
    public float ScaleFactor { get; set => Change(ref field, value); } = 1;

    internal float ColumnWidth => WidthBeside(Taken);

    /// <summary>Alone it may be narrower than it would like. Beside others it is so broad, or a column.</summary>
    public float WidthBeside(float taken) => Broad > 0 && Screen.IsWide && (taken == 0 || Broad <= Screen.Units.X - taken)
        ? Math.Min(Broad, Screen.Units.X)
        : ReferenceSize.X;

    protected override void OnEnable() => Refit();

    internal float ScaleFor(Vector2 screen) => ReferenceSize is { X: > 0, Y: > 0 }
        ? MathF.Pow(screen.X / ReferenceSize.X, 1 - Match) * MathF.Pow(screen.Y / ReferenceSize.Y, Match)
        : Math.Max(.01f, ScaleFactor);

    void Refit() => SceneObject?.Find<Canvas>()?.FitToScreen();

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
