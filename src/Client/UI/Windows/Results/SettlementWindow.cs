using Dizi.Game.Sprite.Fight;
using CurrencyGameData = Dizi.Game.Data.CurrencyGameData;

namespace Dizi.UI;

public enum UISettlementHideMode
{
    /// <summary>Hides the result without discarding it.</summary>
    JustHide,
    BackToMain,
    BackToLevel,
}

/// <summary>
/// Common part of the results of stages and special levels: victory or defeat, the loot, and the way back to the main screen.
/// </summary>
public abstract partial class SettlementWindow : UIBase
{
    const float LootDelay = .35f;
    const float ButtonDelay = .05f;
    const float LootInterval = .12f;
    const float CountSeconds = .7f;

    [PopupField("Root/Win")] SceneObject win;
    [PopupField("Root/Win/Crown")] SceneObject crown;
    [PopupField("Root/Lose")] SceneObject lose;
    [PopupField("Root/Win/TitleWin/UI_Settlement_01")] SceneObject nodeWinEffectSweep;
    [PopupField("Root/Win/LightWin/UI_Settlement_Win")] SceneObject nodeWinEffectBg;
    [PopupField("Root/Lose/ui_Lose")] SceneObject nodeLoseEffectBg;
    [PopupField("Root/Lose/TitleLose/InfoBtn")] SceneObject infoBtn;
    [PopupField("Root/Group_cont/Story")] Text story;
    [PopupField("Root/Group_cont/Content")] protected SceneObject _awardObjRoot;
    [PopupField("Root/Group_cont/Content/Gold/Text")] Text goldText;
    [PopupField("Root/Group_cont/Content/Exp/Text")] Text expText;
    [PopupField("Root/Button_ok")] protected SceneObject _btnOk;
    [PopupField("Root/GroupButton")] protected SceneObject _btnGroupRoot;

    /// <summary>Button beside OK that leads to the next screen, if there is one.</summary>
    [PopupField("Root/Button_way")] SceneObject actionButton;
    [PopupField("Root/Button_way/UniformText")] UniformText actionCaption;

    protected UISettlementHideMode _hideMode;
    int goldValue, expValue;

    /// <summary>Action of the button beside OK; null while the button is hidden.</summary>
    Way? shownAction;

    Tween? reveal;

    public override string assetPath => "Settlement/UISettlement";
    public override bool IsDiziPanel => true;
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopupNoMask;
    public override bool HideIfPop => false;

    /// <summary>Below the main menu, which can be used to leave the result.</summary>
    public override int SortingLayer => CustomSortingLayer.MainUI;
    public override ESortingOrder SortingOrder => ESortingOrder.MainMenuPanel;

    protected UISettlementData Result { get; private set; } = new();

    /// <summary>The next screen. After a defeat, this is the most useful way to get stronger. Null if there is none.</summary>
    protected virtual Way? NextAction => OffersHelp ? new(BestCaption, () => Improve(best)) : null;

    protected static CurrencyGameData Loot => CurrencyGameData.I;

    /// <summary>The back key acts like the OK button.</summary>
    public override void Pop()
    {
        if (IsLoaded) DoFightBack();
    }

    public virtual void DoFightBack()
    {
        AudioMgr.Instance.PlaySound(GameAudioID.ui_button_click);
        GameLevelMgr.I.OnGameLevelQuit();
        Leave(UISettlementHideMode.BackToMain);
    }

    protected override void OnLoad()
    {
        _btnOk.OnClick(DoFightBack);
        actionButton.OnClick(() => shownAction?.Take());
        infoBtn.OnClick(() => UIBubbleTipsMgr.I.ShowFightFailedGetGoldTips(UIHelper.CenterOf(infoBtn.Transform)));
        sceneObject.Get<AnimationEndEventHandler>("Root/Win/TitleWin").SetEndAction(_ => OnWinAnimationEnd());
    }

    protected override void OnShown()
    {
        _hideMode = UISettlementHideMode.JustHide;
        ToastPlacement.AlwaysClear.UnionWith([crown, _awardObjRoot]);
        WndMgr.Get<UILevel>()?.ClearGuideLevelBattleSpawnArmyAndHeroSkill();
        WndMgr.GetProxy<UIGameChapter>()?.SetObjectState();
        AudioMgr.Instance.Stop(GameAudioID.music_bg_stage);
        if (InitData is not UISettlementData result) return;

        Result = result;
        ShowOutcome();
        ShowLoot();
        RefreshImproveWay();
        Reveal();
    }

    protected override void OnHidden(bool isClearAll)
    {
        reveal?.Kill();
        ToastPlacement.AlwaysClear.ExceptWith([crown, _awardObjRoot]);
        if (_hideMode == UISettlementHideMode.JustHide) return;

        SceneBattleManager.I.SettlementData = null;
        SceneBattleManager.I.IsNeedGuideExit = false;
        if (!isClearAll) OnWindowLeft();
    }

