using Dizi.Game.Data;

namespace Dizi;

/// <summary>Whether letting all merge is what helps an army most now.</summary>
public static class MergeAdvice
{
    static FormationGameData Army => FormationGameData.I;

    /// <summary>Merging helps more than better places do: there are many pairs, or the camp holds more soldiers than the board.</summary>
    public static bool ComesBeforePlaces => Army.CountMerges() * 2 > Army.SoldierCount
        || (Army.HasFormationEmpty() && Army.GetFormationBagSoldierCount() > Army.SoldierCount);

    /// <summary>Soldiers must merge before anybody new finds a place on the board.</summary>
    public static bool ComesBeforeDraws => ComesBeforePlaces || (!Army.HasFormationEmpty() && Army.CanMergeAuto(out _, out _));
}
