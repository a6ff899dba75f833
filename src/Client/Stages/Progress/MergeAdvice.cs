using Dizi.Game.Data;

namespace Dizi;

/// <summary>Whether letting all merge is what helps an army most now.</summary>
public static class MergeAdvice
{
    static FormationGameData Army => FormationGameData.I;

    /// <summary>The board could merge half of its soldiers, or has room for more than stand there: no place helps the others as much.</summary>
    public static bool ComesBeforePlaces => Army.CountMerges() * 2 > Army.SoldierCount
        || (Army.HasFormationEmpty() && Army.GetFormationBagSoldierCount() > Army.SoldierCount);

    /// <summary>Anybody new would find no place on the board before.</summary>
    public static bool ComesBeforeDraws => ComesBeforePlaces || (!Army.HasFormationEmpty() && Army.CanMergeAuto(out _, out _));
}
