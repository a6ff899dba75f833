namespace Dizi.Game.Sprite.Fight;

public enum BuffEffectTypeEnum { AttackSpeed = 1, MoveSpeed, Frozen, Dizzy, ContinuousDamage, AttackPower, Shield, ShieldPercent }

/// <summary>One buff on one unit. It ends when its time is over or its owner falls.</summary>
public class TBaseBuffInfo(TActor from, TActor on, CArmyBuff row, int id)
{
    public TActor sender => from;
    public TActor owner => on;
    public CArmyBuff buffCfg => row;
    public int buffId => row.Id;
    public int uniqueId => id;
    public BuffEffectTypeEnum Type => (BuffEffectTypeEnum)row.BuffType;

    /// <summary>Seconds left.</summary>
    public float aliveTime { get; private set; } = row.BuffTimes;
    public bool isActive { get; private set; } = true;

    /// <summary>0 where the row has no such number, or a negative one.</summary>
    public float Param(int index) => Math.Max(0, row.BuffParams.ElementAtOrDefault(index));

    /// <summary>Its sender has laid it again.</summary>
    public virtual void FlushBuffTime()
    {
        if (row.RepeatAddFlushTime > 0) aliveTime = row.BuffTimes;
    }

    public void Remove()
    {
        if (!isActive) return;

        isActive = false;
        on.FightComp.BuffData.RemoveBuff(this);
    }

    internal void Update(float seconds)
    {
        aliveTime = Math.Max(0, aliveTime - seconds);
        if (aliveTime == 0 || on.IsGone) Remove();
    }
}

/// <summary>Damage over time: a share of the attack that the sender had when it last laid the buff.</summary>
public sealed class TContinuousDamageBuffInfo : TBaseBuffInfo
{
    int damage;
    double nextTime;

    public TContinuousDamageBuffInfo(TActor from, TActor on, CArmyBuff row, int id) : base(from, on, row, id) => UpdateInfo();

    /// <summary>In ten-thousandths of the sender's attack.</summary>
    float Share => Param(0);

    /// <summary>Seconds from one tick to the next.</summary>
    float Interval => Param(1);

    public override void FlushBuffTime()
    {
        base.FlushBuffTime();
        UpdateInfo();
    }

    /// <summary>The damage of a tick if one is due, which starts the wait for the next; else 0.</summary>
    public int CalcDamage()
    {
        if (!Clock.HasReached(nextTime)) return 0;

        nextTime = Clock.ExactTime + Interval;
        return damage;
    }

    void UpdateInfo()
    {
        if (Share == 0) BattleAssets.Report($"持续伤害Buff的伤害万分比配置读取错误 buffId={buffId}");
        if (Interval == 0) BattleAssets.Report($"持续伤害Buff的伤害间隔配置读取错误 buffId={buffId}");

        damage = int.CreateSaturating(Share * sender.Data.GetAttribute(SpriteConfig.SPRITE_ATK) / 10000);
    }
}
