namespace Game.Effect;

// These classes switch the parts of an effect on and off. Destroyed parts are skipped, and so are animations and particles whose own object
// is inactive.

public sealed class TSEffectActiveControl(TSEffect1 effect)
{
    bool shown = true;

    public bool IsActive() => effect != null && effect.SceneObject.IsActiveInScene;

    /// <summary>Shows the effect from its start, or hides it.</summary>
    public void ShowObjActivity(bool activity)
    {
        if (activity == shown && activity == effect.SceneObject.Active) return;

        shown = activity;
        if (activity) effect.SceneObject.Active = true;

        effect.EffectAnimControl.AnimEnable(activity);
        effect.EffectAnimControl.AnimationEnable(activity);
        effect.EffectParticleControl.ParticleSystemEnable(activity);
        effect.EffectParticleControl.ParticleSystemTrailsEnable(activity);
        effect.EffectMeshRendererControl.MeshRendererEnable(activity);
        effect.EffectBeamControl.SetBeamActive(activity);
        EffectEnable(activity);
        effect.SceneObject.Active = activity;
    }

    /// <summary>Disabling the effect stops its motion.</summary>
    public void EffectEnable(bool enable) => effect.Enabled = enable;

    public void SetImmediateObjActive(bool active)
    {
        foreach (var part in effect.ImmediateDestoryObjects) part.Alive?.Active = active;
    }
}

public sealed class TSEffectAnimControl(TSEffect1 effect)
{
    /// <summary>An animator that is switched on restarts its current state.</summary>
    public void AnimEnable(bool enable)
    {
        foreach (var animator in effect.anim_arr)
        {
            if (animator == null || animator.Enabled == enable) continue;

            animator.Enabled = enable;
            if (enable && animator.SceneObject.Active && animator.Current().Name is { Length: > 0 } state)
                animator.Play(state);
        }
    }

    public void AnimationEnable(bool play)
    {
        foreach (var animation in effect.animation_arr)
        {
            if (animation == null || !animation.SceneObject.Active) continue;

            animation.Enabled = play;
            if (play)
                animation.Play();
            else
                animation.Stop();
        }
    }
}

public sealed class TSEffectParticleControl(TSEffect1 effect)
{
    /// <summary>Stopping also removes the particles that are still alive.</summary>
    public void ParticleSystemEnable(bool play)
    {
        foreach (var particles in effect.particle_arr)
        {
            if (!IsOn(particles)) continue;

            particles.Emitting = true;
            if (play)
                particles.Play();
            else
                particles.Stop(clear: true, children: false);
        }
    }

    public void ParticleSystemTrailsEnable(bool play)
    {
        foreach (var particles in effect.particle_trails_arr)
            if (IsOn(particles)) particles.Trails = play;
    }

    /// <summary>Particles that are already alive stay.</summary>
    public void ParticleSystemEmissionEnable(bool enable)
    {
        foreach (var particles in effect.particle_arr)
            if (IsOn(particles)) particles.Emitting = enable;
    }

    static bool IsOn(ParticleSystem particles) => particles != null && particles.SceneObject.Active;
}

public sealed class TSEffectMeshRendererControl(TSEffect1 effect)
{
    public void MeshRendererEnable(bool enable)
    {
        foreach (var renderer in effect.ren_arr) renderer.Alive?.Enabled = enable;
    }
}

public sealed class TSEffectBeamControl(TSEffect1 effect)
{
    public void SetBeamActive(bool active)
    {
        foreach (var beam in effect.GoBeamLineRendererTemplate) beam.Alive?.Active = active;
        effect.BeamStartTemplate.Alive?.Active = active;
        effect.BeamEndTemplate.Alive?.Active = active;
    }
}

public sealed class TSEffectTrailControl(TSEffect1 effect)
{
    public void OnEnableEffectTrail(bool enable)
    {
        foreach (var trail in effect.trail_arr)
        {
            if (trail == null || trail.Enabled == enable) continue;

            trail.Clear();
            trail.Enabled = enable;
        }
    }
}
