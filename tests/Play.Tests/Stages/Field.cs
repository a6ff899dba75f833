using Dizi;
using Dizi.Game.Data;
using Dizi.Game.Sprite.Fight;
using LevelGameData = Game.Data.LevelGameData;

namespace Testing;

/// <summary>The battle field of a logged-in player without a screen over it. This class does what the level screen would do.</summary>
sealed class Field(PlayDriver game) : IInputHandleData
{
    public static FormationGameData ClientCamp => FormationGameData.I;
    public static GameLevelMgr Level => GameLevelMgr.I;
    public static SceneBattleManager Battle => SceneBattleManager.I;

    public bool AllowsMerges { get; set; } = true;

    public bool IsResponseClickHandle() => true;
    public bool IsResponseDragHandle() => true;
    public bool AllowMergingSoldier() => AllowsMerges;
    public cspb.BattleformationTp GetFormationType() => ClientCamp.ContextType;

    public static Vector2 PositionOf(int posId) =>
        GameInstance.MainCamera!.WorldToScreen(ClientCamp.GetFormation()[posId].CenterPosition).XY;

    /// <summary>Moves the player to a stage, on both the client and the server, and shows the board.</summary>
    public Field Open(int stage = 1)
    {
        game.Within(10, () => ClientCamp.CurrDefaultPos != null);
        game.Player.Progress.Stage = LevelGameData.I.CurrGameLevel = stage;
        Tell();
        GameInstance.UICamera!.SceneObject.Parent!.Active = false;
        InputHandleDataLocator.I.Provide(this);
        Level.ActiveLevelObj();
        Prepare();
        return this;
    }

    /// <summary>Replaces the board on the server, and sends it to the client.</summary>
    public void Place(params (int PosId, long Unit)[] cells)
    {
        Array.Clear(game.Player.Camp.Cells);
        Change(cells);
    }

    /// <summary>Like <see cref="Place"/>, but keeps the other cells.</summary>
    public void Change(params (int PosId, long Unit)[] cells)
    {
        foreach (var (posId, unit) in cells) game.Player.Camp.Cells[posId] = unit;
        Tell();
    }

    public void Drag(int from, int to)
    {
        game.Drag(PositionOf(from), PositionOf(to));
        game.Seconds(.7f);
    }

    public void Prepare()
    {
        Level.OnGameLevelQuitInternal();
        FightingCamController.I.Init();
        FightingCamController.I.StartDrag();
        Level.ResetArmy();
        FightingCamController.I.ShowBoard();
        Level.SetSceneDecRotation(FightingCamController.I.FigureRotation);
        Dizi.InputMgr.I.SynthesisCtrl.OnOpenSynthesisTouch();
    }

    /// <summary>
    /// Starts a fight in view. <see cref="FinishFight"/> then lets it end in the background, where no result window opens.
    /// </summary>
    public void StartFight()
    {
        Dizi.InputMgr.I.SynthesisCtrl.OnCloseSynthesisTouch();
        Look(GameConfig.MAIN_CAMERA_DEFAULT_POS, GameConfig.MAIN_CAMERA_DEFAULT_EULER);
        Battle.Begin(BattleType.LEVEL);
        Battle.PlayerArmyFindTarget(true);
        Battle.EnemyArmyFindTarget();
    }

    public void FinishFight()
    {
        Battle.IsBackgroundBattle = true;
        game.Within(120, () => Battle.IsFightDone);
        game.Frames(3);
    }

    public static void Look(Vector3 position, Vector3 angles)
    {
        (GameInstance.MainCameraTran!.LocalPosition, GameInstance.MainCameraTran.LocalEuler) = (position, angles);
        Level.playerArmy.SetArmyActorRotation(angles);
        Level.gameLevel.SetArmyActorRotation(angles);
        Level.SetSceneDecRotation(angles);
    }

    void Tell()
    {
        Common.MessageMgr.Send(new cspb.FormationInfoReq());
        game.Frames(3);
    }
}
