namespace Skeln.Light;

public abstract class NightObject : Component
{
    /// <summary>Maximum delay in seconds. Each object picks a random one, so that a town doesn't light up within a single frame.</summary>
    public float m_LightOnRandomTime = 1;

    Routine? switchRoutine;

    /// <summary>Switches the light after the delay, or at once if the component isn't running. Cancels an earlier call.</summary>
    public void EnableLight(bool enable)
    {
        switchRoutine?.Stop();
        if (m_LightOnRandomTime < 0) m_LightOnRandomTime = 1;

        if (IsRunning)
            switchRoutine = StartRoutine(DoEnableLight(enable, Dice.Between(0, m_LightOnRandomTime)));
        else
            DoEnableLightImmediately(enable);
    }

    protected abstract void DoEnableLightImmediately(bool enable);

    protected override void OnEnable()
    {
        var manager = LightingMgr.GetInstance();
        manager.RegisterNightObject(this);
        if (manager.IsNight) EnableLight(true);
    }

    IEnumerator DoEnableLight(bool enable, float delay)
    {
        yield return Wait.Seconds(delay);
        DoEnableLightImmediately(enable);
    }
}

/// <summary>A mesh that is only visible at night.</summary>
public sealed class NightMesh : NightObject
{
    protected override void OnCreate() => DoEnableLightImmediately(false);
    protected override void DoEnableLightImmediately(bool enable) => SceneObject.Find<MeshRenderer>().Alive?.Enabled = enable;
}

public sealed class NightSprite : NightObject
{
    protected override void DoEnableLightImmediately(bool enable) => SceneObject.Find<SpriteRenderer>().Alive?.Enabled = enable;
}

/// <summary>An effect that exists only at night.</summary>
public sealed class NightParticle : NightObject
{
    public SceneObject? m_ParticleAsset;

    SceneObject? particleObj;

    public void StopParticle() => particleObj.Alive?.Find<ParticleSystem>().Alive?.Stop();

    public void DestroyParticle()
    {
        particleObj.Alive?.Destroy();
        particleObj = null;
    }

    protected override void DoEnableLightImmediately(bool enable)
    {
        if (!enable)
        {
            DestroyParticle();
            return;
        }

        if (particleObj != null || m_ParticleAsset == null) return;

        particleObj = m_ParticleAsset.Clone(SceneObject);
        particleObj.Transform.Position = Transform.Position;
        particleObj.Find<ParticleSystem>().Alive?.Play();
    }
}
