namespace Platform;

/// <summary>Without keys: 0 to 1 with flat ends.</summary>
public sealed class Curve
{
    public Curve(params ReadOnlySpan<CurveKey> keys) { }
    public ReadOnlySpan<CurveKey> Keys => default;
    public float At(float time) => default;
    /// <summary>Time of the last key.</summary>
    public float End => default;
}

public readonly record struct CurveKey(float Time, float Value, float In = 0, float Out = 0);
