using Dizi.Game.Sprite.Fight;

namespace Dizi.UI;

/// <summary>Result of a stage. During a series of automatic fights, continues automatically after a countdown.</summary>
public sealed partial class UISettlement : SettlementWindow
{
    const float CountdownSeconds = 3;
    const string TimedChestClass = "item_LimitedTreasure";
    const string OkButton = "Root/Button_ok", ReturnButton = "Root/GroupButton/Button_return", NextButton = "Root/GroupButton/Button_next";

    [PopupField($"{OkButton}/time")] Text okCountdown;
    [PopupField($"{NextButton}/time")] Text nextCountdown;
    [PopupField($"{NextButton}/UniformText")] UniformText nextCaption;
    [PopupField($"{ReturnButton}/UniformText")] UniformText returnCaption;
    [PopupField("Root/Group_cont/Content/Soldier/Img")] Image imgSoldier;
    [PopupField("Root/Group_cont/Content/Soldier/Text")] Text soldierText;

    /// <summary>Time at which a series of automatic fights continues.</summary>
    float timeCD;

    Text? shownCountdown;
    bool isExitGuideShown;
    VictoryButtons buttons;

    static GameLevel Level => GameLevelMgr.I.gameLevel;

    bool OffersNext => Result.isWin && MenuOepnUtils.CheckFuncOpenState("Unlock_Next_Level_Btn");

    /// <summary>Whether the stage's award is shown next. This leads back to the main screen, whichever button the player chooses.</summary>
    bool HasAward =>
        Result is { isWin: true, isChangeHangUpState: false } && CH<CLevel>.I(Result.curLv)?.AwardKind is not (null or AwardKind.None);

    /// <summary>Whether the guide makes the player leave after winning this stage.</summary>
    bool IsExitForced => MetaConfig.Unlock_Leve_Next_Fte.Contains(Result.curLv);

    public override void DoFightBack()
    {
        StopAutomaticFights();
        base.DoFightBack();
    }

    public void DoFightNext()
    {
        StopAutomaticFights();
        GoOn(UISettlementHideMode.BackToLevel);
    }

    public void DoHangUpNext() =>
        GoOn(Level.IsAutoHangUpBattle ? UISettlementHideMode.BackToLevel : UISettlementHideMode.BackToMain)?.StartNextBattle();

    /// <summary>Points at the exit button and returns true, if the guide requires it or the player wants to enter the arena.</summary>
    public bool CheckNextGuide()
    {
        bool due = SceneBattleManager.I.IsNeedGuideExit || (OffersNext && IsExitForced);
        SceneBattleManager.I.IsNeedGuideExit = false;
        if (!due) return false;

        string wayOut = !OffersNext ? OkButton
            : buttons.Return == null ? NextButton
            : ReturnButton;
        var step = new UIGuidItem
        {
            UIName = nameof(UISettlement),
            UIItem = wayOut,
            slide = IsExitForced,
            isEnforce = IsExitForced,
        };
        UIGuid.StartGuid(new UIGuidData { guidItems = [step] }, IsExitForced);
        return true;
    }

    protected override void OnLoad()
    {
        base.OnLoad();
        GetChild(ReturnButton).OnClick(DoFightBack);
        GetChild(NextButton).OnClick(() => buttons.Next.Take());
    }

    protected override void OnShown()
    {
        base.OnShown();
        if (Result.isWin && CH<CLevel>.I(Result.curLv) is { } stage) ShowThirdPrize(stage);
    }

    /// <summary>
    /// Fills the cell beside gold and experience with the stage's soldier, or else with event tokens from the fight, or else with a timed
    /// chest.
    /// </summary>
    void ShowThirdPrize(CLevel stage)
    {
        var tokens = ActivityExchangeModule.Tokens;
        long gained = (tokens?.val ?? 0) - Result.tokensBefore;
        if (ShownSoldier(stage) is { } soldier)
        {
            ShowCount(1);
            UICmpTools.SetSoldierPicture(imgSoldier, soldier.Picture);
        }
        else if (gained > 0)
        {
            ShowItem(tokens!.ID, gained);
        }
        else if (TimedChestIn(stage) is { } chest)
        {
            ShowItem(chest.Id, 1);
        }
    }

