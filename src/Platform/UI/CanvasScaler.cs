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

    /// <summary>How far to the right of the middle the column stands, in its own units.</summary>
    public float Shift { get; set => Change(ref field, value); }

    /// <summary>Pixels for one unit when there is no reference size.</summary>
    public float ScaleFactor { get; set => Change(ref field, value); } = 1;

    protected override void OnEnable() => Refit();

    internal float ScaleFor(Vector2 screen) => ReferenceSize is { X: > 0, Y: > 0 }
        ? MathF.Pow(screen.X / ReferenceSize.X, 1 - Match) * MathF.Pow(screen.Y / ReferenceSize.Y, Match)
        : Math.Max(.01f, ScaleFactor);

    void Refit() => SceneObject?.Find<Canvas>()?.FitToScreen();

    void Change<T>(ref T property, T value)
    {
        if (Changes.Apply(ref property, value)) Refit();
    }
}
