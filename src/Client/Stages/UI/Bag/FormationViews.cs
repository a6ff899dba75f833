using Dizi.Game.Data;
using Dizi.Game.Sprite;

namespace Dizi.UI;

/// <summary>
/// The three views of the battlefield that the screens of the stage and the arena move between. A new movement replaces the current one.
/// </summary>
public static class FormationViews
{
    const string MoveRoutine = "FormationViews_Move";
    const float BattleSeconds = 1, BagSeconds = .3f;

    /// <summary>Aspect ratio below which the view beside the bag is steeper.</summary>
    const float MinBagAspect = 1.6f;

    /// <summary>Degrees by which the downward angle increases for each 1.0 that the aspect ratio is below the minimum.</summary>
    const float BagTiltFactor = 50;

    static FightingCamController Controller => FightingCamController.I;

    /// <summary>Sets up the view of the board before a fight, and resets the marks on all tiles.</summary>
    public static void InitCameraPosSetting()
    {
        RoutineMgr.StopRoutine(MoveRoutine);
        bool tilts = Controller.isOpenPerspectiveRotation;
        var facing = tilts ? Controller.MaxTiltRotation : GameConfig.MAIN_CAMERA_DEFAULT_EULER;
        GameLevelMgr.I.SetSceneDecRotation(facing);
        if (tilts) Controller.ShowBoard();

        TerrainMgr.I.ShowLocks();
        foreach (var cell in FormationGameData.I.GetFormation())
        {
            PlaceUnits(cell, facing, canWalk: !tilts);
            ResetTile(cell);
        }
    }

    /// <summary>
    /// Allows the soldiers to leave the board, and moves the camera to the view of the battle, which the player can then drag.
    /// </summary>
    public static void SwitchToBattlePerspective(Action? arrived = null)
    {
        if (!Controller.isOpenPerspectiveRotation) return;

        foreach (var unit in FormationGameData.I.GetFormation().SelectMany(cell => cell.GetMatrixActors()))
        {
            unit.MoveComp.Enable(true);
            unit.UpdateAnimImmediately();
        }

        InputMgr.I.SynthesisCtrl.OnCloseSynthesisTouch();
        Controller.EndDrag();
        Move(() => (GameConfig.MAIN_CAMERA_DEFAULT_POS, GameConfig.MAIN_CAMERA_DEFAULT_EULER), BattleSeconds, () =>
        {
            Controller.StartDrag();
            arrived?.Invoke();
        });
    }

    /// <summary>Shows the board from above while the bag is open. The player can't drag the camera in this view.</summary>
    public static void SwitchToBagPerspective()
    {
        Controller.Dispose();
        InputMgr.I.SynthesisCtrl.OnOpenSynthesisTouch();
        Move(BagView, BagSeconds);
    }

    /// <summary>Adjusts the view of the open bag to the window's current shape, without an animation.</summary>
    public static void FitBagPerspective() => Move(BagView, 0);

    public static void SwitchBackOriginPerspective()
    {
        Controller.Init(NoSetCameraPos: true);
        Controller.StartDrag();
        Move(() => (Controller.MaxTiltPosition, Controller.MaxTiltRotation), BagSeconds);
    }

    static (Vector3 Place, Vector3 Angles) BagView()
    {
        var angles = GameConfig.MAIN_CAMERA_FORMATION_EULER;
        if (!Screen.IsWide || GameInstance.MainCamera.Alive is not { } camera)
            return (GameConfig.MAIN_CAMERA_FORMATION_POS, angles);

        // The less width the bag leaves, the steeper the view, so that the board uses more of the height.
        angles.X += BagTiltFactor * Math.Max(0, MinBagAspect - camera.Aspect);
        return (BoardFraming.CameraPositionFor(camera, angles, hasBag: true), angles);
    }

    static void PlaceUnits(TBaseArmyFormation cell, Vector3 facing, bool canWalk)
    {
        var units = cell.GetMatrixActors();
        if (units is []) return;

        var carrier = cell.formationSceneObject!.Transform;
        carrier.Position = carrier.Position with { Y = FormationGameData.I.GetFormationPos(cell.posId) };
        foreach (var unit in units)
        {
            unit.AnimComp.SetAnimRotation(facing);
            unit.AnimComp.AnimDirection = SpriteDirectionEnum.NE;
            unit.MoveComp.Enable(canWalk);
            unit.UpdateAnimImmediately();
        }
    }

    static void ResetTile(TBaseArmyFormation cell)
    {
        var board = TerrainMgr.I;
        board.SetAddEnable(cell.posId, cell.isUnLock && cell.armyId == 0);
        board.SetHighlightEnable(cell.posId, false);
        board.SetSelectEffEnable(cell.posId, false);
        board.SetComOnveEffEnable(cell.posId, false);
    }

    static void Move(Func<(Vector3 Place, Vector3 Angles)> goal, float seconds, Action? arrived = null)
    {
        RoutineMgr.StopRoutine(MoveRoutine);
        RoutineMgr.StartRoutine(Steps(), MoveRoutine);

        IEnumerator Steps()
        {
            var cameraTran = GameInstance.MainCameraTran!;
            var startCamPos = cameraTran.LocalPosition;
            var startCamRot = cameraTran.LocalEuler;
            for (float time = Clock.Delta; time < seconds; time += Clock.Delta)
            {
                var (place, angles) = goal();
                float share = time / seconds;
                Pose(cameraTran, Vector3.Lerp(startCamPos, place, share), Vector3.Lerp(startCamRot, angles, share));
                yield return null;
            }

            var (end, lastAngles) = goal();
            Pose(cameraTran, end, lastAngles);
            arrived?.Invoke();
        }
    }

    static void Pose(Transform cameraTran, Vector3 place, Vector3 angles)
    {
        cameraTran.LocalPosition = place;
        cameraTran.LocalEuler = angles;
        EventMgr.FireEvent(TEventType.PlayerFormationDragRotation, angles);
    }
}
