using Dizi.Game.Data;
using Dizi.Game.Sprite;

namespace Dizi.UI;

/// <summary>The three views of the field that the level and the arena screen move between. A new move ends the one under way.</summary>
public static class FormationViews
{
    const string MoveRoutine = "FormationViews_Move";
    const float BattleSeconds = 1, BagSeconds = .3f;

    /// <summary>Width to height of a view in which the bag lies beside the board, not under it.</summary>
    const float RoomForBag = 1.6f;

    static readonly Vector3 besideBag = new(-8.1f, 15.9f, 3.8f), besideBag5X5 = new(-4.6f, 11.5f, 4.6f), besideBagEuler = new(62, 90, 0);

    static FightingCamController Controller => FightingCamController.I;

    /// <summary>Turns soldiers and scenery to the preparing camera, and puts every tile's marks in order.</summary>
    public static void InitCameraPosSetting()
    {
        RoutineMgr.StopRoutine(MoveRoutine);
        bool tilts = Controller.isOpenPerspectiveRotation;
        var facing = tilts ? Controller.MaxTiltRotation : GameConfig.MAIN_CAMERA_DEFAULT_EULER;
        GameLevelMgr.I.SetSceneDecRotation(facing);

        TerrainMgr.I.ShowLocks();
        foreach (var cell in FormationGameData.I.GetFormation())
        {
            foreach (var unit in cell.GetMatrixActors())
            {
                unit.AnimComp.SetAnimRotation(facing);
                unit.AnimComp.AnimDirection = SpriteDirectionEnum.NE;
                var place = cell.formationSceneObject!.Transform;
                place.Position = place.Position with { Y = FormationGameData.I.GetFormationPos(cell.posId) };
                unit.MoveComp.Enable(!tilts);
                unit.UpdateAnimImmediately();
            }

            ResetTile(cell);
        }
    }

    /// <summary>Lets the soldiers off the board and follows them to the battle view, which the player may then drag.</summary>
    public static void SwitchToBattlePerspective(Action? arrived = null)
    {
        if (!Controller.isOpenPerspectiveRotation) return;

        foreach (var unit in FormationGameData.I.GetFormation().SelectMany(cell => cell.GetMatrixActors()))
        {
            unit.MoveComp.Enable(true);
            unit.UpdateAnimImmediately();
        }

        InputMgr.I.SynthesisCtrl?.OnCloseSynthesisTouch();
        Controller.EndDrag();
        Move(GameConfig.MAIN_CAMERA_DEFAULT_POS, GameConfig.MAIN_CAMERA_DEFAULT_EULER, BattleSeconds, () =>
        {
            Controller.StartDrag();
            arrived?.Invoke();
        });
    }

    /// <summary>The board from above, clear of the open bag. The camera can't be dragged there.</summary>
    public static void SwitchToBagPerspective()
    {
        Controller.Dispose();
        InputMgr.I.SynthesisCtrl?.OnOpenSynthesisTouch();
        if (GameInstance.MainCamera.Alive is { Aspect: >= RoomForBag })
            Move(GameConfig.ShowRange7X7 ? besideBag : besideBag5X5, besideBagEuler, BagSeconds);
        else
            Move(GameConfig.MAIN_CAMERA_FORMATION_POS, GameConfig.MAIN_CAMERA_FORMATION_EULER, BagSeconds);
    }

    public static void SwitchBackOriginPerspective()
    {
        Controller.Init(true, true);
        Controller.StartDrag();
        Move(Controller.MaxTiltPosition, Controller.MaxTiltRotation, BagSeconds);
    }

    static void ResetTile(TBaseArmyFormation cell)
    {
        var board = TerrainMgr.I;
        board.SetAddEnable(cell.posId, cell.isUnLock && cell.armyId == 0);
        board.SetHighlightEnable(cell.posId, false);
        board.SetSelectEffEnable(cell.posId, false);
        board.SetComOnveEffEnable(cell.posId, false);
    }

    static void Move(Vector3 place, Vector3 angles, float seconds, Action? arrived = null)
    {
        RoutineMgr.StopRoutine(MoveRoutine);
        RoutineMgr.StartRoutine(Steps(), MoveRoutine);

        IEnumerator Steps()
        {
            var cameraTran = GameInstance.MainCameraTran!;
            var (startCamPos, startCamRot) = (cameraTran.LocalPosition, cameraTran.LocalEuler);
            for (float time = Clock.Delta; time < seconds; time += Clock.Delta)
            {
                Pose(cameraTran, Vector3.Lerp(startCamPos, place, time / seconds), Vector3.Lerp(startCamRot, angles, time / seconds));
                yield return null;
            }

            Pose(cameraTran, place, angles);
            arrived?.Invoke();
        }
    }

    static void Pose(Transform cameraTran, Vector3 place, Vector3 angles)
    {
        (cameraTran.LocalPosition, cameraTran.LocalEuler) = (place, angles);
        EventMgr.FireEvent(TEventType.PlayerFormationDragRotation, angles);
    }
}
