namespace Game.Data;

/// <summary>The effects of offers for the field.</summary>
public enum AdEventEnum
{
    None, LevelUpSolider, SummonCoinEnemy, SummonHero, JumpOffImmediately, challengeGame, SpeedGame, ChangeScene,
    GetProp
}

/// <summary>The offer that the player has accepted, and its effects on the field.</summary>
public sealed class AdEventGameData : SessionIns<AdEventGameData>
{
    /// <summary>Number of ended levels that count towards the offer's duration.</summary>
    int endedLevels;

    /// <summary>Null when there is none.</summary>
    public CEvents? Cfg { get; set; }

    /// <summary>Whether the player jumps ahead by several levels because of an offer.</summary>
    public bool IsJumpLevel { get; set; }

    /// <summary>Speed factor of the field, at least 1.</summary>
    public int OriginTimes { get; set => field = Math.Max(1, value); } = 1;

    /// <summary>Number of additional monsters in a level.</summary>
    public int OriginAddMonsterCount { get; set => field = Math.Max(0, value); }

    public int OriginAddMonsterID { get; set; } = -1;

    public bool CheckEventState(AdEventEnum type) => Cfg?.Type == (int)type;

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
    /// Clears the offer. The speed is kept, since everything in the field must be updated when it changes. A jump is kept as well, since it
    /// still has to be reported.
    /// </summary>
    public void ClearOffer()
    {
        Cfg = null;
        endedLevels = 0;
        OriginAddMonsterCount = 0;
        OriginAddMonsterID = -1;
    }

    /// <summary>Clears the offer, its jump and its speed when a visit ends or is cancelled.</summary>
    public void Dispose()
    {
        ClearOffer();
        IsJumpLevel = false;
        OriginTimes = 1;
    }
}
