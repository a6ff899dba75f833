using Game.Level;

namespace Game.Sprite.Fight;

/// <summary>
/// Controls the levels of the merge field: starts and ends them, reports the results and continues with the next one. The other files of
/// this class contain the damage calculation and the visual effects.
/// </summary>
public sealed partial class FightManager : SessionIns<FightManager>
{
    /// <summary>Minimum time from the end of a level to the next.</summary>
    const float PauseSeconds = 2;

    /// <summary>How long to wait for the server's answer after that delay.</summary>
    const float AnswerTimeoutSeconds = 5;

    const float PollSeconds = .5f;

    readonly Dictionary<int, int> levelFailNum = [];
    NTimer.Timer? pause;

    /// <summary>True while no level is running. Projectiles that are still in the air do no damage then.</summary>
    public bool IsFightEnd { get; private set; } = true;

    /// <summary>The castle's merge level.</summary>
    public int TrainLevel => SkillGameData.I.MTechs.GetValueOrDefault(TechType.Castle)?.MergeLv ?? 0;

    static LevelGameData Levels => LevelGameData.I;

    /// <summary>The highest level to which soldiers can be merged.</summary>
    public int ComposeLevel() => LSkill.I.GetMaxMergeLevel();

    /// <summary>Starts the wave of the current level. Does nothing if it is already running or the player isn't in the field.</summary>
    public void StartLevelFight()
    {
        if (!FieldVisit.I.IsOn || !IsFightEnd) return;

        IsFightEnd = false;
        if (Levels.IsBossGameLevel && Levels.FieldLevel <= MetaConfig.BOSSyujingopen)
            RedCurtains.I.SetDanger(Danger.Boss, isActive: true);
        else
            EventMgr.FireEvent(TEventType.Close_Boss_Red);

        MapManager.I.PlayLevelBgm();
        GameLevelManager.I.StartLevel();
        LAdventure.I.StageStart();
        GuideConfig.DoTriigerGuide(TriggerGuideEnum.AtLevel, Levels.FieldLevel);
    }

    /// <summary>Called when a monster has reached the home. The level is lost, unless it allows more damage.</summary>
    public void MonsterArrivedLevelEnd(TActor monster)
    {
        if (monster.Data.IsDie) return;

        int attack = monster.Data.GetAttribute(SpriteConfig.SPRITE_ATK);
        monster.StateComp.Die(isKill: false);
        MapManager.I.PlayEggFrancture();
        if (Levels.IsLevelFail(attack)) LevelEnd(isWin: false);
    }

    public void LevelEnd(bool isWin)
    {
        if (IsFightEnd || !FieldVisit.I.IsOn) return;

        IsFightEnd = true;
        MapManager.I.PlayCloseMapDoorAnim();
        UIMainPopup.I?.HiddenFightBossBtn();
        InterstitialAdGameData.I.ShowAd();
        AdEventGameMgr.I.CheckOrClearAdEvent();
        ShowFightEndEffect(isWin);

        if (isWin)
            LevelWin();
        else
            LevelFail();
    }

    /// <summary>
    /// Aborts the current level and starts the next one. The server counts this as a victory, but only pays for killed monsters.
    /// </summary>
    public void FightBoss()
    {
        UIMainPopup.I?.HiddenFightBossBtn();
        AdEventGameMgr.I.CheckOrClearAdEvent();
        IsFightEnd = true;
        LAdventure.I.StageFinish(pass: true, Levels.FieldLevel + 1);
        Levels.NextGameLevel();
        Levels.CanGoNext = true;
        SetUpLevel();
        RunAfterPause(StartLevelFight);
    }

