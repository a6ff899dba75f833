using static cspb.ServerHistory;

namespace Logic;

public enum MainWorldSituationState { None, UnActive, Active, CanGet, Get, Over }

/// <summary>A chapter, as last described by the server.</summary>
public sealed class WorldSituationData(CChronicle row)
{
    ServerHistory history = new();

    public CChronicle Row => row;

    /// <summary>The event that the chapter unlocks; null if there is none.</summary>
    public CEvent? Event => row.EventId.Select(id => CH<CEvent>.I(id)).FirstOrDefault(candidate => candidate is { EventParam1: >= 0 });

    public int Progress => history.Porcess;

    /// <summary>When its goal was reached, in milliseconds; 0 if it wasn't.</summary>
    public long FinishTime => history.FinishTime;

    /// <summary>Server time in milliseconds at which the chapter ends. Only valid during the chapter.</summary>
    public long EndTime { get; private set; }

    /// <summary>The rewards by the alliance's rank, the best first.</summary>
    public IReadOnlyList<CChronicleReward> Rewards => CH<CChronicleReward>.RawList().FindAll(reward => reward.GroupId == row.RewardId);

    public MainWorldSituationState State => (history.ServerHistoryStatus, history.RewardStatus) switch
    {
        (NotStarted, _) => MainWorldSituationState.UnActive,
        (Reached, CanClaim or CastleTooLow) => MainWorldSituationState.CanGet,
        (Reached, Claimed) => MainWorldSituationState.Get,
        (Reached or TooLate, _) => MainWorldSituationState.Over,
        _ => MainWorldSituationState.Active,
    };

    public void Update(ServerHistory latest)
    {
        history = latest;
        EndTime = GameTime.Time + latest.LastTime;
    }
}
