using Dizi.Game.Data;

namespace Dizi;

/// <summary>Determines whether merging all soldiers is the best way to improve the army.</summary>
public static class MergeAdvice
{
    /// <summary>Whether merging helps more than better positions.</summary>
    public static bool IsBetterThanPlacing => HasManyPairs || IsArmyInCamp;

    /// <summary>
    /// Whether soldiers should be merged before new ones are drawn, either because it helps more or because the board is full.
    /// </summary>
    public static bool IsBetterThanDrawing => IsBetterThanPlacing || (!Army.HasFormationEmpty() && Army.CanMergeAuto(out _, out _));

    static FormationGameData Army => FormationGameData.I;

    static bool HasManyPairs => Army.CountMerges() * 2 > Army.SoldierCount;

    /// <summary>Whether there are more soldiers in the camp than on the board, although the board still has room.</summary>
    static bool IsArmyInCamp => Army.HasFormationEmpty() && Army.GetFormationBagSoldierCount() > Army.SoldierCount;
}
