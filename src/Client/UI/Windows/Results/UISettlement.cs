using Dizi.Game.Sprite.Fight;

namespace Dizi.UI;

/// <summary>The result of a stage. In a series of automatic fights it goes on by itself after a countdown.</summary>
public sealed partial class UISettlement : SettlementWindow
{
    const float CountdownSeconds = 3;
    const string TimedChests = "item_LimitedTreasure";
    const string OkButton = "Root/Button_ok", ReturnButton = "Root/GroupButton/Button_return", NextButton = "Root/GroupButton/Button_next";

    [PopupField($"{OkButton}/time")] Text okCountdown;
    [PopupField($"{NextButton}/time")] Text nextCountdown;
    [PopupField($"{NextButton}/UniformText")] UniformText nextCaption;
    [PopupField($"{ReturnButton}/UniformText")] UniformText returnCaption;
    [PopupField("Root/Group_cont/Content/Soldier/Img")] Image imgSoldier;
    [PopupField("Root/Group_cont/Content/Soldier/Text")] Text soldierText;

    /// <summary>When a series of automatic fights goes on by itself.</summary>
    float timeCD;

    Text? shownCountdown;
    bool pointsAtExit;

    static GameLevel Level => GameLevelMgr.I.gameLevel;

    bool OffersNext => Result.isWin && MenuOepnUtils.CheckFuncOpenState("Unlock_Next_Level_Btn");

    /// <summary>Whether there is an award. It is shown on the main screen, so the way doesn't lead to the next stage.</summary>
    bool LeadsToAward => !Result.isChangeHangUpState && CH<CLevel>.I(Result.curLv)?.AwardKind is not (null or AwardKind.None);

    /// <summary>Whether that was the last stage, behind which there is only the road. In automatic fights it is fought again.</summary>
    bool LeadsToRoad => !LeadsToAward && !Level.IsAutoHangUpBattle && CH<CLevel>.I(Result.curLv + 1) == null;

    /// <summary>Whether the guide's hand insists on the way out after this stage.</summary>
    bool IsExitForced => MetaConfig.Unlock_Leve_Next_Fte.Contains(Result.curLv);

    bool IsLedOut => OffersNext && IsExitForced;

    /// <summary>What the stage has opened is announced on the main screen, after its award.</summary>
    static bool HasNews => UnLockGameData.I.HasPanels;

    static string MainScreenCaption => HasNews ? "Settlement_news" : "MENU_back_cap";

    /// <summary>
    /// Whether the left one of the two buttons names the award, and not the right one. Both lead to it, but the guide's hand points at the
    /// left one.
    /// </summary>
    bool IsAwardOnLeft => LeadsToAward && (HasNews || IsLedOut);

    /// <summary>The left one of the two buttons after a victory. It always leads to the main screen.</summary>
    string ReturnCaption => IsAwardOnLeft ? "Settlement_award" : MainScreenCaption;

    /// <summary>The right one of the two buttons after a victory.</summary>
    Way Next =>
        Level.IsAutoHangUpBattle ? new("Settlement_next", DoHangUpNext)
        : LeadsToAward ? new(IsAwardOnLeft ? MainScreenCaption : "Settlement_award", DoFightNext)
        : LeadsToRoad ? new("Settlement_road", DoFightBack)
        : new("Settlement_next", DoFightNext);

    public override void DoFightBack()
    {
        CheckInterruptHangUp();
        base.DoFightBack();
    }

    public void DoFightNext()
    {
        CheckInterruptHangUp();
        GoOn(UISettlementHideMode.BackToLevel);
    }

    public void DoHangUpNext() =>
        GoOn(Level.IsAutoHangUpBattle ? UISettlementHideMode.BackToLevel : UISettlementHideMode.BackToMain)?.StartNextBattle();

    /// <summary>Points at the way out, where the stage or the fight has asked for that.</summary>
    public bool CheckNextGuide()
    {
        bool due = SceneBattleManager.I.IsNeedGuideExit || IsLedOut;
        SceneBattleManager.I.IsNeedGuideExit = false;
        if (!due) return false;

        string wayOut = !OffersNext ? OkButton
            : LeadsToRoad ? NextButton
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
        GetChild(NextButton).OnClick(() => Next.Take());
    }

    protected override void OnShown()
    {
        base.OnShown();
        if (Result.isWin && CH<CLevel>.I(Result.curLv) is { } stage) ShowThirdPrize(stage);
    }

    /// <summary>
    /// Fills the one cell that is left beside gold and experience: with a soldier, with what an event has let fall, which nothing else
    /// tells, or with a chest that opens by the clock.
    /// </summary>
    void ShowThirdPrize(CLevel stage)
    {
        var tokens = ActivityExchangeModule.Tokens;
        long fallen = (tokens?.val ?? 0) - Result.tokensBefore;
        if (ShownSoldier(stage) is { } soldier)
        {
            ShowCount(1);
            UICmpTools.SetSoldierPicture(imgSoldier, soldier.Picture);
        }
        else if (fallen > 0)
        {
            ShowItem(tokens!.ID, fallen);
        }
        else if (TimedChestIn(stage) is { } chest)
        {
            ShowItem(chest.Id, 1);
        }
    }

    /// <summary>The soldier of the stage's award, whom only the first stages show here.</summary>
    CArmy? ShownSoldier(CLevel stage)
    {
        if (Result.curLv > MetaConfig.MaxEXP_LevelFail_Base) return null;
        return stage.ShowAward is [{ Typ: ConfigID.soldierTyp } soldier, ..] ? CH<CArmy>.I(soldier.Id) : null;
    }

    static CItem? TimedChestIn(CLevel stage) =>
        stage.Award.Select(award => CH<CItem>.I(award.Id)).FirstOrDefault(item => item?.Class.StartsWith(TimedChests) == true);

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
        // The countdown may close the window under the finger.
        if (pointsAtExit && UIGuid.HaveWakeGuid()) WndMgr.Hide<UIGuid>();
        pointsAtExit = false;
        base.OnHidden(isClearAll);
    }

    protected override void ShowButtons()
    {
        returnCaption.Key = ReturnCaption;
        nextCaption.Key = Next.Caption;
        sceneObject.Child(ReturnButton).Active = !LeadsToRoad;
        if (OffersNext)
            _btnGroupRoot.Active = true;
        else
            base.ShowButtons();

        StartCountdown();
        pointsAtExit = CheckNextGuide();
    }

    /// <summary>Starts the time after which a series of automatic fights goes on. Other fights have none.</summary>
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
    static void CheckInterruptHangUp() => Level.IsAutoHangUpBattle = false;

    /// <summary>Gives the level screen, unless the way has led to the main screen.</summary>
    UILevel? GoOn(UISettlementHideMode wanted)
    {
        AudioMgr.Instance.PlaySound(GameAudioID.ui_button_click);
        Leave(wanted);
        if (_hideMode == UISettlementHideMode.BackToMain)
        {
            GameLevelMgr.I.OnGameLevelQuit();
            return null;
        }

        GameLevelMgr.I.OnGameLevelQuitInternal();
        return WndMgr.Show<UILevel>();
    }
}