    /// <summary>
    /// Continues after a delay, once the server has answered the last report. If there is no answer in time, the game restarts. The timeout
    /// starts again when the connection has been lost.
    /// </summary>
    public void CountDownAndWaitAck(float seconds, float patience, Action then)
    {
        float waited = 0;
        NTimer.TickNoPool(ref pause, NTimer.INF, PollSeconds, Poll);

        void Poll()
        {
            waited += PollSeconds;
            if (waited < seconds) return;

            if (!LAdventure.I.WaitingForAck)
            {
                NTimer.SafeDestroy(ref pause);
                ReconnectManager.I.ShowNetReconnectMark(false);
                then();
            }
            else if (!GameServer.IsConnected || GameReconnectState.IsReconnecting)
            {
                waited = seconds;
            }
            else if (waited >= seconds + patience)
            {
                NTimer.SafeDestroy(ref pause);
                FloatTips.FloatKey("LC_MENU_server_disconnected_desc");
                Main.ReStart();
            }
            else
            {
                ReconnectManager.I.ShowNetReconnectMark(true);
            }
        }
    }

    /// <summary>Ends any level without a result.</summary>
    public void ResetLevel()
    {
        NTimer.SafeDestroy(ref pause);
        levelFailNum.Clear();
        IsFightEnd = true;
        ClearEndEffects();
    }

    protected override void OnSessionEnd() => ResetLevel();

    void LevelWin()
    {
        EventMgr.FireEvent(TEventType.Close_Boss_Red);

        int level = Levels.FieldLevel;
        bool isBoss = Levels.IsBossGameLevel;
        bool goesOn = Levels.CanGoNext || isBoss;
        LAdventure.I.StageFinish(pass: true, goesOn ? level + 1 : level);
        Report("Fight Win", level);
        EventMgr.FireEvent(TEventType.MainCityFightSuccess);

        if (isBoss)
        {
            RunAfterPause(FieldVisit.I.Leave);
            return;
        }

        if (goesOn)
            Levels.NextGameLevel();
        else
            CountFailure(level);

        SetUpLevel();
        RunAfterPause(() =>
        {
            StartLevelFight();
            if (!goesOn) UIMainPopup.I?.ShowFightBossBtn();
        });
    }

    void LevelFail()
    {
        int level = Levels.FieldLevel;
        bool offersReturn = !Levels.IsPreBossGameLevel;
        bool isStuck = IsStuck(level, failures: CountFailure(level));

        var home = HomeGameData.I;
        if (home.HomeHp > 0) home.HomeHp--;

        Levels.CanGoNext = false;
        LAdventure.I.StageFinish(pass: false, Levels.PreGameLevel);
        Levels.LastGameLevel();
        Report("Fight Fail", Levels.FieldLevel);

        if (home.HomeHp < 1)
        {
            FloatTips.FloatKey("Field_nest_fallen");
            RunAfterPause(FieldVisit.I.Leave);
            return;
        }

        SetUpLevel();
        RunAfterPause(() =>
        {
            StartLevelFight();
            if (!offersReturn) return;

            UIMainPopup.I?.ShowFightBossBtn();
            if (isStuck) FieldHints.PointAtBossButton();
        });
    }

    void RunAfterPause(Action then) => CountDownAndWaitAck(PauseSeconds, AnswerTimeoutSeconds, then);

    /// <summary>Counts another fight at the level that hasn't led to the next one, and returns the total.</summary>
    int CountFailure(int level) => levelFailNum[level] = levelFailNum.GetValueOrDefault(level) + 1;

    /// <summary>Whether to show the player how to return to the failed level.</summary>
    static bool IsStuck(int level, int failures)
    {
        int patience = MetaConfig.Challenge_guid[0];
        int firstLevelWithoutHelp = MetaConfig.Challenge_guid[1];
        return failures > patience && level < firstLevelWithoutHelp;
    }

    static void SetUpLevel()
    {
        GameLevelManager.I.ResetAllSprite(Levels.FieldLevel);
        GameLevelManager.I.Soldier?.UpdateLevelInfo(Levels.FieldLevel);
        UIMainPopup.I?.ShowFieldLevels();
    }

    static void Report(string controlId, int level) =>
        BILog.UserEvent(controlId, new JsonBIObj("currentLevel", $"{level}"), isModuleBI: false);
}
