/*
 * Turns the elapsed fraction of a motion into eased progress, which tracks use to interpolate
 * between keys. The In curves and a few special ones have their own formulas; the Out and InOut
 * curves call back into the same method with mirrored or doubled time.
 */
namespace Platform;

public enum Ease
{
    OutQuad, Linear, InQuad, InOutQuad, InSine, OutSine, InOutSine, InCubic, OutCubic, InOutCubic, InCirc, OutCirc,
    InBack, OutBack, OutElastic, OutBounce,
}

public static class Easing
{
    /// <summary>
    /// Makes the Back curves swing about 10% outside the range from 0 to 1.
    /// </summary>
    const float Overshoot = 1.70158f;

    /// <summary>Returns the eased progress for the fraction <paramref name="t"/> of the time.</summary>
    public static float At(this Ease ease, float t)
    {
        if (t <= 0) return 0;
        if (t >= 1) return 1;

        return ease switch
        {
            Ease.InQuad => t * t,
            Ease.InCubic => t * t * t,
            Ease.InSine => 1 - MathF.Cos(t * MathF.PI / 2),
            Ease.InCirc => 1 - MathF.Sqrt(1 - t * t),
            Ease.InBack => t * t * ((Overshoot + 1) * t - Overshoot),
            Ease.OutQuad => Out(Ease.InQuad, t),
            Ease.OutCubic => Out(Ease.InCubic, t),
            Ease.OutSine => Out(Ease.InSine, t),
            Ease.OutCirc => Out(Ease.InCirc, t),
            Ease.OutBack => Out(Ease.InBack, t),
            Ease.InOutQuad => InOut(Ease.InQuad, t),
            Ease.InOutCubic => InOut(Ease.InCubic, t),
            Ease.InOutSine => InOut(Ease.InSine, t),
            Ease.OutElastic => 1 + MathF.Pow(2, -10 * t) * MathF.Sin((10 * t - .75f) * MathF.Tau / 3),
            Ease.OutBounce => Bounce(t * 2.75f),
            _ => t,
        };
    }

    static float Out(Ease ease, float t) => 1 - ease.At(1 - t);

    /// <summary>
    /// InOutQuad gives .125 at .25 and .875 at .75.
    /// </summary>
    static float InOut(Ease ease, float t) => t < .5f ? ease.At(2 * t) / 2 : 1 - ease.At(2 - 2 * t) / 2;

    /// <summary>
    /// x runs from 0 to 2.75. The parabolas meet at height 1 where x is 1, 2 and 2.5.
    /// </summary>
    static float Bounce(float x) => x switch
    {
        < 1 => x * x,
        < 2 => (x - 1.5f) * (x - 1.5f) + .75f,
        < 2.5f => (x - 2.25f) * (x - 2.25f) + .9375f,
        _ => (x - 2.625f) * (x - 2.625f) + .984375f,
    };
}
