namespace Skeln.Map;

/// <summary>Shakes the cameras within their rig, from one random point on a circle to the next.</summary>
public sealed class CameraShake(CameraActionType updateOrder) : CameraAction(updateOrder)
{
    public enum ShakeState { Shaking, Ending, End }

    ShakeState state;
    float time, duration;

    // Each is a fixed value, unless a curve replaces it.
    float range, speed;
    Curve? rangeCurve, speedCurve;

    Vector3 currentOffset, targetOffset;

    /// <param name="range">How far the cameras move, in units.</param>
    /// <param name="speed">In units per second.</param>
    public void StartShaking(float duration, float range, float speed) => StartShakingImpl(duration, range, speed, null, null);

    /// <summary>Both curves are read from 0 to 1 over the duration.</summary>
    public void StartShaking(float duration, Curve rangeCurve, Curve speedCurve) =>
        StartShakingImpl(duration, 0, 0, rangeCurve, speedCurve);

    public override void Update(Vector3 currentCameraPos)
    {
        if (!enabled) return;
        if (state == ShakeState.End)
        {
            enabled = false;
            return;
        }

        time += Clock.Delta;
        if (time >= duration)
        {
            targetOffset = default;
            state = ShakeState.Ending;
        }

        currentOffset = duration == 0 ? default : Utils.MoveTowards(currentOffset, targetOffset, GetSpeed() * Clock.Delta);
        if (currentOffset != targetOffset) return;

        if (state == ShakeState.Ending)
            state = ShakeState.End;
        else
            targetOffset = GetOffset();
    }

    public override Vector3 GetTargetPosition() => currentOffset;

    /// <summary>Picks the next point on the circle.</summary>
    public Vector3 GetOffset()
    {
        float angle = float.DegreesToRadians(Dice.Between(0, 360));
        var (x, z) = MathF.SinCos(angle);
        return new Vector3(x, 0, z) * GetRange();
    }

    public float GetRange() => At(rangeCurve, range);
    public float GetSpeed() => At(speedCurve, speed);

    float At(Curve? curve, float fixedValue) => duration == 0 ? 0 : curve?.At(time / duration) ?? fixedValue;

    void StartShakingImpl(float duration, float range, float speed, Curve? rangeCurve, Curve? speedCurve)
    {
        this.duration = duration;
        this.range = range;
        this.rangeCurve = rangeCurve;
        this.speed = speed;
        this.speedCurve = speedCurve;
        time = 0;
        currentOffset = default;
        targetOffset = GetOffset();
        state = ShakeState.Shaking;
        enabled = true;
    }
}
