namespace Skeln.Act;

// The animators of the model.
public sealed partial class Actor
{
    const float ShortFade = .05f;

    SpeedControlType speedControlType;

    /// <summary>The speed factors, by <see cref="SpeedControlType"/>.</summary>
    readonly float[] speeds = [1, 1];

    /// <summary>The animator to query.</summary>
    Animator? Main => animators.FirstOrDefault();

    public void PlayAnimation(string state) => SetAnimation(state, SpeedControlType.SCT_CONSTANT, 0, ShortFade);

    /// <param name="from">Where to start within the state, from 0 to 1.</param>
    /// <param name="fade">Duration of the transition from the current state, as a fraction of the new one.</param>
    public void SetAnimation(string state, SpeedControlType speedType, float from, float fade)
    {
        speedControlType = speedType;
        foreach (var animator in animators)
        {
            if (animator == null) continue;

            animator.CrossFade(state, fade, from: from);
            animator.Speed = SpeedOf(speedType);
        }
    }

    public bool IsPlayingAnimation(string state) =>
        Main.Alive is { } animator && (animator.Current().Name == state || animator.Next().Name == state);

    public bool HasState(string state) => Main.Alive?.Has(state) == true;

    /// <summary>Progress of the current state, greater than 1 after the first loop. During a transition, that of the next state.</summary>
    public float GetCurrentNormalizedTime()
    {
        if (Main.Alive is not { } animator) return 0;

        var next = animator.Next();
        return next.Name != "" ? next.Time : animator.Current().Time;
    }

    /// <summary>
    /// Makes the model look at a point in the world, if its animator has more than one layer. Sets the direction relative to the model's
    /// own, in degrees: "LookAtYaw" from 0 to 360, and "LookAtPitch", which is negative if the point is higher.
    /// </summary>
    public void SetLookAtPosition(Vector3 point)
    {
        if (Model.Alive is not { } model || Main.Alive is not { LayerCount: > 1 } animator) return;

        var turn = Quaternion.Facing(point - model.Transform.Position).Euler - model.Transform.Rotation.Euler;
        animator.SetFloat("LookAtYaw", Wrap(turn.Y));

        // Converts the pitch to a value between -90, which is straight up, and 90.
        float pitch = Wrap(turn.X);
        animator.SetFloat("LookAtPitch", pitch switch { > 270 => pitch - 360, > 90 => 180 - pitch, _ => pitch });

        static float Wrap(float degrees) => (degrees % 360 + 360) % 360;
    }

    public void PauseAnimation() => SetSpeed(0);

    public void ResumeAnimation() => SetSpeed(SpeedOf(speedControlType));

    public void SetSpeedFactor(SpeedControlType type, float factor)
    {
        speeds[(int)type] = factor;
        SetSpeed(SpeedOf(speedControlType));
    }

    float SpeedOf(SpeedControlType type) =>
        type == SpeedControlType.SCT_CONSTANT
            ? speeds[(int)SpeedControlType.SCT_CONSTANT] * speeds[(int)SpeedControlType.SCT_SHOW_TIME]
            : speeds[(int)type];

    void SetSpeed(float speed)
    {
        foreach (var animator in animators) animator.Alive?.Speed = speed;
    }
}
