namespace cspb;

public partial class Actv
{
    /// <summary>Shallow: both share the client info.</summary>
    public Actv Clone() => (Actv)MemberwiseClone();
}

public partial class ActvClientInfo
{
    /// <summary>Shallow: both share the lists.</summary>
    public ActvClientInfo Clone() => (ActvClientInfo)MemberwiseClone();
}

public partial class CalendarQuestCfg
{
    /// <summary>Whether the reward is bought, not earned.</summary>
    public bool IsDiamondPayingQuest => classID == 0;
}

public partial class ServerHistory
{
    /// <summary>How a chapter stands.</summary>
    public const int NotBegun = 0, Running = 1, Reached = 2, TooLate = 3;

    /// <summary>How its prizes stand.</summary>
    public const int NoReward = 0, CanClaim = 1, Claimed = 2, CastleTooLow = 4;
}

public enum ExchangeState { CanExchange, NoExchange, OutLimit }

// Worked out by the exchange activity from the player's stock. They never travel, and decoding leaves them.
public partial class ActvExchangeCfg
{
    public ExchangeState State { get; set; }

    /// <summary>How many exchanges the stock pays for.</summary>
    public int ExchangeCnt { get; set; }

    /// <summary>How many were made.</summary>
    public int Cnt { get; set; }
}
