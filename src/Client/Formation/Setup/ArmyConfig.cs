namespace Dizi;

/// <summary>The sizes of the grids, from <see cref="FormationConfig"/>.</summary>
public static class ArmyConfig
{
    /// <summary>An id of a formation above this is a hero's.</summary>
    public const int MaxArmyId = 100_000_000;

    public static int PlayerArmyRowCellNum => Asset.playerRowCellNum;
    public static int PlayerArmyColCellNum => Asset.playerColCellNum;
    public static int GridCellRowNum => Asset.cellRowNum;
    public static int GridCellColNum => Asset.cellColNum;
    public static int LevelArmyRowCellNum => Asset.levelRowCellNum;
    public static int LevelArmyColCellNum => Asset.levelColCellNum;
    public static float SoldierPosScale => Asset.soldierPosScale;
    public static int[] PlayerInitialArmy => Asset.playerInitialArmy;
    public static int MaxSoliderLevel => Asset.maxSoldierLevel;

    public static FormationConfig Asset => field = field.Alive ?? Content.Load<FormationConfig>("Assets/Res/config/ArmyFormationCfg.asset")!;

    public static CArmyLevel? GetArmyLevelData(int armyType, int cityLevel) => TableSet.Current.ArmyLevel(armyType, cityLevel);
}
