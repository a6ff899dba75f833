namespace cspb;

/// <summary>Sorts rallies: those that the player hasn't joined, then those they have, then their own; each by start time.</summary>
public sealed class RallyComparer : IComparer<Rally>
{
    public int Compare(Rally? x, Rally? y) => Key(x!).CompareTo(Key(y!));

    static (int Group, long BeginTime) Key(Rally rally) => (GroupOf(rally), rally.BeginTime);

    static int GroupOf(Rally rally) => rally switch
    {
        { IsOrganizer: true } => 2,
        { IsPlayerSelfJoined: true } => 1,
        _ => 0,
    };
}
