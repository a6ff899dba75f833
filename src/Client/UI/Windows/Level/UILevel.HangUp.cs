/*
 * Switches automatic repeat fights on and off and draws their button, run count and countdown. The
 * state lives twice, in autoHangUp and in Level.IsAutoHangUpBattle, and SetEnableHangUp sets both
 * and then redraws. InitHangUp picks the state during preparation, ToggleHangUp follows the
 * player's tap, and CheckInterruptHangUp drops it once the server's grant or the clock no longer
 * allows it. EndHangUpRun shows a run's total and clears the run.
 */
using Dizi.Game.Data;
using UI.Utils;

namespace Dizi.UI;

// Hang-up: each fight is followed by the next without the player, for as many runs and as long as the server grants.
public sealed partial class UILevel
{
    public const string AutoHangUpPrefKey = "AutoHangUpFight";

    const int NeverChosen = -1;

    /// <summary>
    /// Static, so reopening the screen neither applies the default again nor repeats the
    /// announcement.
    /// </summary>
    static bool firstFlagAutoHangUp, firstFlagAutoHangUpFloatTips;

    [PopupField("Root/BattleIn/HangUp")] SceneObject hangUpBtn;
    [PopupField("Root/BattleIn/HangUp")] Image hangUpImage;
    [PopupField("Root/BattleIn/HangUp/name_txt")] SceneObject hangUpTitle;
    [PopupField("Root/BattleIn/HangUp/close_txt")] SceneObject hangUpCloseText;
    [PopupField("Root/BattleIn/HangUp/level_num")] Text hangUpCount;
    [PopupField("Root/BattleIn/HangUp/sp_tips_di_click")] SceneObject hangUpTips;
    [PopupField("Root/BattleIn/HangUp/sp_tips_di_click/button")] SceneObject hangUpTipsBtn;
    [PopupField("Root/BattleIn/HangUp/sp_tips_di_click/txt")] Text hangUpTipsText;
    [PopupField("Root/BattleIn/HangUp/time_di")] SceneObject hangUpTimeCD;
    [PopupField("Root/BattleIn/HangUp/time_di/time")] Text hangUpTimeCDText;
    [PopupField("Root/BattleIn/Level/Auto_bg")] SceneObject hangUpNodeAni;

    bool autoHangUp;
    /// <summary>
    /// Last value written to the countdown, so that the call in each frame touches the text once a
    /// second.
    /// </summary>
    long shownHangUpSeconds;

    static LevelGameData Runs => LevelGameData.I;
    static bool CanHangUp => !Runs.HangUpExpired && Runs.HangUpLeftCount > 0;

    /// <summary>A player who has never chosen starts with hang-up on.</summary>
    static bool WantsHangUp()
    {
        int choice = GamePlayerPrefs.GetIntByRole(AutoHangUpPrefKey, NeverChosen);
        // A saved 1 counts while runs are left; with 0 left this returns false and the saved 1
        // stays. An expired grant returns before the default is stored, which leaves the choice
        // open for a later grant.
        if (choice != NeverChosen || Runs.HangUpExpired || firstFlagAutoHangUp) return choice == 1 && CanHangUp;

        firstFlagAutoHangUp = true;
        GamePlayerPrefs.SetByRole(AutoHangUpPrefKey, CanHangUp);
        return CanHangUp;
    }

    void BindHangUp()
    {
        hangUpBtn.OnClick(ToggleHangUp);
        hangUpNodeAni.OnClick(ToggleHangUp);
        hangUpTips.OnClick(HangUpTipsGoto);
    }

    void InitHangUp()
    {
        hangUpBtn.Active = !isSpecial && (MenuOepnUtils.CheckFuncOpenState("Unlock_Leve_Next") || !Runs.HangUpExpired);
        HideHangUpTips();
        // A run carried over from the last fight goes on without asking the preference. The
        // button's state must be set before this line reads it.
        SetEnableHangUp(hangUpBtn.Active && (Level.IsAutoHangUpBattle || WantsHangUp()));
    }

    void ToggleHangUp()
    {
        // Without a grant this is false, so a tap turns a running hang-up off, while a tap on one
        // already off shows the tips and saves nothing.
        bool isOn = CanHangUp && !autoHangUp;
        if (!CanHangUp) ShowHangUpTips();
        if (isOn != autoHangUp)
        {
            FloatTips.FloatKey(isOn ? "LC_Ai_Fight_Level_ON" : "LC_Ai_Fight_Level_OFF");
            GamePlayerPrefs.SetByRole(AutoHangUpPrefKey, isOn);
        }

        SetEnableHangUp(isOn);
    }

