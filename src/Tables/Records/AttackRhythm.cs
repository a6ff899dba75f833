namespace Cfg.Cm;

/// <summary>How the figures of a marching troop time their attacks, in milliseconds.</summary>
public sealed partial class CMaxAtkCountDelayCd_iii
{
    /// <summary>In seconds, and different every time, so that the figures of a troop don't strike as one.</summary>
    public float RandomDelay() => Dice.Between(0f, 1f) * Delay / 1000;
}
