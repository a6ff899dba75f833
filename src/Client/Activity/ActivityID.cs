namespace Logic;

/// <summary>Row ids of events.</summary>
public static class ActivityID
{
    public const int
        StageRanking = 1000001,
        SignIn = 1000002,
        Commander = 1000004,
        BattlePass = 1000005,
        Exchange = 1000007,
        Recharge = 1000008,
        KingsRoad = 1000009,
        ThroneWar = 1100001,
        LuckyWheel = 2300101,
        Summoning = 22000001;
}
