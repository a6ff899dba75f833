using Dizi.Game.Sprite;

namespace Dizi;

/// <summary>Finds the place from which a camera with given angles shows the board as large as the bars around it allow.</summary>
static class BoardFraming
{
    /// <summary>From the board's middle to the rim of its frame, for all cells and for the inner ones.</summary>
    const float Half = 4.45f, HalfInner = 3.25f;

    /// <summary>How much thicker the frame is at the player's side.</summary>
    const float LowerEdge = .12f;

    /// <summary>The inner cells are those of the front rows.</summary>
    const int BackRows = 2;

    /// <summary>A hero so far behind his soldiers would make the board small. A wide screen shows his picture beside it instead.</summary>
    const float FarBehind = 2;

    const float SoldierHeight = 1.2f;
    const float HeroHeight = 2.1f;
    const float HalfFigure = .5f;

    /// <summary>What the templates of the level and the arena have at the rims, and some air: left, top, right, bottom.</summary>
    static readonly Vector4 usualRims = new(26, 304, 26, 292);

    /// <summary>The same in a wide screen, which has its buttons at the right side.</summary>
    static readonly Vector4 wideRims = new(190, 158, 470, 26);

    /// <summary>The same while the bag is open at the right side. The names of the first row need room over the board.</summary>
    static readonly Vector4 besideBag = new(26, 340, 1116, 26);

    /// <summary>Where the camera shows the board with the enemy; or without him, and clear of the open bag.</summary>
    public static Vector3 PlaceFor(Camera camera, Vector3 angles, bool hasBag = false)
    {
        var view = new ViewFitting(camera, Quaternion.FromEuler(angles));
        var middle = AddBoard(view);
        if (hasBag) return view.Place(besideBag, atTop: true);

        AddEnemies(view);
        return view.Place(Screen.IsWide ? wideRims : usualRims, middle);
    }

    /// <returns>The middle of the board.</returns>
    static Vector3 AddBoard(ViewFitting view)
    {
        bool isWhole = GameConfig.ShowRange7X7;
        int rows = ArmyConfig.PlayerArmyRowCellNum - (isWhole ? 0 : BackRows);
        int columns = ArmyConfig.PlayerArmyColCellNum;
        float half = isWhole ? Half : HalfInner;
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

    static void AddEnemies(ViewFitting view)
    {
        var standing = SpriteManager.I[SpriteCampEnum.CAMP_ENEMY].Active.Where(unit => unit.IsStanding).ToList();
        float lastRow = standing
            .Where(unit => unit is not THero)
            .Select(unit => unit.MoveComp.WorldPos.X)
            .DefaultIfEmpty(float.MaxValue)
            .Max();
        foreach (var unit in standing)
        {
            if (Screen.IsWide && unit.MoveComp.WorldPos.X > lastRow + FarBehind) continue;

            var feet = unit.MoveComp.WorldPos - GameConfig.SceneMatrix.Translation;
            float height = unit is THero ? HeroHeight : SoldierHeight;
            view.Add(feet, new(-HalfFigure, height));
            view.Add(feet, new(HalfFigure, height));
        }
    }
}
