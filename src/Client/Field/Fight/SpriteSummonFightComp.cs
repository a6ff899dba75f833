using static Dizi.Game.Sprite.SpriteAnimStateEnum;

namespace Game.Sprite.Fight;

/// <summary>A summon attacks enemies. One that can't walk waits until an enemy is in range.</summary>
public sealed class SpriteSummonFightComp(TActor owner) : SpriteFightComp(owner)
{
    /// <summary>Seconds until the summon starts to fight, counted from its creation.</summary>
    float untilActive;

    float untilAttack;

    TSummon Summon => (TSummon)actor;

    bool IsWalking => actor.AnimComp.AnimState == ANIM_MOVE;

    public override void Reset()
    {
        base.Reset();
        untilActive = Summon.Cfg.ActiveDelay;
        untilAttack = 0;
    }

    public override void Update(float seconds)
    {
        base.Update(seconds);
        untilActive -= seconds;
        untilAttack -= seconds;
        if (untilActive > 0 || Summon.Cfg.Skill < 1 || actor.Data.IsDie) return;

        if (!IsValidTarget) target = SpriteManager.I.FindNearTarget(actor.WorldPos);
        if (target is not { } enemy)
            Halt();
        else if (SpriteManager.IsNear(actor, enemy, Summon.Cfg.AtkDistance))
            TryAttack(enemy);
        else if (Summon.Cfg.Spd > 0)
            NpcMove(enemy);
        else
            target = null;
    }

    void TryAttack(TActor enemy)
    {
        if (untilAttack > 0) return;

        untilAttack = AttackTimeInterval;
        Summon.NavMoveComp.Stop();
        Summon.StateComp.Attack(enemy);
    }

    void NpcMove(TActor enemy)
    {
        if (!IsWalking)
        {
            // Ends the last attack, whose callback would switch to the standing animation.
            Summon.StateComp.Stand();
            actor.AnimComp.AnimState = ANIM_MOVE;
        }

        actor.AnimComp.Face(enemy.WorldPos);
        Summon.NavMoveComp.SetMoveTargetPos(enemy.WorldPos, warp: false);
    }

    void Halt()
    {
        if (!IsWalking) return;

        Summon.NavMoveComp.Stop();
        Summon.StateComp.Stand();
    }
}
