using Dizi.Game.Data;
using Dizi.Game.Sprite;

namespace Dizi.UI;

public sealed partial class UILevel
{
    [PopupField("")] internal LevelHand Hand;
}

/// <summary>The hand that guides the player before a fight. Its text avoids covering units, available cells and buttons.</summary>
public sealed class LevelHand(SceneObject root) : LevelPart(root)
{
    // In world units.
    const float HalfCell = .57f;
    const float HalfFigure = .3f;
    const float FigureHeight = 1.2f;
    const float HeroHeight = 2.1f;

    /// <summary>In UI units. Anything at least this wide and high is a background, which the text may cover.</summary>
    const float MinSheetSize = 400;

    /// <summary>Shows all steps of the guide with this parameter.</summary>
    public void Point(string param) => Point(GuideConfig.StepsOf(TriggerGuideEnum.EnterLevel, param));

    public void Point(params IEnumerable<UIGuidItem> steps) =>
        UIGuid.StartGuid(new() { guidItems = [.. steps.Select(KeepAreasFree)] }, forceGuid: true);

    UIGuidItem KeepAreasFree(UIGuidItem step) => step.UIName == nameof(UILevel) ? step with { KeepFreeAreas = GetOccupiedAreas } : step;

    /// <summary>Areas of the screen that the text must not cover.</summary>
    IEnumerable<Rect> GetOccupiedAreas()
    {
        foreach (var cell in FormationGameData.I.GetFormation())
        {
            bool saysWhenItOpens = TerrainMgr.I.GetPhalanx(cell.posId)?.scriptGridLevel.SceneObject.IsActiveInScene == true;
            if (cell.isUnLock || saysWhenItOpens) yield return GetScreenArea(cell.CenterPosition, HalfCell, 0);
            if (cell.armyId != 0) yield return GetScreenArea(cell.CenterPosition, HalfCell, FigureHeight);
        }

        foreach (var unit in SpriteManager.I[SpriteCampEnum.CAMP_ENEMY].Active)
        {
            float height = unit is THero ? HeroHeight : FigureHeight;
            if (unit.IsStanding) yield return GetScreenArea(unit.MoveComp.WorldPos, HalfFigure, height);
        }

        foreach (var graphic in rootObj.AllBelow<Graphic>())
        {
            var area = RectTransformHelper.RectIn(rootObj.RectTransform, graphic.RectTransform);
            if (graphic.Enabled && Math.Min(area.Width, area.Height) < MinSheetSize) yield return area;
        }
    }

    /// <summary>Area of the screen covered by an object on the field.</summary>
    /// <param name="half">Half of the object's width and depth.</param>
    Rect GetScreenArea(Vector3 feet, float half, float height)
    {
        var min = new Vector2(float.MaxValue);
        var max = new Vector2(float.MinValue);
        foreach (var corner in (ReadOnlySpan<Vector3>)[new(-half, 0, -half), new(-half, 0, half), new(half, 0, -half), new(half, 0, half)])
        {
            var low = UIHelper.WordToScenePoint(rootObj.RectTransform, feet + corner);
            var high = UIHelper.WordToScenePoint(rootObj.RectTransform, feet + corner + new Vector3(0, height, 0));
            min = Vector2.Min(min, Vector2.Min(low, high));
            max = Vector2.Max(max, Vector2.Max(low, high));
        }

        return Rect.Between(min, max);
    }
}
