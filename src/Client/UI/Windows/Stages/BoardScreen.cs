using Dizi.Game.Sprite.Fight;
using Dizi.Game.Utils;

namespace Dizi.UI;

/// <summary>
/// A screen with the board and the battlefield. The back key pauses a fight, resumes a paused one, and otherwise acts like the return
/// button.
/// </summary>
public abstract class BoardScreen : UIBase
{
    [PopupField("Root/Battle")] protected SceneObject _battleObj;
    [PopupField("Root/BattleIn")] protected SceneObject _battleInObj;
    [PopupField("Root/ReturnButton")] protected SceneObject _returnBtn;
    [PopupField("Root/BattleIn/Pause")] protected SceneObject _stopBtn;
    [PopupField("Root/Pause")] protected SceneObject _pause;
    [PopupField("Root/Pause/Continue")] SceneObject continueBtn;
    [PopupField("Root/Pause/Quit")] SceneObject quitBtn;
    [PopupField("Root/BattleIn/Layout/HeroGroup")] protected BattleHeroBar heroBar;
    [PopupField("Root/SoldierCard")] SoldierCard soldierCard;

    private protected readonly BattleMusic music = new();

    public override bool IsDiziPanel => true;
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopupNoMask;
    public override int SortingLayer => CustomSortingLayer.MainUI;
    public override ESortingOrder SortingOrder { get; set; } = (ESortingOrder)108;
    public override bool HideIfPop => false;

    protected static SceneBattleManager Battle => SceneBattleManager.I;
    protected static SynthesisController? Board => InputMgr.I.SynthesisCtrl;

    protected abstract bool ShowsFight { get; }

    public override void Pop()
    {
        if (!IsLoaded) return;

        if (_pause.Active)
        {
            GoOnGameWar();
        }
        else if (ShowsFight)
        {
            PauseGameWar();
        }
        else
        {
            Board?.CancelDrag();
            ReturnBtnClick();
        }
    }

    /// <summary>Ignores Enter while the player is dragging a unit.</summary>
    protected internal override void OnEnter()
    {
        if (Board is not { IsActorDraging: true }) base.OnEnter();
    }

    protected override void OnLoad()
    {
        _returnBtn.OnClick(ReturnBtnClick);
        _stopBtn.OnClick(PauseGameWar);
        continueBtn.OnClick(GoOnGameWar);
        quitBtn.OnClick(QuitGameWar);
    }

    protected override void OnHidden(bool isClearAll)
    {
        ShowPause(false);
        music.Cancel();
        InputHandleDataLocator.I.Provide(null);
        Board?.OnCloseSynthesisTouch();
        BuffManager.I.Reset();
        FrameUpdateMgr.UnregisterLateUpdate(this);
    }

    protected override void Update(float deltaTime)
    {
        if (!ShowsFight && InputHandleDataLocator.I.Current?.IsResponseDragHandle() == true)
            soldierCard.Follow(deltaTime);
        else
            soldierCard.Wait();
    }

    protected abstract void ReturnBtnClick();
    protected abstract void QuitGameWar();

    /// <summary>
    /// Turns the player's flat figures and the scenery towards the camera. Derived classes must do this for the opponents.
    /// </summary>
    [PopupEvent(TEventType.PlayerFormationDragRotation)]
    protected virtual void OnFormationDragRotation(Vector3 angles)
    {
        GameLevelMgr.I.playerArmy.SetArmyActorRotation(angles);
        GameLevelMgr.I.SetSceneDecRotation(angles);
    }

    protected void PauseGameWar()
    {
        // If one side has already won, the result is about to be shown.
        if (!Showed || !Battle.IsFighting) return;

        music.Pause();
        OnPausing();
        ShowPause(true);
    }

    protected virtual void OnPausing() { }

    protected void GoOnGameWar()
    {
        GameAudio.PlayAudioInQ5R8(AudioID.SearchClose);
        music.Resume();
        ShowPause(false);
    }

    /// <summary>Resumes a paused fight that ended in the same frame, or its result would never be shown.</summary>
    [PopupEvent(TEventType.LevelBattleOver)]
    [PopupEvent(TEventType.ArenaBattleOver)]
    void OnFightOver()
    {
        if (_pause.Active) GoOnGameWar();
    }

    protected virtual void ShowPause(bool isPaused)
    {
        _pause.Active = isPaused;
        GameLevelUtils.SetTimeScale(isPaused ? 0 : 1);
    }

    /// <summary>Opens the board. If the camera can't tilt, units can't be moved until the bag is opened.</summary>
    protected void OpenBoard()
    {
        UpdateEnable = true;
        soldierCard.Wait();
        if (FightingCamController.I.isOpenPerspectiveRotation)
            Board?.OnOpenSynthesisTouch();
        else
            Board?.OnCloseSynthesisTouch();
    }
}
