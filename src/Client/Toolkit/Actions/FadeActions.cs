/*
 * Fades or recolours an object through a Tintable that is chosen once, when the action starts.
 * Begin chooses it and stores the starting alpha or colour; the base class then calls Apply with
 * the eased progress, which interpolates from that stored start, so Apply relies on Begin having
 * run. The fades differ in their start value and in what Choose returns, while AlphaSet does its
 * work in Begin and ends there.
 */
namespace Skeln;

/// <summary>
/// Fades to an alpha value, starting from a given or the current one. If there is nothing to fade, the action only waits for its duration.
/// </summary>
public abstract class FadeAction(float? from, float to, float time) : UICostantAction(time)
{
    Tintable faded;
    float originAlpha;

    public override void Apply(float progress) => faded.SetAlpha(float.Lerp(originAlpha, to, progress));

    protected virtual Tintable Choose() => Tintable.Of(mObj, groups: true);

    protected override void Begin()
    {
        faded = Choose();
        originAlpha = from ?? faded.Color.A;
        // Shows the start value at once instead of at the first update, so a FadeIn hides its
        // target as soon as it starts.
        faded.SetAlpha(originAlpha);
    }
}

public class FadeIn(float time) : FadeAction(0, 1, time);

public class FadeOut(float time) : FadeAction(null, 0, time);

/// <summary>Always rises from 0.</summary>
public sealed class FadeTo(float time, float fadeValue) : FadeAction(0, fadeValue, time)
{
    protected override Tintable Choose() => Tintable.Of(mObj, groups: false);
}

public sealed class FadeInAll(float time) : FadeIn(time)
{
    protected override Tintable Choose() => Tintable.AllOf(mObj);
}

public class AlphaAllTo(float alpha, float time) : FadeAction(null, alpha, time)
{
    protected override Tintable Choose() => Tintable.AllOf(mObj);
}

public sealed class FadeOutAll(float time) : AlphaAllTo(0, time);

public sealed class AlphaSet(float alpha) : UIAction
{
    protected override void Begin()
    {
        Tintable.Of(mObj, groups: false).SetAlpha(alpha);
        Stop();
    }
}

public sealed class ColorTo(Color targetColor, float time) : UICostantAction(time)
{
    Tintable tinted;
    Color originColor;

    public override void Apply(float progress) => tinted.Color = Color.Lerp(originColor, targetColor, progress);

    protected override void Begin()
    {
        tinted = Tintable.Of(mObj, groups: false);
        originColor = tinted.Color;
    }
}