    /// <summary>Called when the player has left for the main screen or the level.</summary>
    protected abstract void OnWindowLeft();

    protected virtual void ShowButtons()
    {
        shownAction = NextAction;
        actionCaption.Key = shownAction?.Caption ?? "";
        actionButton.Active = shownAction != null;
        _btnOk.Active = true;
    }

    /// <summary>Enter acts like the button beside OK, if it is shown.</summary>
    protected internal override void OnEnter()
    {
        if (shownAction is { } action)
            action.Take();
        else
            base.OnEnter();
    }

    [PopupEvent(TEventType.OnSwitchMainMenuBegin)]
    protected virtual void OnSwitchMainMenuBegin()
    {
        Leave(UISettlementHideMode.JustHide);
        GameLevelMgr.I.HideLevelObj();
    }

    protected virtual void BackToMainUI()
    {
        UIMainPopup.I?.SetMenuRootState(true);
        MainTabs.ShowBattleTab();
    }

    protected void Leave(UISettlementHideMode mode)
    {
        _hideMode = mode;
        CloseSelf();
    }

    /// <summary>Animates each currency, which flies from the cell that displayed it.</summary>
    protected void FlyLoot()
    {
        if (WndMgr.GetProxy<UIObjectFly>() is not { } flights) return;

        if (goldValue > 0)
            flights.FlyVmEffect(new VMData(CfgConst.GoldId, goldValue), _awardObjRoot.Child("Gold").Transform);
        if (expValue > 0)
            flights.FlyVmEffect(new VMData(CfgConst.HeroExpId, expValue), _awardObjRoot.Child("Exp").Transform);
    }

    protected void RestoreOverview()
    {
        if (_hideMode == UISettlementHideMode.BackToMain) UIOverview.Restore();
    }

    void OnWinAnimationEnd() => nodeWinEffectSweep.Active = true;

    void ShowOutcome()
    {
        AudioMgr.Instance.PlaySound(Result.isWin ? GameAudioID.ui_stage_success : GameAudioID.ui_stage_fail);
        win.Active = Result.isWin;
        lose.Active = !Result.isWin;
        story.SceneObject.Active = Result.story != "";
        story.Value = Result.story;
    }

    void ShowLoot()
    {
        goldValue = Result.killedGold;
        expValue = Result.killedExp;
        if (!Result.isWin)
        {
            bool isGoldLimitReached = Loot.LoseBattleTotalGold >= GameLevelMgr.I.GetDailyFightFailedGetGoldLimit();
            bool isExpLimitReached = Loot.LoseBattleTotalExp >= GameLevelMgr.I.GetDailyFightFailedGetExpLimit();
            if (isGoldLimitReached && isExpLimitReached) FloatTips.FloatKey("Level_MaxRewardFailure_Tips");

            // After a defeat, the full loot is paid until the daily limit is reached.
            if (isGoldLimitReached) goldValue = Growth(Result.totalFailedGold, Loot.LoseBattleTotalGold);
            if (isExpLimitReached) expValue = Growth(Result.totalFailedExp, Loot.LoseBattleTotalExp);
        }

        goldText.Value = $"x{goldValue}";
        expText.Value = $"x{expValue}";
        _awardObjRoot.Child("Exp").Active = expValue > 0;
        _awardObjRoot.Child("Soldier").Active = false;

        // The totals are reset each day.
        static int Growth(long before, long now) => (int)(now < before ? now : now - before);
    }

    /// <summary>Reveals the loot, then the light and the buttons.</summary>
    void Reveal()
    {
        SceneObject[] revealedLater =
            [nodeWinEffectSweep, nodeWinEffectBg, nodeLoseEffectBg, _awardObjRoot, _btnOk, actionButton, _btnGroupRoot];
        foreach (var node in revealedLater) node.Active = false;
        shownAction = null;

        reveal?.Kill();
        reveal = Tween.Chain(
            Tween.Pause(LootDelay).OnEnd(RevealLoot),
            Tween.Pause(ButtonDelay).OnEnd(RevealButtons));
    }

    static void CountUp(Text label, int value) => Tween.Run(label, CountSeconds, part => label.Value = $"x{(int)(value * (double)part)}");

    void RevealLoot()
    {
        _awardObjRoot.Active = true;
        foreach (var (i, cell) in _awardObjRoot.Children.Where(cell => cell.Active).Index())
            UIGetRewardList.PopIn(cell, i * LootInterval);
        CountUp(goldText, goldValue);
        CountUp(expText, expValue);
        if (goldValue > 0) AudioMgr.Instance.PlaySound(GameAudioID.ui_button_consume);
    }

    void RevealButtons()
    {
        nodeWinEffectBg.Active = true;
        nodeLoseEffectBg.Active = true;
        ShowButtons();
    }

    /// <summary>Caption and action of a button.</summary>
    protected readonly record struct Way(string Caption, Action Take);
}
