using Game.Effect;
using Game.Sprite;
using EffectManager = Game.Effect.EffectManager;

namespace Game.Fight.Buff;

public enum BuffTypeEnum
{
    None, Poison = 101, Ice, MultipleAttack, Damage, AddDamage, AddAttack, AddAttackSpeed, AddAttackRange, Swamp, Kill, Dizzy, Burn,
    TimerBomb, Thunder, IceFrozen, Burning,
}

/// <summary>What a buff is told about the blow that brings it.</summary>
public readonly record struct BuffParameter(int hurt, Vector3 targetPos = default);

/// <summary>
/// Something that lasts on an actor, or at a place in the field. Whoever holds it gives it its share of each frame; when that stops, so
/// does the buff. What only changes a value needs no code here: see <see cref="BuffData"/>.
/// </summary>
public abstract class TBaseBuff(CR8Buff row)
{
    /// <summary>The last tick falls due together with the end, and must not be lost to rounding.</summary>
    const float Tolerance = .001f;

    /// <summary>Seconds to the end of the buff.</summary>
    float left;

    /// <summary>Seconds to the next <see cref="Attack"/>.</summary>
    float untilTick;

    EffectInfo? effectInfo;

    public CR8Buff Row => row;
    public BuffTypeEnum BuffType => (BuffTypeEnum)row.BuffState;
    public bool IsActive { get; private set; }

    /// <summary>The actor who has the buff; null when a place has it.</summary>
    protected TActor? actor { get; private set; }

    protected TActor? Attacker { get; private set; }
    protected BuffParameter Parameter { get; private set; }

    /// <summary>In seconds; 0 for a buff that acts once.</summary>
    protected virtual float buffTotalTime => row.BuffTime;

    /// <summary>Seconds from one <see cref="Attack"/> to the next; 0 for never.</summary>
    protected virtual float Interval => 0;

    /// <summary>A weaker blow may lengthen it, but not weaken it.</summary>
    protected virtual bool KeepsStrongest => false;

    /// <summary>Begins it, or begins it anew.</summary>
    public void AddBuff(TActor? bearer, BuffParameter parameter, TActor? attacker)
    {
        actor = bearer;
        Attacker = attacker;
        bool isNew = !IsActive;
        bool isStronger = parameter.hurt > Parameter.hurt;
        if (isNew || isStronger || !KeepsStrongest) Parameter = parameter;

        IsActive = true;
        left = buffTotalTime;
        untilTick = Interval;
        if (isNew) InitEffectInfo();

        Begin();
        if (left <= 0) RemoveBuff();
    }

    public virtual void Update(float seconds)
    {
        if (!IsActive) return;

        left -= seconds;
        untilTick -= seconds;
        while (IsActive && Interval > 0 && untilTick <= Tolerance)
        {
            untilTick += Interval;
            Attack();
        }

        if (IsActive && left <= 0) RemoveBuff();
    }

    public void RemoveBuff()
    {
        if (!IsActive) return;

        IsActive = false;
        effectInfo?.HideAndDestory();
        effectInfo = null;
        End();
        actor = null;
        Attacker = null;
    }

    protected virtual void Begin() { }

    protected virtual void Attack() { }

    /// <summary>Called when its time is up, or its bearer's.</summary>
    protected virtual void End() { }

    /// <summary>Hurts the bearer by that much, and by 1 at least.</summary>
    protected void Hurt(float amount)
    {
        if (actor is { IsActive: true, Data.IsDie: false } bearer)
            bearer.FightComp.Hurt(Math.Max(1, (int)amount), BuffUtils.GetColorByBuffType(BuffType, Attacker), Attacker);
    }

    /// <summary>Shows the buff's effect, which stays with the bearer, or at the place, until the buff ends.</summary>
    protected virtual void InitEffectInfo()
    {
        if (row.BuffEffectsID < 1) return;

        effectInfo = EffectManager.I.GetIdleEffectInfo(row.BuffEffectsID);
        if (actor is { } bearer)
        {
            effectInfo.PlayEffect(bearer, bearer.WorldPos, autoDestory: false);
            effectInfo.FollowTarget(bearer.sceneObject);
        }
        else
        {
            effectInfo.PlayEffect(Parameter.targetPos, autoDestory: false);
        }
    }

    protected void MoveEffect(Vector3 place) => effectInfo?.Tran.Alive?.Position = place;
}
