namespace Cfg.G;

/// <summary>What some places of a ranking bring.</summary>
public interface IPrizeBand
{
    /// <summary>The key of a text that names the places.</summary>
    string RewardGrade { get; }

    /// <summary>The first place and the last.</summary>
    List<int> Rank { get; }

    int Reward { get; }

    int MailCfgId { get; }
}

public sealed partial class CArenaDailyReward : IPrizeBand;

public sealed partial class CArenaSeasonReward : IPrizeBand;
