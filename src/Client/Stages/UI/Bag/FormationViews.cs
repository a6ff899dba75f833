using Dizi.Game.Data;
using Dizi.Game.Sprite;

namespace Dizi.UI;

/// <summary>The three views of the field that the level and the arena screen move between. A new move ends the one under way.</summary>
public static class FormationViews
{
    const string MoveRoutine = "FormationViews_Move";
    const float BattleSeconds = 1, BagSeconds = .3f;

    /// <summary>The ratio of width to height from which on a view has room enough for the bag.</summary>
    const float RoomForBag = 1.6f;

    /// <summary>Degrees by which a narrower view looks down more steeply, for each whole that its ratio lacks.</summary>
    const float SteeperBesideBag = 50;

    static FightingCamController Controller => FightingCamController.I;

    /// <summary>Turns soldiers and scenery to the preparing camera, and puts every tile's marks in order.</summary>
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
            StandUnits(cell, facing, canWalk: !tilts);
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

        InputMgr.I.SynthesisCtrl.OnCloseSynthesisTouch();
        Controller.EndDrag();
        Move(() => (GameConfig.MAIN_CAMERA_DEFAULT_POS, GameConfig.MAIN_CAMERA_DEFAULT_EULER), BattleSeconds, () =>
        {
            Controller.StartDrag();
            arrived?.Invoke();
        });
    }

    /// <summary>
    /// Shows the board from above, clear of the open bag, which lies at the side of a wide screen. The camera can't be dragged there.
    /// </summary>
    public static void SwitchToBagPerspective()
    {
        Controller.Dispose();
        InputMgr.I.SynthesisCtrl.OnOpenSynthesisTouch();
        Move(BagView, BagSeconds);
    }

    /// <summary>Called when the player has given the window another shape while the bag is open.</summary>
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

        // The less width the bag leaves, the more of the height a steeper view gives to the board.
        angles.X += SteeperBesideBag * Math.Max(0, RoomForBag - camera.Aspect);
        return (BoardFraming.PlaceFor(camera, angles, hasBag: true), angles);
    }

    static void StandUnits(TBaseArmyFormation cell, Vector3 facing, bool canWalk)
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
