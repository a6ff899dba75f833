using Dizi.Game.Sprite.Fight;

namespace Dizi.UI;

public sealed partial class UILevel
{
    const float StartLockSeconds = 1.8f, StartAfterAnnouncement = 2, AnnouncementSeconds = 2.5f, MainMenuHeight = 200;
    const int AnnouncementSound = 15220013;

    [PopupField("Root/Battle/Confirm")] Image startBtnGo;
    [PopupField("Root/BattleIn/Speed")] SceneObject speedBtn;
    [PopupField("Root/UIBossCome")] SceneObject uiBossCome;
    [PopupField("Root/UIBossCome/BG/hero_skeletal")] SceneObject heroSkeletal;

    (RectTransform Node, Vector2 Place)[] aboveMainMenu = [];
    Tween? announcing;
    float startLockedUntil;

    bool IsStartLocked => Clock.Time < startLockedUntil;

    /// <summary>Presses the start button, for the next fight of a hang-up run.</summary>
    public void StartNextBattle() => StartGameWar();

    /// <summary>Starts the stage's fight at the end of the frame, and leaves the screen's panels as they are.</summary>
    public void StartNextInternal() => Battle.StartRoutine(DoStartNext());

    /// <summary>Holds the fight back until a drawn soldier has landed.</summary>
    public void SetLockBtnStartGameWar() => startLockedUntil = Clock.Time + StartLockSeconds;

    /// <summary>Goes back to the chapter screen. A fight that is left counts neither as won nor as lost.</summary>
    public void QuitLevel(bool quitFromBattle)
    {
        EndHangUpRun();
        if (quitFromBattle)
        {
            Battle.GiveUp();
            GameLevelMgr.I.OnGameLevelQuit();
            GameLevelMgr.I.ResetArmy();
        }
        else
        {
            GameLevelMgr.I.HideLevelObj();
        }

        CloseSelf();
        UIMainPopup.I?.ShowContent("Train");
        WndMgr.Show<UIGameChapter>();
        UIOverview.Restore();
        MapManager.I.PlayLevelBgm();
        if (!isSpecial) return;

        isSpecial = Level.IsLevelSpecialReady = false;
        WndMgr.Show<UISpecialLevelChapter>();
    }

    IEnumerator DoStartNext()
    {
        yield return Wait.EndOfFrame;
        Battle.BeginFight(BattleType.LEVEL, autoFight);
        WndMgr.Get<UILevelBlood>()?.Show();
    }

    /// <summary>The next fight has begun in the background.</summary>
    protected internal override void OnRefill(object? data)
    {
        StartSpawnCoolDown();
        if (isActive) ShowBattleBar();
    }

    void BindBattle()
    {
        aboveMainMenu =
        [
            .. new[] { "Layout", "Speed", "Auto" }.Select(_battleInObj.Get<RectTransform>).Select(node => (node, node.AnchoredPosition)),
        ];
        startBtnGo.SceneObject.OnClick(StartGameWar);
        speedBtn.OnClick(UIHelper.UnopenTips);
    }

    void UpdateStartLock() => startBtnGo.Grey = IsStartLocked;

    /// <summary>Tells the player when it is the city that stands in the way.</summary>
    bool MayStart()
    {
        if (IsStartLocked || Battle.IsInBattle || !Level.CanStart) return false;
        if (isSpecial || !SceneBattleManager.IsCityTooLow) return true;

        PopupManager.I.ShowDialog<UILevelLimit>(new UILevelLimit.CreateData { level = Stage });
        return false;
    }

    void StartGameWar()
    {
        if (IsStartLocked) BoardFeedback.Refuse(startBtnGo.Transform);
        if (uiBossCome.Active || !MayStart()) return;

        EndGuides();
        if (Level.GetLevelHeroCfgId() is > 0 and var heroId)
            Announce(heroId);
        else
            StartGame();
    }

    void Announce(int heroId)
    {
        _battleObj.Active = _returnBtn.Active = false;
        uiBossCome.Active = true;
        GameAudio.PlayAudioInQ5R8(AnnouncementSound);
        loadSkeletalAni(heroId);
        CheckUpdateMenuRootSwitch();
        announcing = Tween.Chain(
            Tween.Pause(StartAfterAnnouncement).OnEnd(StartAnnounced),
            Tween.Pause(AnnouncementSeconds - StartAfterAnnouncement).OnEnd(() => uiBossCome.Alive?.Active = false));
    }

    void loadSkeletalAni(int heroId)
    {
        var hero = CH<CR8Hero>.I(heroId);
        uiBossCome.Get<Text>("BG/Name").Value = hero == null ? "" : LocalizationMgr.Get(hero.Name);
        HeroFigure.Show(heroSkeletal, hero);
    }

    void StartAnnounced()
    {
        if (MayStart())
            StartGame();
        else
            ShowPreparation();
    }

    void EndAnnouncement()
    {
        announcing?.Kill();
        uiBossCome.Active = false;
    }

    void StartGame()
    {
        AnnounceHangUp();
        music.PlayBattleBgm();
        TryTriggerGuideFirstLevelBattleSpawnArmy();
        FormationViews.SwitchToBattlePerspective(ReportSpawnGuide);
        Battle.IsBackgroundBattle = false;
        Battle.BeginFight(isSpecial ? BattleType.SPECIAL_LEVEL : BattleType.LEVEL, autoFight);
        StartSpawnCoolDown();
        ShowBattleBar();
    }

    void ShowBattleBar()
    {
        _battleObj.Active = _returnBtn.Active = topResourceObj.Active = power.Active = false;
        _battleInObj.Active = true;
        ShowHeroButtons();
        pressedAt = null;
        CheckUpdateMenuRootSwitch();
        UpdateLevelInfo();
        UpdateSelfSpriteCount();
        UpdateEnemySpriteCount(countUp: false);
        RefreshHangUpAnimation();
        WndMgr.Get<UILevelBlood>()?.Show();
    }

    void ReturnToBattle()
    {
        Battle.IsBackgroundBattle = false;

        // A fight that is over has settled whether others follow it.
        if (Battle.SettlementData == null) InitHangUp();
        ShowBattleBar();
        if (Battle.SettlementData is { } result)
        {
            CloseSelf();
            if (Battle.FightType == BattleType.SPECIAL_LEVEL)
                WndMgr.Show<UISpecialSettlement>(result);
            else
                WndMgr.Show<UISettlement>(result);
            return;
        }

        music.PlayBattleBgm();
        if (!Battle.IsFighting) return;

        FightingCamController.I.StartDrag();
        if (Battle.IsNeedGuideExit) Battle.TimeCountdown(.15f, PauseGameWar);
        Battle.IsNeedGuideExit = false;
    }

    void CheckUpdateMenuRootSwitch()
    {
        foreach (var (node, place) in aboveMainMenu)
            node.AnchoredPosition = place + new Vector2(0, showMainMenuSwitch ? MainMenuHeight : 0);
        UIMainPopup.I?.SetMenuRootState(showMainMenuSwitch);
    }

    protected override void OnPausing()
    {
        EndAnnouncement();
        ClearGuideLevelBattleSpawnArmyAndHeroSkill();
    }

    protected override void ShowPause(bool isPaused)
    {
        base.ShowPause(isPaused);
        pressedAt = null;
    }

    protected override void QuitGameWar() => QuitLevel(true);

    void OnPlayEnding()
    {
        if (Battle.IsInBattle) QuitLevel(true);
    }

    void OnLevelBattleOver()
    {
        EndGuides();
        if (UIGuid.HaveWakeGuid()) WndMgr.Hide<UIGuid>();
    }
}
