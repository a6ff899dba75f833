namespace Logic;

// The player's draws in the tavern: free ones, and what they have earned by drawing.
public sealed partial class LPlayer
{
    public Lottery LotteryNormal { get; set; } = new();
    public Lottery LotteryAdvance { get; set; } = new();

    /// <summary>Number of free draws from the normal pool that are left today.</summary>
    public int HeroFreeTimes => LotteryNormal.freeTimes;

    /// <summary>Server time of the last free draw from this pool, in seconds.</summary>
    public long HeroFreeNormalDrawCradRemainTime => LotteryNormal.lastReceivedSecTs;

    /// <inheritdoc cref="HeroFreeNormalDrawCradRemainTime"/>
    public long HeroFreeAdvanceDrawCradRemainTime => LotteryAdvance.lastReceivedSecTs;

    public bool IsAdvancedDrawFree => IsFree(LotteryAdvance, AdvancedDrawCooldown);

    /// <summary>From one free draw to the next, in seconds.</summary>
    public static float AdvancedDrawCooldown => MetaConfig.HeroLotterySeniorFreeCDTimes * 60;

    /// <summary>The points that draws have earned towards the lucky chest.</summary>
    public int HeroLeftSocre { get; set; }

    /// <summary>Number of draws from the advanced pool until a five-star hero is guaranteed.</summary>
    public int NextStarTimes { get; set; }

    /// <summary>Runs in every frame of play.</summary>
    public void Update() => UpdateLotteryTime(LotteryAdvance, AdvancedDrawCooldown);

    /// <summary>Gives a free draw back when none is left and the last was more than <paramref name="pause"/> seconds ago.</summary>
    public void UpdateLotteryTime(Lottery? lottery, float pause)
    {
        if (lottery is { freeTimes: 0 } && GameTime.Time / 1000.0 - lottery.lastReceivedSecTs > pause)
            lottery.freeTimes = Math.Min(1, lottery.maxTimes);
    }

    /// <summary>Remaining cooldown after the last free draw, in seconds.</summary>
    public static long SecondsToFreeDraw(Lottery lottery, float pause) =>
        Math.Max(0, lottery.lastReceivedSecTs + (long)pause - GameTime.Time / 1000);

    public static bool IsFree(Lottery lottery, float pause) => lottery.freeTimes > 0 && SecondsToFreeDraw(lottery, pause) == 0;
}
