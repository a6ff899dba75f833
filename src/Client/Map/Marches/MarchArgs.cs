namespace Logic;

/// <summary>What the player wants to send somebody for.</summary>
public sealed class MarchArgs
{
    /// <summary>0 when the march leads to a place.</summary>
    public long targetId;

    public Vector3 targetPosition;
    public MarchAct act;

    /// <summary>How long a rally waits for allies, in milliseconds.</summary>
    public int rallyTime;

    /// <summary>Whether the troop stays there after the fight.</summary>
    public bool isCampAfterHunt;

    /// <summary>A rally against something on the map.</summary>
    /// <param name="wait">In milliseconds.</param>
    public static MarchArgs ForRally(long target, int wait) => new()
    {
        targetId = target,
        act = MarchActRally,
        rallyTime = wait,
        isCampAfterHunt = LMapEntityPlayerTroop.IsCampAfterHunt,
    };
}
