using Dizi.UI;
using LevelGameData = Dizi.Game.Data.LevelGameData;

namespace Dizi.Game.Sprite.Fight;

// Starts the next fight of a series in the background.
public sealed partial class SceneBattleManager
{
    /// <summary>
    /// Starts the next fight of a series without showing it. If the city's level is too low for that, keeps the last result, so that it can
    /// still be shown.
    /// </summary>
    public void StartAutoBattleInBackground()
    {
        if (SettlementData == null || LevelGameData.I.IsCityTooLow) return;

        GameLevelMgr.I.OnGameLevelQuitInternal();
        GameLevelMgr.I.ResetArmy();
        StartRoutine(StartGameInBackground());
    }

    IEnumerator StartGameInBackground()
    {
        Schedule();
        yield return Wait.Seconds(1);

        InputMgr.I.SynthesisCtrl.OnCloseSynthesisTouch();
        FightingCamController.I.Init(NoSetCameraPos: false, ShowTerrainGrid: false);
        FightingCamController.I.StartDrag();
        BeginFight(BattleType.LEVEL, autoSkills: true);
        WndMgr.UpdateData<UILevel>();
    }
}
