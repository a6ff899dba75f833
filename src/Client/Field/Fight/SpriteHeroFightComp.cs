namespace Game.Sprite.Fight;

/// <summary>A hero goes after monsters, however far away. Freeing frozen soldiers on towers takes precedence.</summary>
public sealed class SpriteHeroFightComp(TActor owner) : SpriteFightComp(owner)
{
    const float SearchInterval = .2f;

    /// <summary>Factor for the range of heroes with ranged attacks when they break the ice on a tower.</summary>
    const float TowerRangeFactor = 1.5f;

    float untilAttack;
    float untilSearch;

    public override bool IsCanFight => !Hero.IsDragged;

    THero Hero => (THero)actor;

    public override void Update(float seconds)
    {
        base.Update(seconds);
        untilAttack -= seconds;
        untilSearch -= seconds;
        if (!Hero.IsFree) return;

        if (untilSearch <= 0 || !IsValidTarget) HeroFindTarget();
        if (target is not { } enemy)
        {
            // There is nobody to attack, so the hero stays here.
            if (Hero.IsHunting) Hero.HeroIdle(HeroIdleEnum.FindTarget);
        }
        else if (!IsInAttackRange(enemy))
        {
            if (!Hero.IsHunting) Hero.HeroMove(enemy);
        }
        else
        {
            Strike(enemy);
        }
    }

    /// <summary>Clears the target and all delays, so that the hero can attack again immediately.</summary>
    public void StopAttack()
    {
        target = null;
        untilAttack = 0;
        untilSearch = 0;
    }

    public bool IsInAttackRange(TActor other)
    {
        float range = Hero.Row.InnerDistance;
        if (other.Data.IsSolider && Hero.Data.IsRanged) range *= TowerRangeFactor;
        return SpriteManager.IsNear(actor, other, range);
    }

    public override void Hurt(int hurt, int color, TActor? attacker)
    {
        (hurt, color, bool isCrit) = RollCrit(hurt, color);
        Hero.TakeDamage(hurt, color, isCrit, shown: 0);
    }

    void HeroFindTarget()
    {
        untilSearch = SearchInterval;
        bool isFreeing = target is { Data.IsOnTower: true, FightComp.BuffData.IsFrozen: true };
        if (isFreeing) return;

        bool isFighting = IsValidTarget && target!.Data.IsEnemy;
        var next = SpriteManager.I.FindNearestFrozen(actor.WorldPos);
        next ??= isFighting ? target : SpriteManager.I.FindNearTarget(actor.WorldPos);
        if (next == target) return;

        target = next;
        if (next != null && Hero.IsHunting) Hero.HeroMove(next);
    }

    void Strike(TActor enemy)
    {
        if (Hero.IsActiveSkill) return;

        if (Hero.IsHunting) Hero.StateComp.Stand();
        (enemy as TMonster)?.FightComp.BeinterceptSucceedToAttack(Hero);
        if (untilAttack > 0) return;

        untilAttack = AttackTimeInterval;
        Hero.StateComp.Attack(enemy);
    }
}
