using Dizi.Game.Data;

namespace Dizi;

/// <summary>Whether letting all merge is what helps an army most now.</summary>
public static class MergeAdvice
{
    /// <summary>Merging helps more than better places do.</summary>
    public static bool ComesBeforePlaces => HasManyPairs || IsArmyInCamp;

    /// <summary>Soldiers must merge before anybody new finds a place on the board.</summary>
    public static bool ComesBeforeDraws => ComesBeforePlaces || (!Army.HasFormationEmpty() && Army.CanMergeAuto(out _, out _));

    static FormationGameData Army => FormationGameData.I;

    static bool HasManyPairs => Army.CountMerges() * 2 > Army.SoldierCount;

    /// <summary>The camp holds more soldiers than the board, which has room for them.</summary>
    static bool IsArmyInCamp => Army.HasFormationEmpty() && Army.GetFormationBagSoldierCount() > Army.SoldierCount;
}
