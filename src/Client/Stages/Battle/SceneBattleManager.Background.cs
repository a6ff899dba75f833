using Dizi.Game.Data;
using Dizi.UI;
using LevelGameData = Dizi.Game.Data.LevelGameData;

namespace Dizi.Game.Sprite.Fight;

// How a stage's fight begins, with its screen or without.
public sealed partial class SceneBattleManager
{
    public static int NeededCityLevel => CH<CLevel>.I(LevelGameData.I.GameLevel)?.MainCityLevel ?? 0;
    public static bool IsCityTooLow => (BuildingTechData.I.GetBuildingTechByType(TechType.Castle)?.CurLevel ?? 0) < NeededCityLevel;

    public void BeginFight(BattleType type, bool autoSkills)
    {
        foreach (var cell in FormationGameData.I.GetFormation())
            cell.UpdateFormationSoliderListData(LPlayer.I.GetMainCityLevel());
        LAdventure.I.StageStart();
        Begin(type);
        PlayerArmyFindTarget(autoSkills);
        EnemyArmyFindTarget();
        BuffManager.I.Reset();
    }

    /// <summary>Fights the next stage of a hang-up run without the screen. False when the city is too low for it.</summary>
    bool TryStartAutoBattleInBackground()
    {
        if (IsCityTooLow) return false;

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
