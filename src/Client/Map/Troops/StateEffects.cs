namespace Skeln;

/// <summary>Shows an effect next to an animated model while its animator is in a certain state.</summary>
/// <param name="effectName">Name of the effect's object, which must be a sibling of the model.</param>
public abstract class StateEffect(string effectName) : Component
{
    /// <summary>Name of the state. The animator must be on the same object.</summary>
    public string State = "";

    bool isShown;

    protected override void OnLateUpdate()
    {
        var animator = SceneObject.Get<Animator>();
        Show(animator.Current().Name == State || animator.Next().Name == State);
    }

    protected override void OnDisable() => Show(false);

    protected virtual void OnShown(SceneObject effect) { }

    void Show(bool shown)
    {
        if (shown == isShown) return;

        isShown = shown;
        if (SceneObject.Parent?.FindChild(effectName) is not { } effect) return;

        effect.Active = shown;
        if (shown) OnShown(effect);
    }
}

/// <summary>Dust behind a marching troop.</summary>
public sealed class TroopUnitMove() : StateEffect("MarchEffect")
{
    /// <summary>The speed of its particles.</summary>
    public float EffectSpeed = 1;

    protected override void OnShown(SceneObject effect) =>
        effect.Find<ParticleSystem>("effect(1)/Particle System (4)")?.StartSpeed = EffectSpeed;
}

/// <summary>Flames behind a convoy that has been sped up.</summary>
public sealed class ConvoyFlames() : StateEffect("Convoy_speedup_02");
