using Dizi.Game.Data;

namespace Dizi.UI;

public sealed partial class UILevel
{
    [PopupField("")] internal LevelPlacingGuide PlacingGuide;
}

/// <summary>Tells who has lost a stage how to place the soldiers there, until the next click. Stages without a row of the guide say nothing.</summary>
public sealed class LevelPlacingGuide(SceneObject root) : LevelPart(root)
{
    /// <summary>Its advice speaks of shieldbearers, so the hand points at some.</summary>
    const int ShieldStage = 7, Shieldbearers = 101;

    [PopupField("Root/Battle/Sturdiest")] RectTransform area;

    TBaseArmyFormation? sturdiest;

    /// <returns>False where the stage has no advice of its own.</returns>
    public bool Advise()
    {
        var shields = Stage == ShieldStage ? FormationGameData.I.Sturdiest(Shieldbearers) : null;
        if (IsSpecial || (shields ?? FormationGameData.I.Sturdiest()) is not { } cell) return false;

        sturdiest = cell;
        Place();
        if (GuideConfig.DoTriigerGuide(TriggerGuideEnum.EnterLevel, $"lost{Stage}"))
            Window.DrawCard.HideTip();
        else
            sturdiest = null;
        return sturdiest != null;
    }

    public override void OnUpdate(float deltaTime) => Place();

    public override void OnStarting() => sturdiest = null;

    protected override void OnHidden() => sturdiest = null;

    /// <summary>Over the soldier, wherever the camera sees him.</summary>
    void Place()
    {
        if (sturdiest != null && TerrainMgr.I.GetPhalanx(sturdiest.posId) is { } cell)
            area.AnchoredPosition = UIHelper.WordToScenePoint(rootObj.RectTransform, cell.root.Transform.Position) + new Vector2(0, 30);
    }

    /// <summary>The hand goes before the board looks who is pressed: whoever stands beside it can be dragged at once too.</summary>
    [PopupEvent(TEventType.BoardTouched)]
    void OnBoardTouched()
    {
        if (sturdiest == null || UIHelper.IsUnderPointer(area)) return;

        sturdiest = null;
        WndMgr.Hide<UIGuid>();
    }

    /// <summary>Who drags the soldier from under the hand has him under his finger.</summary>
    [PopupEvent(TEventType.GuideTargetDragged)]
    void OnGuideTargetDragged(Vector2 pressed)
    {
        if (sturdiest != null) InputMgr.I.SynthesisCtrl.OnClickDown(new GestureData(0, pressed));
        sturdiest = null;
    }
}
