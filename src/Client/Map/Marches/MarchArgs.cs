namespace Logic;

/// <summary>An order to send out a line-up.</summary>
public sealed class MarchArgs
{
    /// <summary>0 if the destination is just a position.</summary>
    public long targetId;

    public Vector3 targetPosition;
    public MarchAct act;

    /// <summary>How long a rally waits for allies, in milliseconds. If 0, the player chooses the time.</summary>
    public int rallyTime;

    /// <summary>Whether the troop stays there after the fight.</summary>
    public bool isCampAfterHunt;

    /// <summary>Creates an order for a rally against an entity on the map.</summary>
    /// <param name="wait">How long the rally waits for others, in milliseconds.</param>
    public static MarchArgs ForRally(long target, int wait) => new()
    {
        targetId = target,
        act = MarchActRally,
        rallyTime = wait,
        isCampAfterHunt = LMapEntityPlayerTroop.IsCampAfterHunt,
    };
}
