namespace Dizi;

/// <summary>
/// The geometry of the grids. Each army has its own space, with about 1 unit between soldiers. In the player's, x decreases from row to
/// row, and z increases from column to column. In that of a stage, x increases from column to column, and z from row to row.
/// </summary>
public sealed class FormationConfig : DataAsset
{
    public int playerRowCellNum = 7, playerColCellNum = 7;
    public Vector3 playerFirstCellCenterPos = new(9, 0, 6), imageFirstCellCenterPos = new(15, 0, -6);
    public Vector3 playerCellPosOffset = new(-3, 0, 3);
    public int[] playerInitialArmy = [0, 102001, 102001, 102001, .. new int[21]];

    /// <summary>Number of rows and columns of slots in a cell.</summary>
    public int cellRowNum = 3, cellColNum = 3;

    /// <summary>One block of slots for each number of figures; 1 marks a figure.</summary>
    public int[] cellSoldierSlots =
    [
        0, 0, 0, 0, 1, 0, 0, 0, 0,
        0, 0, 0, 1, 1, 1, 0, 0, 0,
        1, 0, 1, 0, 1, 0, 1, 0, 1,
        1, 1, 1, 0, 1, 0, 1, 1, 1,
        1, 1, 1, 1, 1, 1, 1, 1, 1,
    ];

    /// <summary>If this is below 1, the figures in a cell are closer together, so that they look like one card.</summary>
    public float cellSlotSpacing = 1;

    public int levelRowCellNum = 21, levelColCellNum = 21;
    public Vector3 levelArmyFirstPos = new(-10, 0, -10), levelArmyPosOffset = new(1, 0, 1);

    /// <summary>The scale from an army's space to that of the field.</summary>
    public float soldierPosScale = .4f;

    /// <summary>Position of the army on the battlefield. Only the first entry is used.</summary>
    public TransformData[] playerArmyTransforms = [], levelArmyTransforms = [];

    public int maxSoldierLevel = 200;

    /// <summary>The anchors of the cells, by position id.</summary>
    public Vector3[] PlayerGridCenterPositions => field ??= [.. CellOffsets.Select(offset => playerFirstCellCenterPos + offset)];

    /// <inheritdoc cref="PlayerGridCenterPositions"/>
    public Vector3[] ImageGridCenterPositions => field ??= [.. CellOffsets.Select(offset => imageFirstCellCenterPos - offset)];

    /// <summary>The taken slots of a cell, row by row, for each number of figures.</summary>
    public Dictionary<int, (int Row, int Col)[]> CellSoldierSlotsDict => field ??= cellSoldierSlots
        .Chunk(cellRowNum * cellColNum)
        .Select(OccupiedSlots)
        .ToDictionary(slots => slots.Length);

    IEnumerable<Vector3> CellOffsets => Enumerable.Range(0, playerRowCellNum * playerColCellNum)
        .Select(posId => playerCellPosOffset * new Vector3(posId / playerColCellNum, 1, posId % playerColCellNum));

    (int Row, int Col)[] OccupiedSlots(int[] block) =>
        [.. block.Index().Where(slot => slot.Item > 0).Select(slot => Math.DivRem(slot.Index, cellColNum))];

    public Vector3 LevelArmyPosition(int row, int col) => levelArmyFirstPos + levelArmyPosOffset * new Vector3(col, 1, row);

    /// <summary>Sets the defaults here, since the entries in the file are added to the lists instead of replacing their contents.</summary>
    protected override void OnLoaded()
    {
        if (playerArmyTransforms is []) playerArmyTransforms = [new() { position = new(0, .27f, 0) }];
        if (levelArmyTransforms is []) levelArmyTransforms = [new() { position = new(13.2f, .27f, 3.2f) }];
    }
}

public sealed class TransformData
{
    public Vector3 position, rotation, scale = Vector3.One;

    public Vector3 Apply(Vector3 point) => position + Vector3.Transform(point * scale, Quaternion.FromEuler(rotation));
}
