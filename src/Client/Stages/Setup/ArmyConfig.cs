/*
 * Reads grid sizes and army settings from one cached config asset, loaded on first access, while
 * level factors come from the tables.
 */
namespace Dizi;

/// <summary>The sizes of the grids, from <see cref="FormationConfig"/>.</summary>
public static class ArmyConfig
{
    /// <summary>In a formation, ids above this belong to heroes.</summary>
    public const int MaxArmyId = CArmy.LastId;

    public static int PlayerArmyRowCellNum => Geometry.playerRowCellNum;
    public static int PlayerArmyColCellNum => Geometry.playerColCellNum;
    /// <summary>
    /// Counts slots within a cell: by default, 7 rows of cells times 3 give the board 21 rows of
    /// slots.
    /// </summary>
    public static int GridCellRowNum => Geometry.cellRowNum;
    public static int GridCellColNum => Geometry.cellColNum;
    public static int LevelArmyRowCellNum => Geometry.levelRowCellNum;
    public static int LevelArmyColCellNum => Geometry.levelColCellNum;
    public static float SoldierPosScale => Geometry.soldierPosScale;
    /// <summary>
    /// This is the asset's own array, so changing an element changes it for every reader.
    /// </summary>
    public static int[] PlayerInitialArmy => Geometry.playerInitialArmy;
    public static int MaxSoliderLevel => Geometry.maxSoldierLevel;

    /// <summary>
    /// Loads the asset again if the cached one is no longer alive.
    /// </summary>
    public static FormationConfig Geometry =>
        field = field.Alive ?? Content.Load<FormationConfig>("Assets/Res/config/ArmyFormationCfg.asset")!;

    /// <summary>
    /// On null, the attribute calculations return the base value and skip the ratio too.
    /// </summary>
    public static CArmyLevel? GetArmyLevelData(int armyType, int cityLevel) => TableSet.Current.ArmyLevel(armyType, cityLevel);
}
