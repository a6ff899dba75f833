namespace Dizi.Game.Sprite.Fight;

/// <summary>Damage over time. It is a share of the attack that the sender had when the buff was last added or refreshed.</summary>
public sealed class TContinuousDamageBuffInfo : TBaseBuffInfo
{
    int damage;
    double nextTime;

    public TContinuousDamageBuffInfo(TActor from, TActor on, CArmyBuff row, int id) : base(from, on, row, id) => UpdateInfo();

    /// <summary>In ten-thousandths of the sender's attack.</summary>
    float Share => Param(0);

    /// <summary>Seconds between two ticks.</summary>
    float Interval => Param(1);

    public override void FlushBuffTime()
    {
        base.FlushBuffTime();
        UpdateInfo();
    }

    /// <summary>If a tick is due, returns its damage and starts the wait for the next one. Otherwise, returns 0.</summary>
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

        damage = int.CreateSaturating(Share * sender.Data.GetAttribute(SpriteConfig.SPRITE_ATK) / ArmyFormationUtils.Whole);
    }
}
