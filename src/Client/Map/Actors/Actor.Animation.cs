namespace Skeln.Act;

// The animators of the model.
public sealed partial class Actor
{
    const float ShortFade = .05f;

    SpeedControlType speedControlType;

    /// <summary>The speed factors, by <see cref="SpeedControlType"/>.</summary>
    readonly float[] speeds = [1, 1];

    /// <summary>All animators play the same, so questions go to the first one.</summary>
    Animator? Main => animators.FirstOrDefault();

    public void PlayAnimation(string state) => SetAnimation(state, SpeedControlType.SCT_CONSTANT, 0, ShortFade);

    /// <param name="from">Where in the state it begins, from 0 to 1.</param>
    /// <param name="fade">How long it takes over from the present one, as a share of the new state.</param>
    public void SetAnimation(string state, SpeedControlType speedType, float from, float fade)
    {
        speedControlType = speedType;
        foreach (var animator in animators)
        {
            if (animator == null) continue;

            animator.Fade(state, fade, from: from);
            animator.Speed = SpeedOf(speedType);
        }
    }

    public bool IsPlayingAnimation(string state) =>
        Main.Alive is { } animator && (animator.Current().Name == state || animator.Next().Name == state);

    public bool HasState(string state) => Main.Alive?.Has(state) == true;

    /// <summary>Beyond 1 after the first round. A state that is being faded into counts already.</summary>
    public float GetCurrentNormalizedTime()
    {
        if (Main.Alive is not { } animator) return 0;

        var next = animator.Next();
        return next.Name != "" ? next.Time : animator.Current().Time;
    }

    /// <summary>
    /// Lets the model look at a point of the world, if its animator has a layer for that. It gets the way there from where the model faces,
    /// in degrees: "LookAtYaw" from 0 to 360, and "LookAtPitch", which is below 0 for what is higher.
    /// </summary>
    public void SetLookAtPosition(Vector3 point)
    {
        if (Model.Alive is not { } model || Main.Alive is not { LayerCount: > 1 } animator) return;

        var turn = Quaternion.Facing(point - model.Transform.Position).Euler - model.Transform.Rotation.Euler;
        animator.SetFloat("LookAtYaw", Wrap(turn.Y));

        // The animator wants it from -90, which is straight up, to 90.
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
