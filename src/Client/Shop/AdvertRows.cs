namespace Cfg.G;

/// <summary>Rewards from the rows of the advert shop, and whether they are unlocked.</summary>
public static class AdvertRows
{
    /// <summary>Values of the column Type, which determines the meaning of Param1.</summary>
    const int StageGoldMultiple = 2, FixedAmount = 3;

    extension(CADShop row)
    {
        /// <summary>Whether the row is only unlocked at a later stage. The common month card unlocks all rows.</summary>
        public bool IsLocked => !MonthCardMgr.I.GetHavaCard(MonthCardEnum.Common) && UnLockGameData.I.MaxLevel < row.Openlevel;

        /// <summary>Whether the reward is a multiple of the gold carried by the monsters of the current stage.</summary>
        public bool IsStageGold => row.Type == StageGoldMultiple;

        /// <summary>Reward for watching a video.</summary>
        public long Amount => row.Type switch
        {
            StageGoldMultiple => GetStageGold() * row.Param1,
            FixedAmount => row.Param1,
            _ => 0,
        };
    }

    static long GetStageGold()
    {
        var waves = Cfg.C.CR8Stage.GetComposeList(LevelGameData.I.CurrGameLevel);
        return waves.Sum(wave => (long)wave.MonsterNum) * (waves.LastOrDefault()?.MonsterGold ?? 0);
    }
}