    void OnLevelHangUpNtf()
    {
        if (CanHangUp && !isSpecial) hangUpBtn.Active = true;
        CheckInterruptHangUp();
    }

    /// <summary>
    /// Can keep hang-up on or end it, but not start it. It redraws even when nothing changes, which
    /// brings new counts from the server onto the button.
    /// </summary>
    void CheckInterruptHangUp() => SetEnableHangUp(autoHangUp && CanHangUp);

    void SetEnableHangUp(bool isOn)
    {
        autoHangUp = Level.IsAutoHangUpBattle = isOn;
        // A start stage of 0 means that no run is recorded; enabling again during a run must not
        // begin another.
        if (isOn && Level.StartHangUpBattleLevel == 0) Level.BeginHangUpRun();

        SetEnableHangUpBtn(isOn);
        UpdateHangUpCount();
        UpdateHangUpExpireTimeCD();
        RefreshHangUpAnimation();
    }

    void SetEnableHangUpBtn(bool isOn)
    {
        // One of three labels shows: the title when off and expired, the close text when off with
        // runs left, otherwise the count.
        hangUpTitle.Active = hangUpImage.Grey = !isOn && Runs.HangUpExpired;
        hangUpCloseText.Active = !isOn && CanHangUp;
        hangUpCount.SceneObject.Active = !hangUpTitle.Active && !hangUpCloseText.Active;
        hangUpTimeCD.Active = CanHangUp && Runs.HangUpExpireTime != long.MaxValue;
    }

    void UpdateHangUpCount()
    {
        // With a maximum of 20 and 5 left, the used part reads 15.
        string used = UIHelper.Colored($"{Runs.HangUpMaxCount - Runs.HangUpLeftCount}", Runs.HangUpLeftCount > 0 ? "good" : "bad");
        hangUpCount.Value = $"{used}/{(Runs.HangUpRests ? MetaConfig.AutoFightsPerDay : Runs.HangUpMaxCount)}";
    }

    void UpdateHangUpExpireTimeCD()
    {
        // This calls back into the present method through SetEnableHangUp. It ends there because
        // an expired grant has by then made hangUpTimeCD inactive.
        if (hangUpTimeCD.Active && Runs.HangUpExpired) CheckInterruptHangUp();

        long seconds = (Runs.HangUpExpireTime - GameTime.Time) / 1000;
        if (!hangUpTimeCD.Active || seconds == shownHangUpSeconds) return;

        shownHangUpSeconds = seconds;
        hangUpTimeCDText.Value = global::UI.UIStringUtils.SecondsToDHMS(seconds);
    }

    void RefreshHangUpAnimation() => hangUpNodeAni.Active = autoHangUp;

    /// <summary>Once, so that nobody wonders why the fights go on by themselves.</summary>
    void AnnounceHangUp()
    {
        if (!autoHangUp || firstFlagAutoHangUpFloatTips) return;

        firstFlagAutoHangUpFloatTips = true;
        FloatTips.FloatKey("LC_Ai_Fight_Level_ON");
    }

    /// <summary>Also a run that has stopped by itself has its sum still to come.</summary>
    void EndHangUpRun()
    {
        // The total is asked for before the reset, while the run's start stage and fight count
        // still stand.
        if (Level is { StartHangUpBattleLevel: > 0, ContinuousCountHangUpBattle: > 0 }) UISettlement.ShowHangUpTotalAward(true);
        Level.ResetHangUpRun();
        // The saved preference is left alone, so the next InitHangUp may turn hang-up on again.
        if (autoHangUp) SetEnableHangUp(false);
    }

    void ShowHangUpTips()
    {
        BoardFeedback.Refuse();
        hangUpTips.Active = true;
        hangUpTipsBtn.Active = Runs.HangUpExpired;
        // Expiry is tested first, then rest, then the used-up maximum; the button to the shop
        // shows for expiry alone.
        hangUpTipsText.Value = LocalizationMgr.Get(
            Runs.HangUpExpired ? "Autoplay_Tips" : Runs.HangUpRests ? "Autoplay_Rest_Tips" : "Autoplay_Max_Tips");
    }

    void HideHangUpTips() => hangUpTips.Active = false;

    void HangUpTipsGoto()
    {
        HideHangUpTips();
        if (hangUpTipsBtn.Active && MenuOepnUtils.CheckFuncOpenState("Unlock_Shop_1", isShowFalseTips: true))
            ShopMgr.I.OpenGiftPanel(ShopTabEnum.MonthCard);
    }
}
