namespace Game.Data;

/// <summary>What an offer for the field does.</summary>
public enum AdEventEnum
{
    None, LevelUpSolider, SummonCoinEnemy, SummonHero, JumpOffImmediately, challengeGame, SpeedGame, ChangeScene,
    GetProp
}

/// <summary>The last offer that the player accepted, and its effects on the field.</summary>
public sealed class AdEventGameData : SessionIns<AdEventGameData>
{
    /// <summary>Number of levels that have ended since the offer was accepted.</summary>
    int endedLevels;

    /// <summary>Null when there is none.</summary>
    public CEvents? Cfg { get; set; }

    /// <summary>Whether the next level is reached by a jump from an offer, which skips several levels.</summary>
    public bool IsJumpLevel { get; set; }

    /// <summary>How fast the field runs, 1 at least.</summary>
    public int OriginTimes { get; set => field = Math.Max(1, value); } = 1;

    /// <summary>Number of additional monsters in a level.</summary>
    public int OriginAddMonsterCount { get; set => field = Math.Max(0, value); }

    public int OriginAddMonsterID { get; set; } = -1;

    public bool CheckEventState(AdEventEnum type) => Cfg?.Type == (int)type;

    /// <summary>Called at the end of each level.</summary>
    public void CountLevel() => endedLevels++;

    /// <summary>Whether the offer ends with the level that was counted last.</summary>
    public bool CheckAdEventIsOver()
    {
        if (Cfg is not { } row) return false;

        bool lastsOneLevel = (AdEventEnum)row.Type
            is AdEventEnum.SummonCoinEnemy or AdEventEnum.JumpOffImmediately or AdEventEnum.challengeGame or AdEventEnum.GetProp;
        return lastsOneLevel || endedLevels >= row.Duration;
    }

    /// <summary>
    /// Clears the offer before the next one. The speed is kept, since everything in the field must be told when it changes. A jump is kept
    /// as well, since it still has to be reported.
    /// </summary>
    public void ClearOffer()
    {
        Cfg = null;
        endedLevels = 0;
        OriginAddMonsterCount = 0;
        OriginAddMonsterID = -1;
    }

    /// <summary>Resets all effects of offers at the end of a visit.</summary>
    public void Dispose()
    {
        ClearOffer();
        IsJumpLevel = false;
        OriginTimes = 1;
    }
}
