using Dizi.Game.Data;
using Dizi.UI;
using AudioMgr = Dizi.AudioMgr;

namespace UI;

public sealed class UIMsgBoxsData : UIData
{
    public string topTitle = "", content = "", goodsBtnTitle = "";

    /// <summary>Run by the close button.</summary>
    public Action? cliclCallBack;

    /// <summary>Called by the action button, after the window has closed.</summary>
    public Action? clickGoodBtnCallBack;

    /// <summary>Whether the action shows an advert, which is only possible some time after the previous one.</summary>
    public bool isCountingDown;
}

/// <summary>The stages' own message box, with an action button and a close button.</summary>
public sealed class UIMsgBoxs : UIPopWinBase
{
    const int AdvertRow = 3;
    const float CloseSeconds = .2f;

    [PopupField("Root/Content")] Text content;
    [PopupField("Root/Button")] Image goodsBtn;
    [PopupField("Root/Button/Text")] Text goodBtnText;

    UIMsgBoxsData uiParam = new();

    /// <summary>Whether the window was opened during the pause after an advert and hasn't offered the next one since.</summary>
    bool isWaiting;

    public override string assetPath => "Common/MsgBox/UIMsgBox";

    static ServerGameData Record => ServerGameData.I;
    static CConfigDizi Adverts => TableSet.Current.Get<CConfigDizi>(AdvertRow);
    static long Now => Q5R8Config.I.Alive?.DomeIsNoNet == true ? GameTime.LocalTime : GameTime.Time;

    /// <summary>Time between two adverts, in milliseconds.</summary>
    static long Pause => Adverts.K3 * 1000L;

    static long MillisecondsLeft => Record.GetLastWatchAdsTimeStamp() + Pause - Now;

    static bool IsDailyLimitReached => Record.GetWatchAdsCount() >= Adverts.K2;

    public static bool IsAdsInCD() => MillisecondsLeft > 0;

    public static string GetLastLastCDString() => UIStringUtils.MSToFormateTime(MillisecondsLeft, isHideHour: true);

    /// <summary>Whether the last advert was today, in UTC.</summary>
    public static bool IsSameDay()
    {
        var lastAdvert = UIHelper.GetUtcDateTime(Record.GetLastWatchAdsTimeStamp());
        return lastAdvert.Date == UIHelper.GetUtcDateTime(Now).Date;
    }

    protected override void OnLoad()
    {
        sceneObject.Child("Root/Close").OnClick(Dismiss);
        goodsBtn.SceneObject.OnClick(Act);
    }

    protected override void OnShown()
    {
        if (InitData is not UIMsgBoxsData data)
        {
            D.Error("拿不到界面参数！！！");
            CloseSelf();
            return;
        }

        uiParam = data;
        SetTopTitle(uiParam.topTitle);
        content.Value = uiParam.content;
        ResetBtnTxtAndGray();
        if (uiParam.isCountingDown && IsAdsInCD()) StartWaiting();
        AudioMgr.Instance.Alive?.PlaySound(Dizi.GameAudioID.ui_panel_common_open);
    }

    void StartWaiting()
    {
        SetGray(true);

        // There is no countdown after the day's last advert. The button stays grey, although it works again after the pause.
        if (IsDailyLimitReached) return;

        goodBtnText.Value = GetLastLastCDString();
        Every(1, UpdateAdsTime);
    }

    void UpdateAdsTime()
    {
        if (!isWaiting) return;
        if (!IsSameDay()) Record.UpdateWatchAdsCount(0);

        if (IsSameDay() && IsAdsInCD())
            goodBtnText.Value = GetLastLastCDString();
        else
            ResetBtnTxtAndGray();
    }

    void ResetBtnTxtAndGray()
    {
        SetGray(false);
        goodBtnText.Value = uiParam.goodsBtnTitle;
    }

    void SetGray(bool isGray)
    {
        isWaiting = isGray;
        goodsBtn.Grey = isGray;
    }

    void Dismiss()
    {
        CloseSelf();
        uiParam.cliclCallBack?.Invoke();
    }

    void Act()
    {
        if (isWaiting && IsAdsInCD()) return;

        CloseSelf();
        if (uiParam.clickGoodBtnCallBack is { } action) Tween.Pause(CloseSeconds).Unscaled().OnEnd(action);
    }
}
