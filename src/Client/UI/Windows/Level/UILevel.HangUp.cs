using Dizi.Game.Data;
using UI.Utils;

namespace Dizi.UI;

// Hang-up: each fight is followed by the next without the player, for as many runs and as long as the server grants.
public sealed partial class UILevel
{
    public const string AutoHangUpPrefKey = "AutoHangUpFight";

    const int NeverChosen = -1;

    static bool FirstFlagAutoHangUp, FirstFlagAutoHangUpFloatTips;

    [PopupField("Root/BattleIn/HangUp")] SceneObject _hangUpBtn;
    [PopupField("Root/BattleIn/HangUp")] Image _hangUpImage;
    [PopupField("Root/BattleIn/HangUp/name_txt")] SceneObject _hangUpTitle;
    [PopupField("Root/BattleIn/HangUp/close_txt")] SceneObject _hangUpCloseText;
    [PopupField("Root/BattleIn/HangUp/level_num")] Text _hangUpCount;
    [PopupField("Root/BattleIn/HangUp/sp_tips_di_click")] SceneObject _hangUpTips;
    [PopupField("Root/BattleIn/HangUp/sp_tips_di_click/button")] SceneObject _hangUpTipsBtn;
    [PopupField("Root/BattleIn/HangUp/sp_tips_di_click/txt")] Text _hangUpTipsText;
    [PopupField("Root/BattleIn/HangUp/time_di")] SceneObject _hangUpTimeCD;
    [PopupField("Root/BattleIn/HangUp/time_di/time")] Text _hangUpTimeCDText;
    [PopupField("Root/BattleIn/Level/Auto_bg")] SceneObject _hangUpNodeAni;

    bool _autoHangUp;
    long shownHangUpSeconds;

    static LevelGameData Runs => GameData.LevelData;
    static bool CanHangUp => !Runs.HangUpExpired && Runs.HangUpLeftCount > 0;

    /// <summary>A player who has never chosen starts with hang-up on.</summary>
    static bool WantsHangUp()
    {
        int choice = GamePlayerPrefs.GetIntByRole(AutoHangUpPrefKey, NeverChosen);
        if (choice != NeverChosen || Runs.HangUpExpired || FirstFlagAutoHangUp) return choice == 1 && CanHangUp;

        FirstFlagAutoHangUp = true;
        GamePlayerPrefs.SetByRole(AutoHangUpPrefKey, CanHangUp);
        return CanHangUp;
    }

    void BindHangUp()
    {
        _hangUpBtn.OnClick(ToggleHangUp);
        _hangUpNodeAni.OnClick(ToggleHangUp);
        _hangUpTips.OnClick(HangUpTipsGoto);
    }

    void InitHangUp()
    {
        _hangUpBtn.Active = !_isSpecial && (MenuOepnUtils.CheckFuncOpenState("Unlock_Leve_Next") || !Runs.HangUpExpired);
        HideHangUpTips();
        SetEnableHangUp(_hangUpBtn.Active && (Level.IsAutoHangUpBattle || WantsHangUp()));
    }

    void ToggleHangUp()
    {
        bool isOn = CanHangUp && !_autoHangUp;
        if (!CanHangUp) ShowHangUpTips();
        if (isOn != _autoHangUp)
        {
            FloatTips.FloatKey(isOn ? "LC_Ai_Fight_Level_ON" : "LC_Ai_Fight_Level_OFF");
            GamePlayerPrefs.SetByRole(AutoHangUpPrefKey, isOn);
        }

        SetEnableHangUp(isOn);
    }

    void OnLevelHangUpNtf()
    {
        if (CanHangUp && !_isSpecial) _hangUpBtn.Active = true;
        CheckInterruptHangUp();
    }

    void CheckInterruptHangUp() => SetEnableHangUp(_autoHangUp && CanHangUp);

    void SetEnableHangUp(bool isOn)
    {
        _autoHangUp = Level.IsAutoHangUpBattle = isOn;
        if (isOn && Level.StartHangUpBattleLevel == 0) Level.BeginHangUpRun();

        SetEnableHangUpBtn(isOn);
        UpdateHangUpCount();
        UpdateHangUpExpireTimeCD();
        RefreshHangUpAnimation();
    }

    void SetEnableHangUpBtn(bool isOn)
    {
        _hangUpTitle.Active = _hangUpImage.Grey = !isOn && Runs.HangUpExpired;
        _hangUpCloseText.Active = !isOn && CanHangUp;
        _hangUpCount.SceneObject.Active = !_hangUpTitle.Active && !_hangUpCloseText.Active;
        _hangUpTimeCD.Active = CanHangUp && Runs.HangUpExpireTime != long.MaxValue;
    }

    void UpdateHangUpCount()
    {
        string used = UIHelper.Colored($"{Runs.HangUpMaxCount - Runs.HangUpLeftCount}", Runs.HangUpLeftCount > 0 ? "good" : "bad");
        _hangUpCount.Value = $"{used}/{(Runs.HangUpRests ? MetaConfig.AutoFightsPerDay : Runs.HangUpMaxCount)}";
    }

    void UpdateHangUpExpireTimeCD()
    {
        if (_hangUpTimeCD.Active && Runs.HangUpExpired) CheckInterruptHangUp();

        long seconds = (Runs.HangUpExpireTime - GameTime.Time) / 1000;
        if (!_hangUpTimeCD.Active || seconds == shownHangUpSeconds) return;

        shownHangUpSeconds = seconds;
        _hangUpTimeCDText.Value = global::UI.UIStringUtils.SecondsToDHMS(seconds);
    }

    void RefreshHangUpAnimation() => _hangUpNodeAni.Active = _autoHangUp;

    /// <summary>Once, so that nobody wonders why the fights go on by themselves.</summary>
    void AnnounceHangUp()
    {
        if (!_autoHangUp || FirstFlagAutoHangUpFloatTips) return;

        FirstFlagAutoHangUpFloatTips = true;
        FloatTips.FloatKey("LC_Ai_Fight_Level_ON");
    }

    /// <summary>Also a run that has stopped by itself has its sum still to come.</summary>
    void EndHangUpRun()
    {
        if (Level is { StartHangUpBattleLevel: > 0, ContinuousCountHangUpBattle: > 0 }) UISettlement.ShowHangUpTotalAward(true);
        Level.ResetHangUpRun();
        if (_autoHangUp) SetEnableHangUp(false);
    }

    void ShowHangUpTips()
    {
        BoardFeedback.Refuse();
        _hangUpTips.Active = true;
        _hangUpTipsBtn.Active = Runs.HangUpExpired;
        _hangUpTipsText.Value = LocalizationMgr.Get(
            Runs.HangUpExpired ? "Autoplay_Tips" : Runs.HangUpRests ? "Autoplay_Rest_Tips" : "Autoplay_Max_Tips");
    }

    void HideHangUpTips() => _hangUpTips.Active = false;

    void HangUpTipsGoto()
    {
        HideHangUpTips();
        if (_hangUpTipsBtn.Active && MenuOepnUtils.CheckFuncOpenState("Unlock_Shop_1", isShowFalseTips: true))
            ShopMgr.I.OpenGiftPanel(ShopTabEnum.MonthCard);
    }
}
