namespace Dizi.Game.Sprite;

/// <summary>A unit that another one has summoned into the fight, possibly only for a limited time.</summary>
public sealed class TSummon : TActor
{
    int lifeTimer;

    public TActor? owner { get; private set; }
    public CSummon? summonCfg { get; private set; }
    public bool HasMoveAbility { get; private set; }

    /// <summary>Sets the summoner and the type of summon, and starts the unit's lifetime.</summary>
    public void InitCfg(CSummon cfg, TActor summoner)
    {
        summonCfg = cfg;
        owner = summoner;
        HasMoveAbility = cfg.Type == (int)SpriteSummonTypeEnum.Life;
        CantAttacked = cfg.Type == (int)SpriteSummonTypeEnum.Magic;

        NTimer.Destroy(lifeTimer);
        lifeTimer = cfg.SurvivalTime > 0 ? NTimer.CountDown(cfg.SurvivalTime, Expire) : NTimer.TIMER_ID_NULL;
    }

    public override void Dispose()
    {
        NTimer.Destroy(lifeTimer);
        base.Dispose();
    }

    protected override int FindGrowLevel()
    {
        if (Data.SourcePlayerArmyData.IsFromLevel()) return base.FindGrowLevel();

        return owner is { IsDestroy: false } ? owner.Data.GrowLevel : 1;
    }

    void Expire() => Data.SetAttribute(SpriteConfig.SPRITE_CURR_HP, 0);
}
