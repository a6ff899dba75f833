using Game.Effect;
using EffectManager = Game.Effect.EffectManager;

namespace Game.Sprite;

/// <summary>The visual effect of an actor's death.</summary>
public sealed class SpriteEffectComp(TActor actor)
{
    const float DieSeconds = 2;

    EffectInfo? dieEffect;

    public void Reset()
    {
        if (actor.Data.IsEnemy)
            dieEffect ??= EffectManager.I.GetIdleEffectInfo(EffectConst.CITY_ENEMY_DIE_EFFECT);
        dieEffect?.ResetEffect();
    }

    /// <summary>Plays the death effect, and then returns the actor to the pool. Without an effect, returns it immediately.</summary>
    public void PlayDieEffect()
    {
        if (dieEffect?.Tran.Alive is not { } effect)
        {
            SpriteManager.I.SetIdleSprite(actor);
            return;
        }

        effect.Position = actor.WorldPos;
        dieEffect.Tseffect!.IsAutoDestory = true;
        var dataAtDeath = actor.Data;
        dieEffect.PlayEffect(DieSeconds, (_, _) =>
        {
            // The actor may have been reused for a monster of the next level.
            if (actor.Data == dataAtDeath) SpriteManager.I.SetIdleSprite(actor);
        });
        dieEffect = null;
    }

    public void Dispose()
    {
        EffectManager.I.RecycleEffectInfo(dieEffect);
        dieEffect = null;
    }
}
