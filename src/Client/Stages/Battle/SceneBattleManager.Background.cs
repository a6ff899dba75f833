using Dizi.UI;
using LevelGameData = Dizi.Game.Data.LevelGameData;

namespace Dizi.Game.Sprite.Fight;

// How the next fight of a series begins without its screen.
public sealed partial class SceneBattleManager
{
    /// <summary>Goes on to the next fight without the screen. Where the city is too low for that, the result stays to be shown.</summary>
    public void StartAutoBattleInBackground()
    {
        if (SettlementData != null && TryStartAutoBattleInBackground()) SettlementData = null;
    }

    /// <summary>Fights the next stage of a hang-up run without the screen. False when the city is too low for it.</summary>
    bool TryStartAutoBattleInBackground()
    {
        if (LevelGameData.I.IsCityTooLow) return false;

        GameLevelMgr.I.OnGameLevelQuitInternal();
        GameLevelMgr.I.ResetArmy();
        StartRoutine(StartGameInBackground());
        return true;
    }

    IEnumerator StartGameInBackground()
    {
        Schedule();
        yield return Wait.Seconds(1);

        InputMgr.I.SynthesisCtrl.OnCloseSynthesisTouch();
        FightingCamController.I.Init(NoSetCameraPos: false, ShowTerrainGrid: false);
        FightingCamController.I.StartDrag();
        BeginFight(BattleType.LEVEL, autoSkills: true);
        WndMgr.Refill<UILevel>();
    }
}
