using Game.Effect;
using Game.Sprite;
using EffectManager = Game.Effect.EffectManager;

namespace Game.Fight.Buff;

public enum BuffTypeEnum
{
    None, Poison = 101, Ice, MultipleAttack, Damage, AddDamage, AddAttack, AddAttackSpeed, AddAttackRange, Swamp, Kill, Dizzy, Burn,
    TimerBomb, Thunder, IceFrozen, Burning,
}

/// <summary>The hit that causes a buff: its damage and position.</summary>
public readonly record struct BuffParameter(int hurt, Vector3 targetPos = default);

/// <summary>An effect on an actor or at a position in the field. Its owner must call <see cref="Update"/> every frame.</summary>
public abstract class TBaseBuff(CR8Buff row)
{
    /// <summary>Prevents rounding errors from skipping the last tick, which is due at the same time as the end of the buff.</summary>
    const float Tolerance = .001f;

    /// <summary>Seconds to the end of the buff.</summary>
    float left;

    /// <summary>Seconds to the next <see cref="Attack"/>.</summary>
    float untilTick;

    EffectInfo? effectInfo;

    public CR8Buff Row => row;
    public BuffTypeEnum BuffType => (BuffTypeEnum)row.BuffState;
    public bool IsActive { get; private set; }

    /// <summary>The actor that has the buff; null for a buff at a position.</summary>
    protected TActor? actor { get; private set; }

    protected TActor? Attacker { get; private set; }
    protected BuffParameter Parameter { get; private set; }

    /// <summary>In seconds; 0 for a buff with a single, immediate effect.</summary>
    protected virtual float buffTotalTime => row.BuffTime;

    /// <summary>Seconds between two ticks, each of which calls <see cref="Attack"/>; 0 for no ticks.</summary>
    protected virtual float Interval => 0;

    /// <summary>Whether a weaker hit only restarts the buff's duration and doesn't reduce its damage.</summary>
    protected virtual bool KeepsStrongest => false;

    /// <summary>Starts or restarts the buff.</summary>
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

    /// <summary>Also called when the buff is removed early.</summary>
    protected virtual void End() { }

    /// <summary>Damages the actor by this amount, but at least by 1.</summary>
    protected void Hurt(float amount)
    {
        if (actor is { IsActive: true, Data.IsDie: false } bearer)
            bearer.FightComp.Hurt(Math.Max(1, (int)amount), BuffUtils.GetColorByBuffType(BuffType, Attacker), Attacker);
    }

    /// <summary>Shows the buff's visual effect on the actor or at the position, until the buff ends.</summary>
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
