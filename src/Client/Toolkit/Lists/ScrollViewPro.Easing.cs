/*
 * Turns the elapsed fraction of a move into eased progress. GetEased reads simple curves straight
 * from Ease, and makes the elastic and bounce ease-ins by mirroring their ease-outs in both time
 * and value. Methods joined from two curves go through Combine, which calls GetEased again for one
 * half.
 */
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

    /// <summary>Returns the eased progress for a fraction of the time.</summary>
    public static float GetEased(Method method, float r) => method switch
    {
        Method.EASE_IN => Ease.InCubic.At(r),
        Method.EASE_OUT => Ease.OutCubic.At(r),
        Method.EASE_IN_OUT => Ease.InOutCubic.At(r),
        Method.EASE_OUT_IN => Combine(Method.EASE_OUT, Method.EASE_IN, r),
        Method.EASE_IN_BACK => Ease.InBack.At(r),
        Method.EASE_OUT_BACK => Ease.OutBack.At(r),
        Method.EASE_IN_OUT_BACK => Combine(Method.EASE_IN_BACK, Method.EASE_OUT_BACK, r),
        Method.EASE_OUT_IN_BACK => Combine(Method.EASE_OUT_BACK, Method.EASE_IN_BACK, r),
        Method.EASE_IN_ELASTIC => 1 - Ease.OutElastic.At(1 - r),
        Method.EASE_OUT_ELASTIC => Ease.OutElastic.At(r),
        Method.EASE_IN_OUT_ELASTIC => Combine(Method.EASE_IN_ELASTIC, Method.EASE_OUT_ELASTIC, r),
        Method.EASE_IN_BOUNCE => 1 - Ease.OutBounce.At(1 - r),
        Method.EASE_OUT_BOUNCE => Ease.OutBounce.At(r),
        Method.EASE_IN_OUT_BOUNCE => Combine(Method.EASE_IN_BOUNCE, Method.EASE_OUT_BOUNCE, r),
        Method.EASE_OUT_IN_BOUNCE => Combine(Method.EASE_OUT_BOUNCE, Method.EASE_IN_BOUNCE, r),
        Method.EASE_IN_TO_OUT_ELASTIC => Combine(Method.EASE_IN, Method.EASE_OUT_ELASTIC, r),
        _ => r,
    };

    /// <summary>
    /// Each curve gets half the time and half the progress. At r = .75 the second is read at .5; if
    /// that yields .8, the result is .9. Pass only methods that don't use Combine themselves, or
    /// the recursion may not end.
    /// </summary>
    static float Combine(Method first, Method second, float r) =>
        r < .5f ? GetEased(first, 2 * r) / 2 : GetEased(second, 2 * r - 1) / 2 + .5f;
}
