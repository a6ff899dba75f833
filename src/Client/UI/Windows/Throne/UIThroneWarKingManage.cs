namespace UI;

/// <summary>The king, with buttons for the court and the king's gifts. Four more buttons only announce later features.</summary>
[Beside(typeof(UIActivityMain))]
[Popup("KingWar/UIThroneManage")]
public sealed class UIThroneWarKingManage : BasePopup
{
    [PopupText("Root/Title/TitleText", "KingWar_Activity_Building_Name")] Text title;
    [PopupField("Root/Top/Flag")] Image flag;
    [PopupField("Root/Top/Time")] SceneObject time;
    [PopupField("Root/Top/Time/Text")] Text timeText;
    [PopupField("Root/Player/NoOne")] SceneObject nobody;
    [PopupField("Root/Player/Head_q5")] SceneObject head;
    [PopupField("Root/Player/Name")] Text kingName;
    [PopupField("Root/Player/Attack")] SceneObject power;
    [PopupField("Root/Player/Attack/Num")] Text powerText;

    static ThroneCityInfo? Throne => ThroneWarGameData.I.ThroneWarCityInfo;

    protected override void OnStart()
    {
        sceneObject.Child("Root/Title/BtnInfo")
            .OnClick(() => UIActivityRules.Explain("KingWar_Activity_Building_Name", "KingWar_Activity_Tips"));
        sceneObject.Child("Root/Player").OnClick(() => PopupManager.I.ShowDialog<UIThroneWarKingRecord>());
        head.OnClick(ShowKing);
        Bind("Offical", "KingWar_Manage_Btn_Offical", () => PopupManager.I.ShowPanel<UIThroneWarPositionList>());
        Bind("Gift", "KingWar_Manage_Btn_Gift", () => PopupManager.I.ShowPanel<UIThroneWarGiftList>());
        foreach (string later in (string[])["Medal", "Effect", "Privilege", "Info"])
            Bind(later, $"KingWar_Manage_Btn_{later}", () => FloatTips.FloatKey("Social_Media_Activity_More"));
    }

    protected override void OnOpenStart()
    {
        ShowAll();
        Every(1, ShowTime);
    }

    [PopupEvent(TEventType.ThroneWarUpdateKingInfo)]
    [PopupEvent(TEventType.ThroneWarUpdateInfo)]
    void ShowAll()
    {
        if (Throne is not { } throne) return;

        bool hasKing = throne.IsHaveKing;
        flag.Enabled = hasKing;
        if (hasKing && CH<CNationFlag>.I(throne.king.nationalFlag) is { } nation)
            UIHelper.SetImage(flag, nation.DisplayKey, "Flag");

        head.Active = hasKing;
        nobody.Active = !hasKing;
        power.Active = hasKing;
        kingName.Value = LThroneWar.KingOf(throne);
        if (hasKing)
        {
            new PlayerIconWidget(head).InitData(throne.king.head);
            powerText.Value = UIStringUtils.ExchangeCostValue(throne.king.power);
        }

        ShowTime();
    }

    void ShowTime()
    {
        time.Active = Throne is { SurplusActStatusTime: > 0 };
        if (time.Active) timeText.Value = ThroneTimes.NextPhaseText(Throne!);
    }

    void Bind(string name, string caption, Action open)
    {
        sceneObject.Get<Text>($"Root/Grid/{name}/Button/Text").Value = LocalizationMgr.Get(caption);
        sceneObject.Child($"Root/Grid/{name}").OnClick(() =>
        {
            GameAudio.PlayAudio(AudioID.UIGeneric);
            open();
        });
    }

    static void ShowKing()
    {
        if (Throne is { IsHaveKing: true } throne) UIOtherPlayerData.Open(throne.king.ID, overPanels: true);
    }
}
