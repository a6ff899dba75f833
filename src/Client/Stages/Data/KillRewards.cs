namespace Dizi.Game.Data;

/// <summary>
/// Rewards for each fallen enemy. They are read once per fight, and stay the same until the fight is left, although a victory takes the
/// player to the next stage before that.
/// </summary>
public abstract class KillRewards<T> : SessionIns<T>, IKillRewards where T : KillRewards<T>, new()
{
    Loot? loot;

    public int PerSoldierRewardGold => AmountOf(Current.Soldier, CfgConst.GoldId);
    public int PerSoldierRewardExp => AmountOf(Current.Soldier, CfgConst.HeroExpId);
    public int PerHeroRewardGold => AmountOf(Current.Hero, CfgConst.GoldId);
    public int PerHeroRewardExp => AmountOf(Current.Hero, CfgConst.HeroExpId);

    Loot Current => loot ??= ReadLoot();

    public void ResetPerRewardCfg() => loot = null;

    protected abstract Loot ReadLoot();

    static int AmountOf(IEnumerable<CValTypId_isi> entries, int currency) =>
        (int)(entries.FirstOrDefault(entry => entry.Id == currency)?.Val ?? 0);

    protected sealed record Loot(IEnumerable<CValTypId_isi> Soldier, IEnumerable<CValTypId_isi> Hero);
}

interface IKillRewards
{
    int PerSoldierRewardGold { get; }
    int PerSoldierRewardExp { get; }
    int PerHeroRewardGold { get; }
    int PerHeroRewardExp { get; }
}
