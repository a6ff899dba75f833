namespace Dizi.Game.Data;

/// <summary>
/// Rewards for each fallen enemy of a stage. They stay the same from the first kill until the stage is left, even if the player has reached
/// the next stage by then.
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
