namespace Platform;

/// <summary>
/// A value over time, smooth between its keys and constant outside them. Without keys, it rises from 0 to 1 with flat ends.
/// </summary>
public sealed class Curve
{
    readonly CurveKey[] keys;

    public Curve(params ReadOnlySpan<CurveKey> keys) =>
        this.keys = keys.IsEmpty ? [new(0, 0), new(1, 1)] : [.. keys.ToArray().OrderBy(key => key.Time)];

    public ReadOnlySpan<CurveKey> Keys => keys;

    /// <summary>Time of the last key.</summary>
    public float End => keys[^1].Time;

    public float At(float time)
    {
        if (time >= End) return keys[^1].Value;

        // Not "<=", so that NaN also returns here.
        if (!(time > keys[0].Time)) return keys[0].Value;

        int next = 1;
        while (keys[next].Time <= time) next++;
        var (from, to) = (keys[next - 1], keys[next]);
        if (float.IsInfinity(from.Out) || float.IsInfinity(to.In)) return from.Value;

        float span = to.Time - from.Time;
        float t = (time - from.Time) / span;
        float rest = 1 - t;
        return from.Value + (to.Value - from.Value) * t * t * (3 - 2 * t) + span * t * rest * (from.Out * rest - to.In * t);
    }
}

/// <summary>In and Out are the slopes before and after the key. An infinite slope makes a step.</summary>
public readonly record struct CurveKey(float Time, float Value, float In = 0, float Out = 0);
