using Dizi.Game.Data;
using UI.Utils;

namespace Dizi.UI;

// Hang-up: each fight is followed by the next without the player, for as many runs and as long as the server grants.
public sealed partial class UILevel
{
    public const string AutoHangUpPrefKey = "AutoHangUpFight";

    const int NeverChosen = -1;

    static bool hasChosenForPlayer, hasAnnouncedHangUp;

    [PopupField("Root/BattleIn/HangUp")] Image hangUpButton;
    [PopupField("Root/BattleIn/HangUp/sp_tips_di_click")] SceneObject hangUpTips;
    [PopupField("Root/BattleIn/HangUp/time_di/time")] Text hangUpClock;
    [PopupField("Root/BattleIn/Level/Auto_bg")] SceneObject hangUpBanner;

    bool autoHangUp;
    long shownHangUpSeconds;

    static LevelGameData Runs => GameData.LevelData;
    static bool CanHangUp => !Runs.HangUpExpired && Runs.HangUpLeftCount > 0;

    /// <summary>A player who has never chosen starts with hang-up on.</summary>
    static bool WantsHangUp()
    {
        int choice = GamePlayerPrefs.GetIntByRole(AutoHangUpPrefKey, NeverChosen);
        if (choice != NeverChosen || Runs.HangUpExpired || hasChosenForPlayer) return choice == 1 && CanHangUp;

        hasChosenForPlayer = true;
        GamePlayerPrefs.SetByRole(AutoHangUpPrefKey, CanHangUp);
        return CanHangUp;
    }

    void BindHangUp()
    {
        hangUpButton.SceneObject.OnClick(ToggleHangUp);
        hangUpTips.OnClick(HangUpTipsGoto);
    }

    void InitHangUp()
    {
        hangUpButton.SceneObject.Active = !isSpecial && (MenuOepnUtils.CheckFuncOpenState("Unlock_Leve_Next") || !Runs.HangUpExpired);
        hangUpTips.Active = false;
        SetEnableHangUp(hangUpButton.SceneObject.Active && (Level.IsAutoHangUpBattle || WantsHangUp()));
    }

    void ToggleHangUp()
    {
        bool isOn = CanHangUp && !autoHangUp;
        if (!CanHangUp) ShowHangUpTips();
        if (isOn != autoHangUp)
        {
            FloatTips.FloatMsg(LocalizationMgr.Get(isOn ? "LC_Ai_Fight_Level_ON" : "LC_Ai_Fight_Level_OFF"));
            GamePlayerPrefs.SetByRole(AutoHangUpPrefKey, isOn);
        }

        SetEnableHangUp(isOn);
    }

    void OnLevelHangUpNtf()
    {
        if (CanHangUp && !isSpecial) hangUpButton.SceneObject.Active = true;
        SetEnableHangUp(autoHangUp && CanHangUp);
    }

    void SetEnableHangUp(bool isOn)
    {
        autoHangUp = Level.IsAutoHangUpBattle = isOn;
        if (isOn && Level.StartHangUpBattleLevel == 0) Level.StartHangUpBattleLevel = Runs.CurrGameLevel;

        var button = hangUpButton.SceneObject;
        bool isOver = !isOn && Runs.HangUpExpired, isOff = !isOn && CanHangUp;
        int used = Runs.HangUpMaxCount - Runs.HangUpLeftCount;
        button.Child("name_txt").Active = hangUpButton.Grey = isOver;
        button.Child("close_txt").Active = isOff;
        button.Child("level_num").Active = !isOver && !isOff;
        button.Get<Text>("level_num").Value = $"{UIHelper.Colored($"{used}", Runs.HangUpLeftCount > 0 ? "good" : "bad")}/{Runs.HangUpMaxCount}";
        button.Child("time_di").Active = CanHangUp && Runs.HangUpExpireTime != long.MaxValue;
        UpdateHangUpExpireTimeCD();
        RefreshHangUpAnimation();
    }

    void UpdateHangUpExpireTimeCD()
    {
        long seconds = (Runs.HangUpExpireTime - GameTime.Time) / 1000;
        if (!hangUpClock.SceneObject.Parent!.Active || seconds < 0 || seconds == shownHangUpSeconds) return;

        shownHangUpSeconds = seconds;
        hangUpClock.Value = global::UI.UIStringUtils.SecondsToDHMS(seconds);
    }

    void RefreshHangUpAnimation() => hangUpBanner.Active = autoHangUp;

    /// <summary>Once, so that nobody wonders why the fights go on by themselves.</summary>
    void AnnounceHangUp()
    {
        if (!autoHangUp || hasAnnouncedHangUp) return;

        hasAnnouncedHangUp = true;
        FloatTips.FloatMsg(LocalizationMgr.Get("LC_Ai_Fight_Level_ON"));
    }

    void EndHangUpRun()
    {
        if (!autoHangUp) return;

        if (Level is { StartHangUpBattleLevel: > 0, ContinuousCountHangUpBattle: > 0, IsAutoHangUpBattle: true }) UISettlement.ShowHangUpTotalAward(true);
        (Level.StartHangUpBattleLevel, Level.ContinuousCountHangUpBattle) = (0, 0);
        SetEnableHangUp(false);
    }

    void ShowHangUpTips()
    {
        hangUpTips.Active = true;
        hangUpTips.Child("button").Active = Runs.HangUpExpired;
        hangUpTips.Get<Text>("txt").Value = Runs.HangUpExpired ? LocalizationMgr.Get("Autoplay_Tips") : LocalizationMgr.Get("Autoplay_Max_Tips");
    }

    void HangUpTipsGoto()
    {
        hangUpTips.Active = false;
        if (hangUpTips.Child("button").Active && MenuOepnUtils.CheckFuncOpenState("Unlock_Shop_1", isShowFalseTips: true))
            ShopMgr.I.OpenGiftPanel(ShopTabEnum.MonthCard);
    }
}
