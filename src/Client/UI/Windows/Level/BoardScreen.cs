using Dizi.Game.Sprite.Fight;

namespace Dizi.UI;

/// <summary>A screen over the board and the battle field. The back key pauses a fight, goes on from the pause, and otherwise leaves.</summary>
public abstract class BoardScreen : UIBase
{
    [PopupField("Root/Pause")] protected SceneObject _pause;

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

    protected abstract void PauseGameWar();
    protected abstract void GoOnGameWar();
    protected abstract void ReturnBtnClick();
}
