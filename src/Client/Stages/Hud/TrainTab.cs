using Dizi;
using Dizi.Game.Sprite.Fight;
using Dizi.UI;
using Game.Level;
using Game.Sprite;
using NextStage = Dizi.Game.Data.LevelGameData;

namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/MenuRoot/Menu/Train")] public TrainTab TrainTab;

    /// <summary>Nothing reads this.</summary>
    public bool IsClickTrain { get; set; } = true;

    /// <inheritdoc cref="TrainTab.OnShownChapter"/>
    public void OnShownChapter(bool visible) => TrainTab.OnShownChapter(visible);

    /// <inheritdoc cref="TrainTab.ShowBuildBtn"/>
    public void ShowBuildBtn() => TrainTab.ShowBuildBtn();
}

/// <summary>
/// The tab for the stages. Shows the road through the chapter. Clicking the tab again opens the battle or, during a visit to the merge
/// field, draws a soldier.
/// </summary>
public sealed class TrainTab(SceneObject root) : MenuTab(root)
{
    [PopupField("Selected/fight_button")] PopupEffectConfigurator menuBtnEffect;
    [PopupField("Defualt/Running")] SceneObject running;
    [PopupField("Defualt/Result")] SceneObject result;

    SceneObject sleepingHero = null!;

    /// <summary>The latest of a series of clicks that draw soldiers on the merge field.</summary>
    ClickGuard lastDraw;

    /// <summary>Whether another tab has replaced the battle's music with its own.</summary>
    public bool IsMusicReplaced { get; set; }

    protected override string UnlockKey => "";

    public override bool Open(bool isClick, UIData? data)
    {
        Hud.IsClickTrain = true;
        if (!Hud.isCity) Hud.OnChangeClick();
        if (IsMusicReplaced) MapManager.I.PlayLevelBgm();
        IsMusicReplaced = false;
        MapManager.I.CanDragOnMap(true);
        return true;
    }

    public override void OnClickedAgain(UIData? data)
    {
        // The visit to the field may end while the player is still clicking to draw soldiers. These clicks must not open the stage's board.
        bool isDrawing = FieldVisit.I.IsOn || !lastDraw.AcceptsAnswers;
        if (isDrawing)
        {
            lastDraw = ClickGuard.Now;
            GameLevelManager.I.Soldier?.CreateSoldier();
            return;
        }

        // The result is already visible, and offers the next steps.
        if (SceneBattleManager.I.SettlementData != null) return;

        Hud.IsClickTrain = true;
        WarnOfLowCastle();
        CoverWithBattle();
    }

    /// <summary>This tab is never locked. It appears once the first stage has been won.</summary>
    public override void Refresh()
    {
        rootObj.Active = MenuOepnUtils.IsPassFirstGameLevel;
        UIHelper.SetOrderLayer(menuBtnEffect, Hud.canvas, HudMenu.Order + 1);
    }

    public override void OnTabSelected()
    {
        bool isInFight = SceneBattleManager.I.IsBoardInUse || FieldVisit.I.IsOn;
        sleepingHero.Active = Hud.Content.IsShown && Tab == TRAIN && !isInFight;
        ShowFightState();
    }

    public override void OnSecond() => ShowFightState();

    public override void OnTabLeft(string tab, string next)
    {
        if (tab == TRAIN) ShowBuildBtn();
    }

    /// <summary>Shows or hides the sparks around the button.</summary>
    public void ShowSparks(bool shown) => menuBtnEffect.SceneObject.Active = shown;

    /// <summary>Resets the button to its full size.</summary>
    public void ShowBuildBtn() => rootObj.Transform.LocalScale = Vector3.One;

    /// <summary>Shows or hides the road behind the menu.</summary>
    public void OnShownChapter(bool visible)
    {
        if (visible && !FieldVisit.I.IsOn)
            WndMgr.Show<UIGameChapter>();
        else
            WndMgr.Hide<UIGameChapter>();
    }

    /// <summary>
    /// Shows the story until the first stage has been won, and the chapter after that. The story doesn't start while the stage's screen is
    /// open.
    /// </summary>
    public void ShowStoryOrChapter()
    {
        if (MenuOepnUtils.IsPassFirstGameLevel)
        {
            if (WndMgr.IsUIShow<UIGuideBeginStory>()) WndMgr.Hide<UIGuideBeginStory>();
            UIGameChapter.I.SetObjectState();
        }
        else if (CurrentLevel > 0 && !WndMgr.IsUIShow<UILevel>() && !WndMgr.IsUIShow<UIGuideBeginStory>())
        {
            WndMgr.Show<UIGuideBeginStory>();
        }
    }

    /// <summary>
    /// On the battle tab, shows the chapter, or the fight that has continued while the player was on another tab. Hides both on other tabs.
    /// </summary>
    public void ShowChapterOrBattle(string tab)
    {
        if (tab != TRAIN)
        {
            if (SceneBattleManager.I.IsBoardInUse) GameLevelMgr.I.HideLevelObj();
            OnShownChapter(false);
        }
        else if (SceneBattleManager.I.IsBoardInUse)
        {
            CoverWithBattle();
            Hud.SetChatMsgVisible(false);
        }
        else
        {
            OnShownChapter(true);
            SpriteDisplayManager.I.PlayEvoUpEffect();
        }
    }

    protected override void OnLoad() => sleepingHero = Hud.sceneObject.Child("content/HangBattle");

    /// <summary>Shows on the tab's button whether a fight is in progress, or its result is waiting.</summary>
    void ShowFightState()
    {
        var battle = SceneBattleManager.I;
        running.Active = battle.IsFighting || battle.IsReadyAutoBattle;
        result.Active = !running.Active && battle.SettlementData != null;
    }

    static void WarnOfLowCastle()
    {
        bool isSpecial = GameLevelMgr.I.gameLevel is { IsLevelSpecialReady: true };
        if (!isSpecial && NextStage.I.IsCityTooLow)
            FloatTips.FloatMsg(LocalizationMgr.Format("MainCity_Limit_Level_desc_02", NextStage.I.RequiredCityLevel));
    }

    void CoverWithBattle()
    {
        OnShownChapter(false);
        Hud.HideContent(TRAIN);
        TabWindows.Cover(TRAIN);
        if (!SceneBattleManager.I.IsBoardInUse) TerrainMgr.I.EnableIdleFocus(true);
        WndMgr.Show<UILevel>();
    }
}
