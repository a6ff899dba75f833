using Dizi.Game.Sprite;
using static Dizi.ArmyConfig;

namespace Dizi;

/// <summary>
/// Calculates the positions of soldiers. The board has cells, each with a small grid of slots. A row or column that isn't given for a cell
/// refers to the slots of the whole board. A stage's army has a single fine grid. Both grids are divided into areas, which units aim at
/// when a fight begins.
/// </summary>
public static partial class ArmyFormationUtils
{
    const string AreaFolder = "Assets/Res/config/Formation/";

    /// <summary>Position of cells that aren't on the board, far away from the battlefield.</summary>
    static readonly Vector3 nowhere = new(-10000, .27f, -10000);

    static AreaGrid? levelAreas, playerAreas;

    static AreaGrid LevelAreas => levelAreas ??= new(AreaFolder + "Formation.bytes", LevelArmyRowCellNum, LevelArmyColCellNum);

    static AreaGrid PlayerAreas =>
        playerAreas ??=
            new(AreaFolder + "FormationPlayer.bytes", PlayerArmyRowCellNum * GridCellRowNum, PlayerArmyColCellNum * GridCellColNum);

    /// <summary>Makes sure that the files with the areas are read again when they are next needed.</summary>
    public static void InitSoliderAreaInfo()
    {
        levelAreas = null;
        playerAreas = null;
    }

    public static SoliderAreaEnum GetLevelSoliderAreaInfo(int row, int col) => LevelAreas[row, col];
    public static SoliderAreaEnum GetPlayerSoldierAreaInfo(int row, int col) => PlayerAreas[row, col];

    public static int GetPosID(int row, int col) => row / GridCellRowNum * PlayerArmyColCellNum + col / GridCellColNum;

    /// <summary>The row of the cell's first slot.</summary>
    public static int GetRowByPosID(int posID) => Math.Max(0, posID) / PlayerArmyColCellNum * GridCellRowNum;

    /// <summary>The column of the cell's first slot.</summary>
    public static int GetColByPosID(int posID) => Math.Max(0, posID) % PlayerArmyColCellNum * GridCellColNum;

    /// <summary>Returns the slots that this many figures take up in their cell. Empty if there is no layout for that number.</summary>
    public static (int Row, int Col)[] GetArmyFormationPosArray(int soldierNum) =>
        Geometry.CellSoldierSlotsDict.GetValueOrDefault(soldierNum, []);

    /// <summary>The cell's anchor in the army's space.</summary>
    public static Vector3 GetArmyCellCenterPos(int posId) => GetAnchor(Geometry.PlayerGridCenterPositions, posId);

    /// <inheritdoc cref="GetArmyCellCenterPos"/>
    public static Vector3 GetArmyImageCellCenterPos(int posId) => GetAnchor(Geometry.ImageGridCenterPositions, posId);

    /// <summary>Returns the world position of a slot in the cell with that anchor.</summary>
    public static Vector3 GetPlayerArmyWorldPos(Vector3 localCenter, float localRow, float localCol) =>
        GetPlayerArmyWorldPos(localCenter + new Vector3(1 - localRow, 0, 1 + localCol));

    public static Vector3 GetPlayerArmyWorldPos(Vector3 pos) => ToWorld(pos, Geometry.playerArmyTransforms[0]);
    public static Vector3 GetLevelArmyWorldPos(Vector3 pos) => ToWorld(pos, Geometry.levelArmyTransforms[0]);

    /// <summary>
    /// Returns a point between the corners of the area, given as a share for each axis. If there is no such area, returns the origin.
    /// </summary>
    public static Vector3 GetLevelSoldierAreaPos(SoliderAreaEnum area, Vector3 pivot)
    {
        if (LevelAreas.BoxOf(area) is not { } box) return default;

        var first = GetLevelArmyWorldPos(Geometry.LevelArmyPosition(box.FirstRow, box.FirstCol));
        var last = GetLevelArmyWorldPos(Geometry.LevelArmyPosition(box.LastRow, box.LastCol));
        return Lerp(first, last, pivot);
    }

    /// <inheritdoc cref="GetLevelSoldierAreaPos"/>
    /// <remarks>The player's areas reach over whole cells.</remarks>
    public static Vector3 GetPlayerSoldierAreaPos(SoliderAreaEnum area, Vector3 pivot)
    {
        if (PlayerAreas.BoxOf(area) is not { } box) return default;

        var firstCell = GetArmyCellCenterPos(GetPosID(box.FirstRow, box.FirstCol));
        var lastCell = GetArmyCellCenterPos(GetPosID(box.LastRow, box.LastCol));
        var first = GetPlayerArmyWorldPos(firstCell, 0, 0);
        var last = GetPlayerArmyWorldPos(lastCell, GridCellRowNum - 1, GridCellColNum - 1);
        return Lerp(first, last, pivot);
    }

    static Vector3 GetAnchor(Vector3[] anchors, int posId) => posId >= 0 && posId < anchors.Length ? anchors[posId] : nowhere;

    static Vector3 ToWorld(Vector3 pos, TransformData army) => Vector3.Transform(army.Apply(pos * SoldierPosScale), GameConfig.SceneMatrix);

    static Vector3 Lerp(Vector3 a, Vector3 b, Vector3 shares) => a + (b - a) * Vector3.Clamp(shares, Vector3.Zero, Vector3.One);

    readonly record struct AreaBox(int FirstRow, int FirstCol, int LastRow, int LastCol)
    {
        public AreaBox Include(int row, int col) =>
            new(Math.Min(FirstRow, row), Math.Min(FirstCol, col), Math.Max(LastRow, row), Math.Max(LastCol, col));
    }

    /// <summary>
    /// Reads a file with a line of area ids for each row. Missing entries count as area 0. Throws if there are more than fit into the grid.
    /// </summary>
    sealed class AreaGrid
    {
        readonly SoliderAreaEnum[,] areas;
        readonly Dictionary<SoliderAreaEnum, AreaBox> boxes = [];

        public AreaGrid(string path, int rows, int columns)
        {
            areas = new SoliderAreaEnum[rows, columns];
            string text = ResourceMgr.LoadText(path) ?? throw new FileNotFoundException(path);
            using var lines = new StringReader(text);
            for (int row = 0; lines.ReadLine() is { } line; row++)
            {
                foreach (var (col, cell) in line.Split(',').Index())
                {
                    var area = (SoliderAreaEnum)CParse.ReadInteger(cell);
                    areas[row, col] = area;
                    boxes[area] = BoxOf(area)?.Include(row, col) ?? new(row, col, row, col);
                }
            }
        }

        public SoliderAreaEnum this[int row, int col] => areas[row, col];

        public AreaBox? BoxOf(SoliderAreaEnum area) => boxes.TryGetValue(area, out var box) ? box : null;
    }
}
