namespace Skeln.Map;

/// <summary>Jolts the cameras within their rig, from one point of a circle to another.</summary>
public sealed class CameraShake(CameraActionType updateOrder) : CameraAction(updateOrder)
{
    public enum ShakeState { Shaking, Ending, End }

    ShakeState mState;
    float mTime, mDuration, mRange, mSpeed;
    Curve? mRangeCurve, mSpeedCurve;
    Vector3 mCurrentOffset, mTargetOffset;

    /// <summary>Radius and speed in units and units a second.</summary>
    public void StartShaking(float duration, float range, float speed) => StartShakingImpl(duration, range, speed, null, null);

    /// <summary>The curves go from 0 to 1 over the duration.</summary>
    public void StartShaking(float duration, Curve rangeCurve, Curve speedCurve) => StartShakingImpl(duration, 0, 0, rangeCurve, speedCurve);

    public override void Update(Vector3 currentCameraPos)
    {
        if (!enabled) return;
        if (mState == ShakeState.End)
        {
            enabled = false;
            return;
        }

        mTime += Clock.Delta;
        if (mTime >= mDuration) (mTargetOffset, mState) = (default, ShakeState.Ending);

        mCurrentOffset = mDuration == 0 ? default : Utils.MoveTowards(mCurrentOffset, mTargetOffset, GetSpeed() * Clock.Delta);
        if (mCurrentOffset != mTargetOffset) return;

        if (mState == ShakeState.Ending) mState = ShakeState.End;
        else mTargetOffset = GetOffset();
    }

    public override Vector3 GetTargetPosition() => mCurrentOffset;

    /// <summary>A new point to go to.</summary>
    public Vector3 GetOffset()
    {
        var (x, z) = MathF.SinCos(float.DegreesToRadians(Dice.Between(0, 360)));
        return new Vector3(x, 0, z) * GetRange();
    }

    public float GetRange() => At(mRangeCurve, mRange);
    public float GetSpeed() => At(mSpeedCurve, mSpeed);

    float At(Curve? curve, float fixedValue) => mDuration == 0 ? 0 : curve?.At(mTime / mDuration) ?? fixedValue;

    void StartShakingImpl(float duration, float range, float speed, Curve? rangeCurve, Curve? speedCurve)
    {
        (mTime, mDuration) = (0, duration);
        (mRange, mRangeCurve) = (range, rangeCurve);
        (mSpeed, mSpeedCurve) = (speed, speedCurve);
        mCurrentOffset = default;
        mTargetOffset = GetOffset();
        mState = ShakeState.Shaking;
        enabled = true;
    }
}

/// <summary>For those who build the map: the letters A, D, W, S and X step over it.</summary>
public sealed class CameraKeyboardMovement(CameraActionType updateOrder) : CameraAction(updateOrder)
{
    const float Step = 100;

    Vector3 mCurrentCameraPos;

    public override void Update(Vector3 currentCameraPos)
    {
        Vector2 direction = default;
        foreach (char letter in Input.Typed)
            switch (char.ToUpperInvariant(letter))
            {
                case 'A': direction.X = -1; break;
                case 'D': direction.X = 1; break;
                case 'W': direction.Y = 1; break;
                case 'S': direction.Y = -1; break;
                case 'X': direction = new(-1, -1); break;
            }

        enabled = direction != default;
        mCurrentCameraPos = currentCameraPos + direction.Unit.OnGround * Step;
    }

    public override Vector3 GetTargetPosition() => mCurrentCameraPos;
}
