using LevelGameData = Dizi.Game.Data.LevelGameData;

namespace Dizi.UI;

public sealed partial class UILevel
{
    public const string AutoHangUpPrefKey = "AutoHangUpFight";

    [PopupField("Root/BattleIn")] LevelHangUp hangUp;
}

/// <summary>
/// Automatic series: each fight is followed by the next without the player, up to the number and duration allowed by the server.
/// </summary>
public sealed class LevelHangUp(SceneObject root) : LevelPart(root)
{
    const int NotSet = -1;

    /// <summary>See <see cref="ApplyDefaultChoice"/>.</summary>
    static bool hasAppliedDefault;

    /// <summary>Whether a toast has already explained the automatic series since the program started.</summary>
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

    /// <summary>The stored choice: 1 for an automatic series, 0 against it, -1 if there is none yet.</summary>
    static int Choice => GamePlayerPrefs.GetIntByRole(UILevel.AutoHangUpPrefKey, NotSet);

    public void InitHangUp()
    {
        hangUpBtn.Active = !IsSpecial && (MenuOepnUtils.CheckFuncOpenState("Unlock_Leve_Next") || !Runs.HangUpExpired);
        hangUpTips.HideHangUpTips();
        if (hangUpBtn.Active && !Level.IsAutoHangUpBattle) ApplyDefaultChoice();
        SetEnableHangUp(hangUpBtn.Active && (Level.IsAutoHangUpBattle || (CanHangUp && Choice == 1)));
    }

    /// <inheritdoc cref="LevelHangUpTips.Fold"/>
    public bool FoldTips() => hangUpTips.Fold();

    /// <summary>Explains once that the next fight starts automatically.</summary>
    public void Announce()
    {
        if (!Level.IsAutoHangUpBattle || isAnnounced) return;

        isAnnounced = true;
        FloatTips.FloatKey("LC_Ai_Fight_Level_ON");
    }

    /// <summary>Ends the series and shows its total.</summary>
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
    /// Chooses for a player who has never made a choice: on if there are fights left, otherwise off. This only happens for one character
    /// per program start.
    /// </summary>
    static void ApplyDefaultChoice()
    {
        if (Choice != NotSet || Runs.HangUpExpired || hasAppliedDefault) return;

        hasAppliedDefault = true;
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

    /// <summary>Ends the automatic series if its fights or its time are used up.</summary>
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
        hangUpCount.Value = $"{UIHelper.Colored($"{used}", color)}/{Runs.DailyHangUpCount}";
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
