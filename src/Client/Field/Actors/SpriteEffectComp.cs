using Game.Effect;
using EffectManager = Game.Effect.EffectManager;

namespace Game.Sprite;

/// <summary>What is seen when an actor falls.</summary>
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

    /// <summary>Shows the fall. When that is over, or at once if there is nothing to show, the actor goes back to the pool.</summary>
    public void PlayDieEffect()
    {
        if (dieEffect?.Tran.Alive is not { } effect)
        {
            SpriteManager.I.SetIdleSprite(actor);
            return;
        }

        effect.Position = actor.WorldPos;
        dieEffect.Tseffect!.IsAutoDestory = true;
        var fallen = actor.Data;
        dieEffect.PlayEffect(DieSeconds, (_, _) =>
        {
            // By then the figure may stand for a monster of the next level.
            if (actor.Data == fallen) SpriteManager.I.SetIdleSprite(actor);
        });
        dieEffect = null;
    }

    public void Dispose()
    {
        EffectManager.I.RecycleEffectInfo(dieEffect);
        dieEffect = null;
    }
}
