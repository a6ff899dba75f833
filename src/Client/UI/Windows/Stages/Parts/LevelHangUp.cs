using LevelGameData = Dizi.Game.Data.LevelGameData;

namespace Dizi.UI;

public sealed partial class UILevel
{
    public const string AutoHangUpPrefKey = "AutoHangUpFight";

    [PopupField("Root/BattleIn")] LevelHangUp hangUp;
}

/// <summary>Hang-up: each fight is followed by the next without the player, for as many runs and as long as the server grants.</summary>
public sealed class LevelHangUp(SceneObject root) : LevelPart(root)
{
    const int NeverChosen = -1;

    /// <summary>See <see cref="ChooseByDefault"/>.</summary>
    static bool hasChosenByDefault;

    /// <summary>Since the program's start a toast has told that the fights go on by themselves.</summary>
    static bool isAnnounced;

    [PopupField("HangUp")] SceneObject hangUpBtn;
    [PopupField("HangUp")] Image hangUpImage;
    [PopupField("HangUp/name_txt")] SceneObject hangUpTitle;
    [PopupField("HangUp/close_txt")] SceneObject hangUpCloseText;
    [PopupField("HangUp/level_num")] Text hangUpCount;
    [PopupField("HangUp/time_di")] SceneObject countdown;
    [PopupField("HangUp/time_di/time")] Text countdownText;
    [PopupField("HangUp/sp_tips_di_click")] LevelHangUpTips hangUpTips;
    [PopupField("Level/Auto_bg")] SceneObject runningSign;

    long shownHangUpSeconds;

    static LevelGameData Runs => LevelGameData.I;
    static bool CanHangUp => !Runs.HangUpExpired && Runs.HangUpLeftCount > 0;

    /// <summary>What the player has chosen: 1 for hang-up, 0 against it.</summary>
    static int Choice => GamePlayerPrefs.GetIntByRole(UILevel.AutoHangUpPrefKey, NeverChosen);

    public void InitHangUp()
    {
        hangUpBtn.Active = !IsSpecial && (MenuOepnUtils.CheckFuncOpenState("Unlock_Leve_Next") || !Runs.HangUpExpired);
        hangUpTips.HideHangUpTips();
        if (hangUpBtn.Active && !Level.IsAutoHangUpBattle) ChooseByDefault();
        SetEnableHangUp(hangUpBtn.Active && (Level.IsAutoHangUpBattle || (CanHangUp && Choice == 1)));
    }

    /// <inheritdoc cref="LevelHangUpTips.Fold"/>
    public bool FoldTips() => hangUpTips.Fold();

    /// <summary>Says once that the fights go on by themselves, so that nobody wonders.</summary>
    public void Announce()
    {
        if (!Level.IsAutoHangUpBattle || isAnnounced) return;

        isAnnounced = true;
        FloatTips.FloatKey("LC_Ai_Fight_Level_ON");
    }

    /// <summary>Ends the run and shows its sum, even if it has stopped by itself before.</summary>
    public void EndRun()
    {
        if (Level is { StartHangUpBattleLevel: > 0, ContinuousCountHangUpBattle: > 0 })
            UISettlement.ShowHangUpTotalAward(isQuit: true);
        Level.ResetHangUpRun();
        SetEnableHangUp(false);
    }

    public override void OnPreparing()
    {
        if (Level.ContinuousCountHangUpBattle == 0) Level.ResetHangUpRun();
        InitHangUp();
    }

    public override void OnFightUpdate(float deltaTime)
    {
        bool hasJustExpired = countdown.Active && Runs.HangUpExpired;
        if (hasJustExpired) CheckInterruptHangUp();
        UpdateHangUpExpireTimeCD();
        hangUpTips.OnUpdate(deltaTime);
    }

    protected override void OnLoad()
    {
        hangUpBtn.OnClick(ToggleHangUp);
        runningSign.OnClick(ToggleHangUp);
    }

    /// <summary>
    /// Chooses for a player who never has: hang-up, if there are fights left. That is done for one character only until the program
    /// starts again. A player who turns to another has seen the button, and switches it on himself.
    /// </summary>
    static void ChooseByDefault()
    {
        if (Choice != NeverChosen || Runs.HangUpExpired || hasChosenByDefault) return;

        hasChosenByDefault = true;
        GamePlayerPrefs.SetByRole(UILevel.AutoHangUpPrefKey, CanHangUp);
    }

    void ToggleHangUp()
    {
        bool wasOn = Level.IsAutoHangUpBattle;
        bool isOn = CanHangUp && !wasOn;
        if (!CanHangUp) hangUpTips.ShowHangUpTips();
        if (isOn != wasOn)
        {
            FloatTips.FloatKey(isOn ? "LC_Ai_Fight_Level_ON" : "LC_Ai_Fight_Level_OFF");
            isAnnounced = true;
            GamePlayerPrefs.SetByRole(UILevel.AutoHangUpPrefKey, isOn);
        }

        SetEnableHangUp(isOn);
    }

    [PopupEvent(TEventType.LevelHangUpNtf)]
    void OnLevelHangUpNtf()
    {
        if (CanHangUp && !IsSpecial) hangUpBtn.Active = true;
        CheckInterruptHangUp();
    }

    /// <summary>Ends hang-up when its fights or its time are used up. It never begins again here, even if the server grants more.</summary>
    void CheckInterruptHangUp() => SetEnableHangUp(Level.IsAutoHangUpBattle && CanHangUp);

    void SetEnableHangUp(bool isOn)
    {
        Level.IsAutoHangUpBattle = isOn;
        if (isOn && Level.StartHangUpBattleLevel == 0) Level.BeginHangUpRun();

        SetEnableHangUpBtn(isOn);
        UpdateHangUpCount();
        UpdateHangUpExpireTimeCD();
        RefreshHangUpAnimation();
    }

    void SetEnableHangUpBtn(bool isOn)
    {
        bool isExpired = !isOn && Runs.HangUpExpired;
        bool isOffered = !isOn && CanHangUp;
        hangUpImage.Grey = isExpired;
        hangUpTitle.Active = isExpired;
        hangUpCloseText.Active = isOffered;
        hangUpCount.SceneObject.Active = !isExpired && !isOffered;
        countdown.Active = CanHangUp && Runs.HangUpExpireTime != long.MaxValue;
    }

    void UpdateHangUpCount()
    {
        int used = Runs.HangUpMaxCount - Runs.HangUpLeftCount;
        string color = Runs.HangUpLeftCount > 0 ? "good" : "bad";
        hangUpCount.Value = $"{UIHelper.Colored($"{used}", color)}/{Runs.HangUpCountOfDay}";
    }

    void UpdateHangUpExpireTimeCD()
    {
        long seconds = (Runs.HangUpExpireTime - GameTime.Time) / 1000;
        if (!countdown.Active || seconds == shownHangUpSeconds) return;

        shownHangUpSeconds = seconds;
        countdownText.Value = global::UI.UIStringUtils.SecondsToDHMS(seconds);
    }

    void RefreshHangUpAnimation() => runningSign.Active = Level.IsAutoHangUpBattle;
}
