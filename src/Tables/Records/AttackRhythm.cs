namespace Cfg.Cm;

/// <summary>The rhythm in which the figures of a marching troop attack. Times are in milliseconds.</summary>
public sealed partial class CMaxAtkCountDelayCd_iii
{
    /// <summary>Returns a random delay in seconds, so that the figures of a troop don't all attack at the same time.</summary>
    public float RandomDelay() => Dice.Between(0f, 1f) * Delay / 1000;
}
