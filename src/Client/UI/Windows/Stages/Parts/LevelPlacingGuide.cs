using Dizi.Game.Data;
using Dizi.Game.Sprite;

namespace Dizi.UI;

public sealed partial class UILevel
{
    [PopupField("")] internal LevelPlacingGuide PlacingGuide;
}

/// <summary>
/// Tells who has lost a stage how to place the soldiers there, until the next click. Stages without a row of the guide say nothing.
/// </summary>
public sealed class LevelPlacingGuide(SceneObject root) : LevelPart(root)
{
    const float HalfCell = .57f, HalfFigure = .3f, FigureHeight = 1.2f, HeroHeight = 2.1f;

    [PopupField("Root/Battle/Sturdiest")] RectTransform area;

    /// <summary>At whom the hand points.</summary>
    TBaseArmyFormation? placed;

    /// <returns>False where the stage has no advice of its own.</returns>
    public bool Advise()
    {
        var step = GuideConfig.StepsOf(TriggerGuideEnum.EnterLevel, $"lost{Stage}").FirstOrDefault();
        if (IsSpecial || step.Dialogue == null || PlacingAdvice.MoveFor(step.Dialogue) is not var (soldiers, goal)) return false;

        placed = soldiers;
        Place();
        UIGuid.StartGuid(new() { guidItems = [step with { KeepsFree = InSight, DragsTo = goal?.CenterPosition }] }, true);
        return true;
    }

    public override void OnUpdate(float deltaTime) => Place();

    public override void OnStarting() => placed = null;

    protected override void OnHidden() => placed = null;

    /// <summary>Over the soldier, wherever the camera sees him.</summary>
    void Place()
    {
        if (placed != null && TerrainMgr.I.GetPhalanx(placed.posId) is { } cell)
            area.AnchoredPosition = UIHelper.WordToScenePoint(rootObj.RectTransform, cell.root.Transform.Position) + new Vector2(0, 30);
    }

    /// <summary>What the text speaks of: who stands on both sides, and the open cells; also all that the window itself shows.</summary>
    IEnumerable<Rect> InSight()
    {
        foreach (var cell in FormationGameData.I.GetFormation())
        {
            bool saysWhenItOpens = TerrainMgr.I.GetPhalanx(cell.posId)?.scriptGridLevel.SceneObject.IsActiveInScene == true;
            if (cell.isUnLock || saysWhenItOpens) yield return Seen(cell.CenterPosition, HalfCell, 0);
            if (cell.armyId != 0) yield return Seen(cell.CenterPosition, HalfCell, FigureHeight);
        }

        foreach (var unit in SpriteManager.I[SpriteCampEnum.CAMP_ENEMY].Active)
            if (unit.IsStanding) yield return Seen(unit.MoveComp.WorldPos, HalfFigure, unit is THero ? HeroHeight : FigureHeight);
        foreach (var graphic in rootObj.AllBelow<Graphic>())
            if (graphic.Enabled) yield return Spotlight.SeenFrom(rootObj.RectTransform, graphic.RectTransform);
    }

    /// <param name="half">Of its width and depth.</param>
    Rect Seen(Vector3 feet, float half, float height)
    {
        var (least, most) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var corner in (ReadOnlySpan<Vector3>)[new(-half, 0, -half), new(-half, 0, half), new(half, 0, -half), new(half, 0, half)])
        {
            var low = UIHelper.WordToScenePoint(rootObj.RectTransform, feet + corner);
            var high = UIHelper.WordToScenePoint(rootObj.RectTransform, feet + corner + new Vector3(0, height, 0));
            (least, most) = (Vector2.Min(least, Vector2.Min(low, high)), Vector2.Max(most, Vector2.Max(low, high)));
        }
        return Rect.Between(least, most);
    }

    /// <summary>The hand goes before the board looks who is pressed: whoever stands beside it can be dragged at once too.</summary>
    [PopupEvent(TEventType.BoardTouched)]
    void OnBoardTouched()
    {
        if (placed == null || UIHelper.IsUnderPointer(area)) return;

        placed = null;
        WndMgr.Hide<UIGuid>();
    }

    /// <summary>Who drags the soldier from under the hand has him under his finger.</summary>
    [PopupEvent(TEventType.GuideTargetDragged)]
    void OnGuideTargetDragged(Vector2 pressed)
    {
        if (placed != null) InputMgr.I.SynthesisCtrl.OnClickDown(new GestureData(0, pressed));
        placed = null;
    }
}
