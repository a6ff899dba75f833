namespace Dizi.Game.Sprite.Fight;

public enum BuffEffectTypeEnum { AttackSpeed = 1, MoveSpeed, Frozen, Dizzy, ContinuousDamage, AttackPower, Shield, ShieldPercent }

/// <summary>One buff on one unit. It ends when its time is over, its owner falls or, if the row says so, its sender falls.</summary>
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

    /// <summary>Returns 0 if the row has no such parameter, or a negative one.</summary>
    public float Param(int index) => Math.Max(0, row.BuffParams.ElementAtOrDefault(index));

    /// <summary>Called when the same sender adds the buff again.</summary>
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
