namespace Skeln.UI;

public sealed partial class ScrollViewPro
{
    public enum Method
    {
        LINEAR, EASE_IN, EASE_OUT, EASE_IN_OUT, EASE_OUT_IN,
        EASE_IN_BACK, EASE_OUT_BACK, EASE_IN_OUT_BACK, EASE_OUT_IN_BACK,
        EASE_IN_ELASTIC, EASE_OUT_ELASTIC, EASE_IN_OUT_ELASTIC,
        EASE_IN_BOUNCE, EASE_OUT_BOUNCE, EASE_IN_OUT_BOUNCE, EASE_OUT_IN_BOUNCE,
        EASE_IN_TO_OUT_ELASTIC,
    }

    /// <summary>The eased progress for a share of the time.</summary>
    public static float Eased(Method method, float r) => method switch
    {
        Method.EASE_IN => r * r * r,
        Method.EASE_OUT => Mirrored(Method.EASE_IN, r),
        Method.EASE_IN_OUT => Joined(Method.EASE_IN, Method.EASE_OUT, r),
        Method.EASE_OUT_IN => Joined(Method.EASE_OUT, Method.EASE_IN, r),
        Method.EASE_IN_BACK => r * r * (2.70158f * r - 1.70158f),
        Method.EASE_OUT_BACK => Mirrored(Method.EASE_IN_BACK, r),
        Method.EASE_IN_OUT_BACK => Joined(Method.EASE_IN_BACK, Method.EASE_OUT_BACK, r),
        Method.EASE_OUT_IN_BACK => Joined(Method.EASE_OUT_BACK, Method.EASE_IN_BACK, r),
        Method.EASE_IN_ELASTIC => Mirrored(Method.EASE_OUT_ELASTIC, r),
        Method.EASE_OUT_ELASTIC => r is 0 or 1 ? r : MathF.Pow(2, -10 * r) * MathF.Sin((r - .075f) * MathF.Tau / .3f) + 1,
        Method.EASE_IN_OUT_ELASTIC => Joined(Method.EASE_IN_ELASTIC, Method.EASE_OUT_ELASTIC, r),
        Method.EASE_IN_BOUNCE => Mirrored(Method.EASE_OUT_BOUNCE, r),
        Method.EASE_OUT_BOUNCE => r switch
        {
            < 4 / 11f => Bounce(r, 0),
            < 8 / 11f => Bounce(r - 6 / 11f, .75f),
            < 10 / 11f => Bounce(r - 9 / 11f, .9375f),
            _ => Bounce(r - 21 / 22f, .984375f),
        },
        Method.EASE_IN_OUT_BOUNCE => Joined(Method.EASE_IN_BOUNCE, Method.EASE_OUT_BOUNCE, r),
        Method.EASE_OUT_IN_BOUNCE => Joined(Method.EASE_OUT_BOUNCE, Method.EASE_IN_BOUNCE, r),
        Method.EASE_IN_TO_OUT_ELASTIC => Joined(Method.EASE_IN, Method.EASE_OUT_ELASTIC, r),
        _ => r,
    };

    static float Mirrored(Method method, float r) => 1 - Eased(method, 1 - r);

    static float Joined(Method first, Method second, float r) => r < .5f ? Eased(first, 2 * r) / 2 : Eased(second, 2 * r - 1) / 2 + .5f;

    static float Bounce(float fromTop, float height) => 7.5625f * fromTop * fromTop + height;
}
