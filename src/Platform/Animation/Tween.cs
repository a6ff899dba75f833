using System.Numerics;

namespace Platform;

/// <summary>Starts by itself; ends quietly with its target.</summary>
public sealed class Tween : Wait
{
    internal override bool IsOver(in WaitStart start) => true;
    public static Tween Move(Transform target, Vector3 to, float seconds) => null!;
    public static Tween MoveLocal(Transform target, Vector3 to, float seconds) => null!;
    public static Tween MoveAnchored(RectTransform target, Vector2 to, float seconds) => null!;
    public static Tween Path(Transform target, ReadOnlySpan<Vector3> points, float seconds) => null!;
    public static Tween Scale(Transform target, Vector3 to, float seconds) => null!;
    public static Tween Turn(Transform target, Vector3 toEuler, float seconds) => null!;
    public static Tween Shake(Transform target, float seconds = .3f, float strength = .5f, int times = 50) => null!;
    /// <summary>Graphic, CanvasGroup or SpriteRenderer.</summary>
    public static Tween Fade(Component target, float alpha, float seconds) => null!;
    /// <summary>All else: step gets 0..1, eased.</summary>
    public static Tween Run(EngineObject target, float seconds, Action<float> step) => null!;
    public static Tween Chain(params ReadOnlySpan<Tween> steps) => null!;
    public static Tween Pause(float seconds) => null!;
    /// <summary>OnEnd doesn't run.</summary>
    public static void KillAll(EngineObject target) { }
    public void Kill() { }
    public Tween Ease(Ease ease) => null!;
    public Tween Ease(Curve curve) => null!;
    public Tween Delay(float seconds) => null!;
    public Tween Unscaled() => null!;
    public Tween OnEnd(Action action) => null!;
    /// <summary>Back: there and back again.</summary>
    public Tween Repeat(int times = -1, bool back = false) => null!;
}

public enum Ease { OutQuad, Linear, InQuad, InOutQuad, InSine, OutSine, InOutSine, InCubic, OutCubic, InOutCubic, InCirc, OutCirc, InBack, OutBack, OutElastic, OutBounce }
