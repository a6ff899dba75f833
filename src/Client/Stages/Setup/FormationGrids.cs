using Dizi.Game.Utils;
using LevelGameData = Dizi.Game.Data.LevelGameData;

namespace Dizi;

/// <summary>
/// A tool for designing armies. Marks the cells of both grids on the battlefield, and the positions of the stage's enemies before the fight
/// with posts. The first cell of each row is cyan, the first row yellow, and the origin of each grid magenta.
/// </summary>
public sealed class FormationGrids : Component
{
    const float CellSize = .12f;
    const float OriginSize = .3f;
    const float PostSize = .05f;
    const float PostHeight = .7f;

    static readonly Color cyan = Color.Parse("#00FFFF"), yellow = Color.Parse("#FFFF00"), magenta = Color.Parse("#FF00FF");
    static readonly Color[] rowColors = [Color.Parse("#FF0000"), Color.Parse("#00FF00"), Color.Parse("#0000FF")];
    static FormationGrids? shown;

    readonly List<Vector3> corners = [];
    readonly List<Color> colors = [];
    readonly List<int> triangles = [];
    MeshRenderer marks = null!;
    int stage;

    /// <summary>Shows or hides the marks.</summary>
    public static void Switch()
    {
        if (shown.Alive is { } old)
            old.SceneObject.Destroy();
        else
            shown = new SceneObject("Formation grids", GameInstance.SpriteRoot).Add<FormationGrids>();
    }

    protected override void OnCreate()
    {
        marks = SceneObject.Add<MeshRenderer>();
        marks.Mesh = new("Formation grids");
        marks.Material = new(Shader.Find("Gridwright/ColorNoDepthTest")!);
    }

    /// <summary>Redraws the marks for each stage, since each has its own army.</summary>
    protected override void OnUpdate()
    {
        if (stage == LevelGameData.I.GameLevel) return;

        stage = LevelGameData.I.GameLevel;
        corners.Clear();
        colors.Clear();
        triangles.Clear();
        MarkGrids();
        MarkArmy();

        var mesh = marks.Mesh!;
        mesh.Clear();
        mesh.Vertices = corners.ToArray();
        mesh.Colors = colors.ToArray();
        mesh.Triangles = triangles.ToArray();
    }

    protected override void OnDestroy() => marks.Mesh.Alive?.Destroy();

    static Color ColorOf(int row, int column)
    {
        if (column == 0) return cyan;
        if (row == 0) return yellow;

        return rowColors[(row - 1) % rowColors.Length];
    }

    void MarkGrids()
    {
        AddBox(ArmyFormationUtils.GetLevelArmyWorldPos(default), OriginSize, magenta);
        MarkGrid(
            ArmyConfig.LevelArmyRowCellNum, ArmyConfig.LevelArmyColCellNum,
            (row, column) => GameLevelMgr.I.GetGameLevelSoliderPos(row, column));

        AddBox(ArmyFormationUtils.GetPlayerArmyWorldPos(default), OriginSize, magenta);
        MarkGrid(ArmyConfig.PlayerArmyRowCellNum, ArmyConfig.PlayerArmyColCellNum, (row, column) =>
        {
            var anchor = ArmyFormationUtils.GetArmyCellCenterPos(row * ArmyConfig.PlayerArmyColCellNum + column);
            return ArmyFormationUtils.GetPlayerArmyWorldPos(anchor, 1, 1);
        });
    }

    void MarkGrid(int rows, int columns, Func<int, int, Vector3> placeOf)
    {
        for (int row = 0; row < rows; row++)
        {
            for (int column = 0; column < columns; column++)
                AddBox(placeOf(row, column), CellSize, ColorOf(row, column));
        }
    }

    void MarkArmy()
    {
        foreach (var (row, line) in (GameLevelUtils.LoadGameLevelFormation(stage) ?? []).Index())
        {
            foreach (var (i, id) in line.Index())
            {
                if (id > 0 && GameLevel.GetArmyCfgFromId(id) != null)
                    AddBox(GameLevelMgr.I.gameLevel.GetFormationPos(row, i, line.Length), PostSize, Color.White, PostHeight);
            }
        }
    }

    /// <param name="height">Height of the box; 0 for a flat mark on the ground.</param>
    void AddBox(Vector3 place, float size, Color color, float height = 0)
    {
        // A corner's bits stand for its right, upper and far side.
        int first = corners.Count;
        for (int corner = 0; corner < 8; corner++)
        {
            float right = ((corner & 1) - .5f) * size;
            float up = (corner >> 1 & 1) * height;
            float far = ((corner >> 2) - .5f) * size;
            corners.Add(place + new Vector3(right, up, far));
            colors.Add(color);
        }

        // Two triangles for each face.
        ReadOnlySpan<int> faces =
        [
            0, 4, 6, 0, 6, 2,
            1, 3, 7, 1, 7, 5,
            0, 2, 3, 0, 3, 1,
            4, 5, 7, 4, 7, 6,
            2, 6, 7, 2, 7, 3,
            0, 1, 5, 0, 5, 4,
        ];
        foreach (int corner in faces) triangles.Add(first + corner);
    }
}
