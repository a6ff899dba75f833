namespace Cfg.G;

/// <summary>What a row of the advert shop brings the player, and whether it is open to him.</summary>
public static class AdvertRows
{
    /// <summary>In the column Type: how Param1 is to be read.</summary>
    const int StagesOfGold = 2, FixedAmount = 3;

    extension(CADShop row)
    {
        /// <summary>Whether a later stage opens the row. The common month card opens all.</summary>
        public bool IsLocked => !MonthCardMgr.I.GetHavaCard(MonthCardEnum.Common) && UnLockGameData.I.MaxLevel < row.Openlevel;

        /// <summary>Whether it brings what the monsters of the present stage carry, some times over.</summary>
        public bool IsGoldOfStages => row.Type == StagesOfGold;

        /// <summary>How much a video brings.</summary>
        public long Amount => row.Type switch
        {
            StagesOfGold => GoldOfStage() * row.Param1,
            FixedAmount => row.Param1,
            _ => 0,
        };
    }

    static long GoldOfStage()
    {
        var waves = Cfg.C.CR8Stage.GetComposeList(LevelGameData.I.CurrGameLevel);
        return waves.Sum(wave => (long)wave.MonsterNum) * (waves.LastOrDefault()?.MonsterGold ?? 0);
    }
}
