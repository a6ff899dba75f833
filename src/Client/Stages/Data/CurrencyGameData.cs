using Dizi.Game.Sprite.Fight;

namespace Dizi.Game.Data;

/// <summary>The player's balances, and what the running level has brought so far.</summary>
public sealed class CurrencyGameData : SessionIns<CurrencyGameData>
{
    public int levelGold, levelExp;

    /// <summary>The enemy soldiers and heroes that have fallen.</summary>
    public int levelDieCount, levelDieHeroCount;

    /// <summary>Summed over a series of automatic fights.</summary>
    public int totalHangUpLevelGold, totalHangUpLevelExp;

    public long ResGold => PlayerAssetsMgr.I.GetVMCount(CfgConst.GoldId);
    public long ResDiamond => PlayerAssetsMgr.I.GetVMCount(CfgConst.DiamondId);

    /// <summary>What lost fights have paid today.</summary>
    public long LoseBattleTotalGold { get; set; }

    /// <inheritdoc cref="LoseBattleTotalGold"/>
    public long LoseBattleTotalExp { get; set; }

    public int PerSoldierRewardGold => Rewards.PerSoldierRewardGold;
    public int PerSoldierRewardExp => Rewards.PerSoldierRewardExp;
    public int PerHeroRewardGold => Rewards.PerHeroRewardGold;
    public int PerHeroRewardExp => Rewards.PerHeroRewardExp;

    static IKillRewards Rewards => SceneBattleManager.I.FightType == BattleType.SPECIAL_LEVEL ? SpecialLevelGameData.I : LevelGameData.I;

    /// <summary>Counts a fallen enemy of a level, and what he pays.</summary>
    /// <param name="isInSeries">The fight is one of a series of automatic ones.</param>
    /// <returns>The gold that he pays.</returns>
    public int BookFallen(bool isHero, bool isInSeries)
    {
        int gold = isHero ? PerHeroRewardGold : PerSoldierRewardGold;
        int exp = isHero ? PerHeroRewardExp : PerSoldierRewardExp;
        if (isHero)
            levelDieHeroCount++;
        else
            levelDieCount++;

        levelGold += gold;
        levelExp += exp;
        if (isInSeries)
        {
            totalHangUpLevelGold += gold;
            totalHangUpLevelExp += exp;
        }

        return gold;
    }

    /// <summary>Lets the sums of a series begin with what the running level has brought.</summary>
    public void BeginHangUpTotals()
    {
        totalHangUpLevelGold = levelGold;
        totalHangUpLevelExp = levelExp;
    }

    public void ResetHangUpTotals()
    {
        totalHangUpLevelGold = 0;
        totalHangUpLevelExp = 0;
    }

    public void ResetLevelInfo()
    {
        levelGold = 0;
        levelExp = 0;
        levelDieCount = 0;
        levelDieHeroCount = 0;
        LevelGameData.I.ResetPerRewardCfg();
        SpecialLevelGameData.I.ResetPerRewardCfg();
    }

    public void OnSyncCurrencyData(int resGoldCount, int resDiamondCount)
    {
        ServerGameData.I.UpdateExtraGoldAndDiamond(resGoldCount, resDiamondCount);
        EventMgr.FireEvent(TEventType.UpdateCoinCount);
    }
}