    /// <summary>The soldier from the stage's award; null if there is none.</summary>
    static CArmy? ShownSoldier(CLevel stage) =>
        stage.ShowAward is [{ Typ: ConfigID.soldierTyp } soldier, ..] ? CH<CArmy>.I(soldier.Id) : null;

    static CItem? TimedChestIn(CLevel stage) =>
        stage.Award.Select(award => CH<CItem>.I(award.Id)).FirstOrDefault(item => item?.Class.StartsWith(TimedChestClass) == true);

    void ShowItem(int id, long count)
    {
        ShowCount(count);
        UIHelper.SetImage(imgSoldier, RewardLook.Of(Cfg.AssetType.Item, id).Icon!, "NewItem");
    }

    void ShowCount(long count)
    {
        _awardObjRoot.Child("Soldier").Active = true;
        soldierText.Value = $"x{count}";
    }

    protected override void OnHidden(bool isClearAll)
    {
        // The countdown may close the window while the guide is still pointing at it.
        if (isExitGuideShown && UIGuid.HaveWakeGuid()) WndMgr.Hide<UIGuid>();
        isExitGuideShown = false;
        base.OnHidden(isClearAll);
    }

    protected override void ShowButtons()
    {
        buttons = ChooseButtons();
        returnCaption.Key = buttons.Return ?? "";
        nextCaption.Key = buttons.Next.Caption;
        sceneObject.Child(ReturnButton).Active = buttons.Return != null;
        if (OffersNext)
            _btnGroupRoot.Active = true;
        else
            base.ShowButtons();

        StartCountdown();
        isExitGuideShown = CheckNextGuide();
    }

    VictoryButtons ChooseButtons()
    {
        // New features are announced on the main screen, after the stage's award.
        bool hasNews = UnLockGameData.I.HasPanels;
        string mainScreen = hasNews ? "Settlement_news" : "MENU_back_cap";
        if (Level.IsAutoHangUpBattle) return new(mainScreen, new("Settlement_next", DoHangUpNext));

        if (HasAward)
        {
            // Both buttons lead to the award, but only one mentions it: the left one if the guide points there or the right one has news.
            return hasNews || IsExitForced
                ? new("Settlement_award", new(mainScreen, DoFightNext))
                : new(mainScreen, new("Settlement_award", DoFightNext));
        }

        bool isLastStage = CH<CLevel>.I(Result.curLv + 1) == null;
        return isLastStage
            ? new(Return: null, new("Settlement_road", DoFightBack))
            : new(mainScreen, new("Settlement_next", DoFightNext));
    }

    /// <summary>Starts the countdown after which a series of automatic fights continues. Other fights have none.</summary>
    void StartCountdown()
    {
        shownCountdown = OffersNext ? nextCountdown : okCountdown;
        okCountdown.Value = "";
        nextCountdown.Value = "";
        timeCD = Clock.Time + CountdownSeconds;
        UpdateEnable = Level.IsAutoHangUpBattle;
    }

    protected override void Update(float deltaTime)
    {
        if (!Showed) return;

        if (Clock.Time > timeCD)
            DoHangUpNext();
        else
            shownCountdown!.Value = $"({MathF.Ceiling(timeCD - Clock.Time):N0}s)";
    }

    protected override void OnSwitchMainMenuBegin()
    {
        base.OnSwitchMainMenuBegin();
        if (Level.IsAutoHangUpBattle) SceneBattleManager.I.StartAutoBattleInBackground();
    }

    /// <summary>Ends a series of automatic fights, since the player has taken over.</summary>
    static void StopAutomaticFights() => Level.IsAutoHangUpBattle = false;

    /// <summary>Leaves the window. Returns the level screen, or null if the player returns to the main screen.</summary>
    UILevel? GoOn(UISettlementHideMode requestedMode)
    {
        var mode = HasAward ? UISettlementHideMode.BackToMain : requestedMode;
        AudioMgr.Instance.PlaySound(GameAudioID.ui_button_click);
        Leave(mode);
        if (mode == UISettlementHideMode.BackToMain)
        {
            GameLevelMgr.I.OnGameLevelQuit();
            return null;
        }

        GameLevelMgr.I.OnGameLevelQuitInternal();
        return WndMgr.Show<UILevel>();
    }

    /// <summary>The two buttons after a victory.</summary>
    /// <param name="Return">Caption of the left button, which always returns to the main screen. Null to hide it.</param>
    readonly record struct VictoryButtons(string? Return, Way Next);
}
