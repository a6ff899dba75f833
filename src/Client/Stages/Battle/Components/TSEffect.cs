namespace Dizi.Game.Comp;

/// <summary>A plain effect that is aimed at a target and plays where it was started.</summary>
public sealed class TSEffect : Component
{
    static readonly Vector3 offscreenPosition = new(0, -1000, 0);

    public EffectInfo effectInfo = new();

    Action? moveEnd;
    Routine? hiding;

    public bool isActive { get; private set; }

    /// <summary>
    /// Points the effect at the target and plays it. If the speed is 0, the effect is hidden after <paramref name="totalTime"/> seconds.
    /// </summary>
    public void Init(Transform target, float speed, float totalTime, Action? onMoveEnd)
    {
        moveEnd = onMoveEnd;
        isActive = true;
        hiding?.Stop();
        hiding = speed > 0 ? null : StartRoutine(HideAfter(totalTime));
        Transform.LookAt(target.Position);
        effectInfo.Enable(true);
    }

    public void HideEffect()
    {
        effectInfo.Enable(false);
        isActive = false;
        Transform.Position = offscreenPosition;
    }

    public void MoveEnd() => moveEnd?.Invoke();

    IEnumerator HideAfter(float seconds)
    {
        yield return Wait.Seconds(seconds);
        HideEffect();
    }
}

/// <summary>The parts that a <see cref="TSEffect"/> turns on and off.</summary>
public sealed class EffectInfo
{
    public List<ParticleSystem> ps = [];
    public List<TrailRenderer> trail = [];
    public List<Animation> anim = [];

    public void Enable(bool enable)
    {
        foreach (var particles in ps)
        {
            if (enable)
                particles.Play();
            else
                particles.Stop();
        }

        foreach (var ribbon in trail)
        {
            ribbon.Clear();
            ribbon.Enabled = enable;
        }

        foreach (var animation in anim) animation.Enabled = enable;
    }
}
