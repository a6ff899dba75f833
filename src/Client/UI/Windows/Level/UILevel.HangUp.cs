using Dizi.Game.Data;
using UI.Utils;

namespace Dizi.UI;

// Hang-up: each fight is followed by the next without the player, for as many runs and as long as the server grants.
public sealed partial class UILevel
{
    public const string AutoHangUpPrefKey = "AutoHangUpFight";

    const int NeverChosen = -1;

    static bool FirstFlagAutoHangUp, FirstFlagAutoHangUpFloatTips;

    [PopupField("Root/BattleIn/HangUp")] Image _hangUpImage;
    [PopupField("Root/BattleIn/HangUp/sp_tips_di_click")] SceneObject _hangUpTips;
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
        _hangUpImage.SceneObject.OnClick(ToggleHangUp);
        _hangUpTips.OnClick(HangUpTipsGoto);
    }

    void InitHangUp()
    {
        _hangUpImage.SceneObject.Active = !_isSpecial && (MenuOepnUtils.CheckFuncOpenState("Unlock_Leve_Next") || !Runs.HangUpExpired);
        _hangUpTips.Active = false;
        SetEnableHangUp(_hangUpImage.SceneObject.Active && (Level.IsAutoHangUpBattle || WantsHangUp()));
    }

    void ToggleHangUp()
    {
        bool isOn = CanHangUp && !_autoHangUp;
        if (!CanHangUp) ShowHangUpTips();
        if (isOn != _autoHangUp)
        {
            FloatTips.FloatMsg(LocalizationMgr.Get(isOn ? "LC_Ai_Fight_Level_ON" : "LC_Ai_Fight_Level_OFF"));
            GamePlayerPrefs.SetByRole(AutoHangUpPrefKey, isOn);
        }

        SetEnableHangUp(isOn);
    }

    void OnLevelHangUpNtf()
    {
        if (CanHangUp && !_isSpecial) _hangUpImage.SceneObject.Active = true;
        SetEnableHangUp(_autoHangUp && CanHangUp);
    }

    void SetEnableHangUp(bool isOn)
    {
        _autoHangUp = Level.IsAutoHangUpBattle = isOn;
        if (isOn && Level.StartHangUpBattleLevel == 0) Level.StartHangUpBattleLevel = Runs.CurrGameLevel;

        var button = _hangUpImage.SceneObject;
        bool isOver = !isOn && Runs.HangUpExpired, isOff = !isOn && CanHangUp;
        int used = Runs.HangUpMaxCount - Runs.HangUpLeftCount;
        button.Child("name_txt").Active = _hangUpImage.Grey = isOver;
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
        if (!_hangUpTimeCDText.SceneObject.Parent!.Active || seconds < 0 || seconds == shownHangUpSeconds) return;

        shownHangUpSeconds = seconds;
        _hangUpTimeCDText.Value = global::UI.UIStringUtils.SecondsToDHMS(seconds);
    }

    void RefreshHangUpAnimation() => _hangUpNodeAni.Active = _autoHangUp;

    /// <summary>Once, so that nobody wonders why the fights go on by themselves.</summary>
    void AnnounceHangUp()
    {
        if (!_autoHangUp || FirstFlagAutoHangUpFloatTips) return;

        FirstFlagAutoHangUpFloatTips = true;
        FloatTips.FloatMsg(LocalizationMgr.Get("LC_Ai_Fight_Level_ON"));
    }

    void EndHangUpRun()
    {
        if (!_autoHangUp) return;

        if (Level is { StartHangUpBattleLevel: > 0, ContinuousCountHangUpBattle: > 0, IsAutoHangUpBattle: true }) UISettlement.ShowHangUpTotalAward(true);
        (Level.StartHangUpBattleLevel, Level.ContinuousCountHangUpBattle) = (0, 0);
        SetEnableHangUp(false);
    }

    void ShowHangUpTips()
    {
        _hangUpTips.Active = true;
        _hangUpTips.Child("button").Active = Runs.HangUpExpired;
        _hangUpTips.Get<Text>("txt").Value = Runs.HangUpExpired ? LocalizationMgr.Get("Autoplay_Tips") : LocalizationMgr.Get("Autoplay_Max_Tips");
    }

    void HangUpTipsGoto()
    {
        _hangUpTips.Active = false;
        if (_hangUpTips.Child("button").Active && MenuOepnUtils.CheckFuncOpenState("Unlock_Shop_1", isShowFalseTips: true))
            ShopMgr.I.OpenGiftPanel(ShopTabEnum.MonthCard);
    }
}
