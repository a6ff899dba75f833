using Dizi.Game.Sprite.Fight;

namespace Dizi.Game.Data;

/// <summary>The player's balances, and the loot of the current fight.</summary>
public sealed class CurrencyGameData : SessionIns<CurrencyGameData>
{
    public int levelGold { get; private set; }
    public int levelExp { get; private set; }

    /// <summary>Number of enemy soldiers that have fallen, not including heroes.</summary>
    public int levelDieCount { get; private set; }

    public int levelDieHeroCount { get; private set; }

    /// <summary>Summed over a series of automatic fights.</summary>
    public int totalHangUpLevelGold { get; private set; }

    /// <inheritdoc cref="totalHangUpLevelGold"/>
    public int totalHangUpLevelExp { get; private set; }

    /// <summary>Tokens for an event's exchange that the series has earned.</summary>
    public long HangUpTokens { get; set; }

    public long ResGold => PlayerAssetsMgr.I.GetVMCount(CfgConst.GoldId);
    public long ResDiamond => PlayerAssetsMgr.I.GetVMCount(CfgConst.DiamondId);

    /// <summary>Total that lost fights have earned today.</summary>
    public long LoseBattleTotalGold { get; set; }

    /// <inheritdoc cref="LoseBattleTotalGold"/>
    public long LoseBattleTotalExp { get; set; }

    public int PerSoldierRewardGold => Rewards.PerSoldierRewardGold;
    public int PerSoldierRewardExp => Rewards.PerSoldierRewardExp;
    public int PerHeroRewardGold => Rewards.PerHeroRewardGold;
    public int PerHeroRewardExp => Rewards.PerHeroRewardExp;

    static IKillRewards Rewards => SceneBattleManager.I.FightType == BattleType.SPECIAL_LEVEL ? SpecialLevelGameData.I : LevelGameData.I;

    /// <summary>Adds the reward for a fallen enemy.</summary>
    /// <returns>The gold that the enemy drops.</returns>
    public int AddKillReward(bool isHero, bool isInSeries)
    {
        int gold = isHero ? PerHeroRewardGold : PerSoldierRewardGold;
        int exp = isHero ? PerHeroRewardExp : PerSoldierRewardExp;
        if (isHero)
            levelDieHeroCount++;
        else
            levelDieCount++;

        levelGold += gold;
        levelExp += exp;
        if (isInSeries) AddToSeries(gold, exp);
        return gold;
    }

    /// <summary>Starts the total for a series of automatic fights with the loot of the current one.</summary>
    public void BeginSeries()
    {
        totalHangUpLevelGold = levelGold;
        totalHangUpLevelExp = levelExp;
        HangUpTokens = 0;
    }

    public void AddToSeries(int gold, int exp)
    {
        totalHangUpLevelGold += gold;
        totalHangUpLevelExp += exp;
    }

    /// <summary>There is a daily limit to what lost fights can earn. Subtracts anything above it from the series' total.</summary>
    public void DeductExcess()
    {
        var level = GameLevelMgr.I;
        AddToSeries(
            -GetExcess(levelGold, LoseBattleTotalGold, level.GetDailyFightFailedGetGoldLimit()),
            -GetExcess(levelExp, LoseBattleTotalExp, level.GetDailyFightFailedGetExpLimit()));

        static int GetExcess(int earned, long paidToday, float limit) => (int)Math.Clamp(paidToday + earned - (long)limit, 0, earned);
    }

    public void ResetSeries()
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
