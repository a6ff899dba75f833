using static Game.Sprite.SpriteConfig;

namespace Game.Sprite.Fight;

/// <summary>
/// A monster walks to the player's home and, except in boss levels, stops to fight heroes who attack it from nearby. Some kinds also stop
/// to attack a soldier who shoots at them.
/// </summary>
public sealed class SpriteMonsterFightComp(TActor owner) : SpriteFightComp(owner)
{
    const int CounterattackAI = 3;

    /// <summary>How long a monster stops to attack a tower, in seconds.</summary>
    const float AttackStopSeconds = .7f;

    /// <summary>Maximum distance at which a hero can keep a monster from walking on, in world units.</summary>
    const float MaxInterceptDistance = 3;

    float untilWalk;
    float untilAttack;

    TMonster Monster => (TMonster)actor;

    public override void Reset()
    {
        base.Reset();
        untilWalk = 0;
        untilAttack = 0;
    }

    public override void Update(float seconds)
    {
        base.Update(seconds);
        untilAttack -= seconds;
        if (actor.Data.IsDie || BuffData.IsStunned) return;

        if (target is { } holder)
        {
            FightBack(holder);
            return;
        }

        if (untilWalk <= 0) return;

        untilWalk -= seconds;
        if (untilWalk <= 0) ResumeWalking();
    }

    // Nothing to do: Update() notices when the hero is dead or gone, and lets the monster walk on.
    public override void OnTargetFallen() { }

    /// <summary>Makes the monster stop for a hero who attacks it, unless it already has a target. Does nothing in boss levels.</summary>
    public void BeinterceptSucceedToAttack(THero hero)
    {
        if (target != null || actor.Data.IsDie || LevelGameData.I.IsBossGameLevel) return;

        target = hero;
        actor.StateComp.Stand();
    }

    public override void ResumeWalking()
    {
        if (target == null) actor.StateComp.MoveToCapturePoint();
    }

    public void StartToCounterAttack(TActor attacker)
    {
        bool canStrike = untilAttack <= 0 && target == null && !BuffData.IsStunned && !actor.Data.IsDie;
        if (!canStrike || !attacker.Data.IsOnTower) return;
        if (CH<CR8Monster>.I(actor.Data.SpriteId)?.AIType != CounterattackAI) return;

        untilAttack = AttackTimeInterval;
        untilWalk = AttackStopSeconds;
        actor.StateComp.Attack(attacker);
    }

    /// <summary>Applies damage. Hits after the end of a level are ignored, since they could affect monsters of the next one.</summary>
    public override void Hurt(int hurt, int color, TActor? attacker)
    {
        if (FightManager.I.IsFightEnd) return;

        (hurt, color, bool isCrit) = RollCrit(hurt, color);
        int bonus = ShownBonusOf(attacker);
        int shown = bonus > 0 ? hurt + bonus : 0;
        Monster.TakeDamage(hurt, color, isCrit, shown);
    }

    /// <summary>Kills the monster instantly.</summary>
    public void Seckill() =>
        Monster.TakeDamage(Monster.Data.GetAttribute(SPRITE_CURR_HP), ColorConst.DEFAULT_CRIT_COLOR, isCrit: true, shown: 0);

    /// <summary>Added to the displayed damage of soldiers, but not to the real one.</summary>
    static int ShownBonusOf(TActor? attacker)
    {
        if (attacker is not TSoldier soldier) return 0;

        return LEvolution.I.GetEvolutionData(soldier.Data.SpriteSubType).ConfigData?.DisplayDamage ?? 0;
    }

    void FightBack(TActor holder)
    {
        bool canHold = holder is { IsActive: true, Data.IsDie: false } and not THero { IsDragged: true };
        if (!canHold || !SpriteManager.IsNear(actor, holder, MaxInterceptDistance))
        {
            target = null;
            ResumeWalking();
        }
        else if (untilAttack <= 0)
        {
            untilAttack = AttackTimeInterval;
            actor.StateComp.Attack(holder);
        }
    }
}
