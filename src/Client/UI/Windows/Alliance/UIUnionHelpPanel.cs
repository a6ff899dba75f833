namespace UI;

/// <summary>Members who have asked for help. The player can help them one by one or all at once.</summary>
[OverTab(ALLIANCE)]
[Beside(typeof(UIChat))]
[CloseOn(TEventType.AllianceExiting)]
[Popup("AllianceHelp/UIAllianceHelp")]
public sealed class UIUnionHelpPanel : BasePopup
{
    [PopupField("Root/ScrollView")] ScrollViewPro listView;
    [PopupField("Root/Empty")] SceneObject emptyHint;
    [PopupField("Root/Button")] SceneObject helpAll;
    [PopupField("Root/Time")] SceneObject timeObj;
    [PopupField("Root/Time/Desc")] Text desc;
    [PopupField("Root/Time/Text")] Text time;
    [PopupField("Root/TopBar/TopResource")] TopResourceWidget topResBar;

    public override bool PopBackEnabled => true;

    protected override void OnStart()
    {
        helpAll.OnClick(LAllianceHelp.I.ReqHelpAll, unless: () => LAllianceHelp.I.HelpList.TrueForAll(LAllianceHelp.IsHelped) ? "" : null);
        sceneObject.Child("Root/EnergyBtn").OnClick(() => PopupManager.I.ShowPanel<UIUnionHelpSpeedUpPanel>());
    }

    protected override void OnOpenStart()
    {
        topResBar.SetData();
        LAllianceHelp.I.ReqUnionHelpList();
        MessageMgr.Send(new UnionHelpCountReq());
        Refresh();
        CountDown();
        Every(1, CountDown);
    }

    [PopupEvent(TEventType.UnionHelpListAck)]
    [PopupEvent(TEventType.UnionHelpNtf)]
    [PopupEvent(TEventType.UnionHelpAck)]
    [PopupEvent(TEventType.UnionHelpDelNtf)]
    [PopupEvent(TEventType.UnionHelpCountAck)]
    void Refresh()
    {
        var requests = LAllianceHelp.I.HelpList;
        listView.SetRows(requests, FillRow, resetPos: false);
        emptyHint.Active = requests is [];

        int ownRequestCount = LAllianceHelp.I.HelpedCount;
        timeObj.Active = ownRequestCount >= MetaConfig.AllianceHelpApplyTimes;
        desc.Value = LocalizationMgr.Format("Alliance_Help_Apply_Times", ownRequestCount, MetaConfig.AllianceHelpApplyTimes);
    }

    /// <summary>Shows the time left until the server's next day, when the player can ask for help again.</summary>
    void CountDown()
    {
        const long day = TimeSpan.MillisecondsPerDay;
        time.Value = UIHelper.GetFormatTime(day - GameTime.Time % day);
    }

    static void FillRow(SceneObject row, UnionHelpInfo request)
    {
        new PlayerIconWidget(row.Child("Head_q5")).InitData(request.head);
        row.Get<Text>("Name").Value = UIHelper.PlainName(request.head?.name);
        row.Get<Text>("Desc").Value = LocalizationMgr.Get("Alliance_Help_Request_Text");

        bool isHelped = LAllianceHelp.IsHelped(request);
        row.Child("Check").Active = isHelped;
        row.Child("Button").Active = !isHelped;
        row.Child("Button").OnClick(() => LAllianceHelp.I.ReqUnionHelp(request.ID));
    }
}
