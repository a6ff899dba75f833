using Dizi.Game.Sprite.Fight;

namespace Dizi.Game.Data;

/// <summary>The player's balances, and what the running level has brought so far.</summary>
public sealed class CurrencyGameData : SessionIns<CurrencyGameData>
{
    public int levelGold { get; private set; }
    public int levelExp { get; private set; }

    /// <summary>The enemy soldiers that have fallen.</summary>
    public int levelDieCount { get; private set; }

    public int levelDieHeroCount { get; private set; }

    /// <summary>Summed over a series of automatic fights.</summary>
    public int totalHangUpLevelGold { get; private set; }

    /// <inheritdoc cref="totalHangUpLevelGold"/>
    public int totalHangUpLevelExp { get; private set; }

    /// <summary>What the stages of the series have let fall for an event's exchange.</summary>
    public long HangUpTokens { get; set; }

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

    /// <summary>Books what a fallen enemy pays.</summary>
    /// <returns>The gold that he drops.</returns>
    public int AddFallen(bool isHero, bool isInSeries)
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

    /// <summary>Begins the sum of a series of automatic fights with the loot of the running one.</summary>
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

    /// <summary>Takes back from the series what has fallen in a lost fight beyond the limit of the day, up to which those pay.</summary>
    public void TakeBackUnpaid()
    {
        var level = GameLevelMgr.I;
        AddToSeries(
            -Unpaid(levelGold, LoseBattleTotalGold, level.GetDailyFightFailedGetGoldLimit()),
            -Unpaid(levelExp, LoseBattleTotalExp, level.GetDailyFightFailedGetExpLimit()));

        static int Unpaid(int fallen, long paidToday, float limit) => (int)Math.Clamp(paidToday + fallen - (long)limit, 0, fallen);
    }

    public void ForgetSeries()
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
