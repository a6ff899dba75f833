using Dizi.UI;
using LevelGameData = Dizi.Game.Data.LevelGameData;

namespace Dizi.Game.Sprite.Fight;

// How the next fight of a series begins without its screen.
public sealed partial class SceneBattleManager
{
    /// <summary>
    /// Goes on to the next fight of a hang-up run without the screen. Where the city is too low for that, the result stays to be shown.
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
        WndMgr.Refill<UILevel>();
    }
}
