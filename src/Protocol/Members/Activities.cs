namespace cspb;

public partial class Actv
{
    /// <summary>A shallow copy, which shares the client info.</summary>
    public Actv Clone() => (Actv)MemberwiseClone();
}

public partial class ActvClientInfo
{
    /// <summary>A shallow copy, which shares the lists.</summary>
    public ActvClientInfo Clone() => (ActvClientInfo)MemberwiseClone();
}

public partial class CalendarQuestCfg
{
    /// <summary>Whether this is an offer, which is free or costs diamonds, rather than a task.</summary>
    public bool IsDiamondPayingQuest => classID == 0;
}

public partial class ServerHistory
{
    /// <summary>States of a chapter.</summary>
    public const int NotStarted = 0, Running = 1, Reached = 2, TooLate = 3;

    /// <summary>States of its rewards.</summary>
    public const int NoReward = 0, CanClaim = 1, Claimed = 2, CastleTooLow = 4;
}

public enum ExchangeState { CanExchange, NoExchange, OutLimit }

// Set by the exchange activity, from the player's stock and the server's limits. Never part of the message; decoding doesn't change them.
public partial class ActvExchangeCfg
{
    public ExchangeState State { get; set; }

    /// <summary>Number of exchanges that the player's stock allows.</summary>
    public int ExchangeCnt { get; set; }

    /// <summary>Number of exchanges that the player has made.</summary>
    public int Cnt { get; set; }
}
