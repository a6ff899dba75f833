using Dizi.Game.Sprite;

namespace Dizi;

/// <summary>
/// Finds the position from which a camera with the given angles shows the board as large as possible between the bars around it.
/// </summary>
static class BoardFraming
{
    /// <summary>Distance from the centre of the board to the edge of its frame, for the whole board and for the inner cells.</summary>
    const float HalfSize = 4.45f, HalfInnerSize = 3.25f;

    /// <summary>Additional width of the frame on the player's side.</summary>
    const float LowerEdge = .12f;

    /// <summary>Number of rows at the back that aren't part of the inner board.</summary>
    const int BackRows = 2;

    /// <summary>
    /// A wide screen ignores heroes that are further behind their soldiers than this, since the board would become too small.
    /// </summary>
    const float MaxHeroDistance = 2;

    const float SoldierHeight = 1.2f;
    const float HeroHeight = 2.1f;
    const float HalfFigure = .5f;

    /// <summary>Space for the bars of the stage and the arena, with a small margin: left, top, right, bottom.</summary>
    static readonly Vector4 defaultMargins = new(26, 304, 26, 292);

    /// <summary>The same for a wide screen.</summary>
    static readonly Vector4 wideMargins = new(190, 158, 470, 26);

    /// <summary>The same for a wide screen while the bag is open.</summary>
    static readonly Vector4 bagMargins = new(26, 340, 1116, 26);

    /// <summary>
    /// Returns the camera position that shows the board and the enemy or, while the bag is open, only the board beside it.
    /// </summary>
    public static Vector3 CameraPositionFor(Camera camera, Vector3 angles, bool hasBag = false)
    {
        var view = new ViewFitter(camera, Quaternion.FromEuler(angles));
        var middle = AddBoard(view);
        if (hasBag) return view.Place(bagMargins, atTop: true);

        AddEnemies(view);
        return view.Place(Screen.IsWide ? wideMargins : defaultMargins, middle);
    }

    /// <returns>The middle of the board.</returns>
    static Vector3 AddBoard(ViewFitter view)
    {
        bool isWhole = GameConfig.ShowRange7X7;
        int rows = ArmyConfig.PlayerArmyRowCellNum - (isWhole ? 0 : BackRows);
        int columns = ArmyConfig.PlayerArmyColCellNum;
        float half = isWhole ? HalfSize : HalfInnerSize;
        var middle = (Cell(0) + Cell(rows * columns - 1)) / 2;

        foreach (float side in (ReadOnlySpan<float>)[-half, half])
        {
            view.Add(middle + new Vector3(half, 0, side));
            view.Add(middle + new Vector3(-half - LowerEdge, 0, side));
        }

        return middle;

        static Vector3 Cell(int posId)
        {
            var center = ArmyFormationUtils.GetArmyCellCenterPos(posId);
            return ArmyFormationUtils.GetPlayerArmyWorldPos(center, 1, 1) - GameConfig.SceneMatrix.Translation;
        }
    }

    static void AddEnemies(ViewFitter view)
    {
        var standing = SpriteManager.I[SpriteCampEnum.CAMP_ENEMY].Active.Where(unit => unit.IsStanding).ToList();
        float lastRow = standing
            .Where(unit => unit is not THero)
            .Select(unit => unit.MoveComp.WorldPos.X)
            .DefaultIfEmpty(float.MaxValue)
            .Max();
        foreach (var unit in standing)
        {
            if (Screen.IsWide && unit.MoveComp.WorldPos.X > lastRow + MaxHeroDistance) continue;

            var feet = unit.MoveComp.WorldPos - GameConfig.SceneMatrix.Translation;
            float height = unit is THero ? HeroHeight : SoldierHeight;
            view.Add(feet, new(-HalfFigure, height));
            view.Add(feet, new(HalfFigure, height));
        }
    }
}
