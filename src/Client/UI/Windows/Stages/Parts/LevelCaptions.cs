using LevelGameData = Dizi.Game.Data.LevelGameData;

namespace Dizi.UI;

public sealed partial class UILevel
{
    [PopupField("Root")] LevelCaptions captions;
}

/// <summary>The labels with the stage's number. If the castle's level is too low, the start button says so instead.</summary>
public sealed class LevelCaptions(SceneObject root) : LevelPart(root)
{
    [PopupField("Battle/Confirm/Level")] Text levelText;
    [PopupField("Battle/Confirm/Level_tips")] Text levelLimitText;
    [PopupField("Battle/GateLevel")] Text specialLevelProgress;
    [PopupField("BattleIn/Level/LevelText")] Text topLevelText;

    public override void OnPreparing() => UpdateLevelInfo();

    public override void OnFight() => UpdateLevelInfo();

    [PopupEvent(TEventType.UpdateTech)]
    [PopupEvent(TEventType.UpdateAllTechList)]
    void UpdateLevelInfo()
    {
        var special = SpecialLevelGameData.I;
        bool isBarred = !IsSpecial && LevelGameData.I.IsCityTooLow;
        string caption = LocalizationMgr.Format("ui_level_btn_battle", IsSpecial ? special.CurrLevel : Stage);
        topLevelText.Value = caption;
        levelText.Value = isBarred ? "" : caption;
        levelLimitText.Value = isBarred ? LocalizationMgr.Format("MainCity_Limit_Level_desc_03", LevelGameData.I.RequiredCityLevel) : "";
        specialLevelProgress.Value = IsSpecial
            ? $"LEVEL {UIHelper.Colored($"{special.CurrLevel}", "gain")}/{special.CurrChapterMaxLevel}"
            : "";
    }
}
