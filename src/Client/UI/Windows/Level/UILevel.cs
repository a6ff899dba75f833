namespace Dizi.UI;

[Later("Formation")]
public sealed class UILevel : UIBase
{
    public override string assetPath => "Level/UILevel";

    public static bool TryStartAutoBattleInBackground() => false;
    public void HideGuideLineSoliderSynthesis() { }
    public void StartNextBattle() { }
    public void ClearGuideLevelBattleSpawnArmyAndHeroSkill() { }
    public void QuitLevel(bool force) { }
}
