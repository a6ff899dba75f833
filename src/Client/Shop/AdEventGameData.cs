namespace Game.Data;

/// <summary>What an offer for the field does.</summary>
public enum AdEventEnum
{
    None, LevelUpSolider, SummonCoinEnemy, SummonHero, JumpOffImmediately, challengeGame, SpeedGame, ChangeScene,
    GetProp
}

/// <summary>The offer that was taken last, and what it changes in the field.</summary>
public sealed class AdEventGameData : SessionIns<AdEventGameData>
{
    /// <summary>Since the offer was taken.</summary>
    int endedLevels;

    /// <summary>Null when there is none.</summary>
    public CEvents? Cfg { get; set; }

    /// <summary>Whether the next level is reached by a granted jump, which leads over several at once.</summary>
    public bool IsJumpLevel { get; set; }

    /// <summary>How fast the field runs, 1 at least.</summary>
    public int OriginTimes { get; set => field = Math.Max(1, value); } = 1;

    /// <summary>Guests that join the monsters of a level.</summary>
    public int OriginAddMonsterCount { get; set => field = Math.Max(0, value); }

    public int OriginAddMonsterID { get; set; } = -1;

    public bool CheckEventState(AdEventEnum type) => Cfg?.Type == (int)type;

    /// <summary>Called at the end of each level.</summary>
    public void CountLevel() => endedLevels++;

    /// <summary>Whether what was taken ends with the level that was counted last.</summary>
    public bool CheckAdEventIsOver()
    {
        if (Cfg is not { } row) return false;

        bool lastsOneLevel = (AdEventEnum)row.Type
            is AdEventEnum.SummonCoinEnemy or AdEventEnum.JumpOffImmediately or AdEventEnum.challengeGame or AdEventEnum.GetProp;
        return lastsOneLevel || endedLevels >= row.Duration;
    }

    /// <summary>
    /// Makes room for the next offer. The speed stays, since whoever is in the field must hear of another, and so does a jump, which is
    /// still to be reported.
    /// </summary>
    public void Forget()
    {
        Cfg = null;
        endedLevels = 0;
        OriginAddMonsterCount = 0;
        OriginAddMonsterID = -1;
    }

    /// <summary>Ends all that offers have changed, with the visit.</summary>
    public void Dispose()
    {
        Forget();
        IsJumpLevel = false;
        OriginTimes = 1;
    }
}
