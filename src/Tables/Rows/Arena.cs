namespace Cfg.G;

/// <summary>Rewards for a range of ranks.</summary>
public interface IPrizeBand
{
    /// <summary>Text key for the range of ranks.</summary>
    string RewardGrade { get; }

    /// <summary>The first and the last rank.</summary>
    List<int> Rank { get; }

    int Reward { get; }

    int MailCfgId { get; }
}

public sealed partial class CArenaDailyReward : IPrizeBand;

public sealed partial class CArenaSeasonReward : IPrizeBand;
