namespace UI;

public sealed class UIThroneTimeSetData : PopupData
{
    /// <summary>Start of the battle with the current delay, in milliseconds.</summary>
    public long startime;

    /// <summary>The current delay in hours.</summary>
    public int offsetTime;
}

/// <summary>Lets the king delay the next battle by a number of hours, and shows the resulting start in local time.</summary>
[Beside(typeof(UIActivityMain))]
[Popup("KingWar/UIThroneTimeSet")]
public sealed class UIThroneWarTimeSet : BasePopup
{
    const int MaxDigits = 2;
    const long Hour = TimeSpan.MillisecondsPerHour;

    [PopupText("Root/BG/Top/Title", "KingWar_Activity_Time_Setting_Title")] Text title;
    [PopupText("Root/BG/Time1/Title", "KingWar_Activity_Time_Setting_Content")] Text question;
    [PopupField("Root/BG/Time1/Date")] Text date;
    [PopupField("Root/BG/Time1/Num1/Text")] Text tens;
    [PopupField("Root/BG/Time1/Num2/Text")] Text units;
    [PopupText("Root/BG/Button/OkBtn/Text", "KingWar_Activity_Time_Setting_Btn")] Text okText;

    int hours;

    UIThroneTimeSetData Battle => (UIThroneTimeSetData)Data!;

    protected override void OnStart()
    {
        sceneObject.Child("Root/BG/Time1").OnClick(Edit);
        sceneObject.Child("Root/BG/Button/OkBtn").OnClick(() =>
        {
            LThroneWar.I.ReqThroneWarSetTimeOffset(hours);
            Close();
        });
    }

    protected override void OnOpenStart() => Show(Battle.offsetTime);

    void Show(int newHours)
    {
        hours = newHours;
        tens.Value = $"{newHours / 10}";
        units.Value = $"{newHours % 10}";

        long start = Battle.startime + (newHours - Battle.offsetTime) * Hour;
        date.Value = Skeln.Common.ConvertUnixTimeStampToDateTime(start).ToString("yyyy-MM-dd  HH:mm");
    }

    void Edit() => PopupManager.I.ShowDialog<UIPopInput>(new UIPopInputData
    {
        title = LocalizationMgr.Get("KingWar_Activity_Time_Setting_Title"),
        showText = LocalizationMgr.Get("KingWar_Activity_Time_Setting_Tips"),
        configCallBack = Take,
        tagInputLimitCallBack = (text, _, typed) => text.Length < MaxDigits ? typed : "",
    });

    void Take(string typed)
    {
        if (typed == "") return;

        if (UIInputUtils.CheckTextLegal(typed, 1, MaxDigits, UIInputUtils.ThroneWarTimeSetRegular) == UIInputUtils.Valid)
            Show(int.Parse(typed));
        else
            FloatTips.FloatKey("KingWar_Time_Set_Limit");
    }
}
