namespace UI;

/// <summary>The alliance's rallies, with a second page for current battles.</summary>
[OverTab(ALLIANCE)]
[Beside(typeof(UIChat))]
[CloseOn(TEventType.AllianceExiting)]
[Popup("Mass/New/UIMassList", Level = UIWidgetType.WT_Layer)]
public sealed class UIRallyList : HistoricPopupLayer
{
    const int PollInterval = 10;

    [PopupField("Root/NoneTips")] Text noneTips;
    [PopupField("Root/NoBattles")] SceneObject noBattles;
    [PopupField("Root/Tab/tabs/tab1")] SkelnTab tab1;
    [PopupField("Root/AutomaticBtn")] AutoRallyButton autoRally;
    [PopupField("Root/MassList1")] ScrollViewPro rallyList;
    [PopupField("Root/BattleReport")] ScrollViewPro battleList;

    readonly Dictionary<SceneObject, UIRallyListItem> items = [];
    List<RallyBattleItemData> rallies = [];

    public override bool PopBackEnabled => true;

    public override bool IsSeeThrough => Screen.IsWide;

    protected override void OnLoad()
    {
        noneTips.Value = LocalizationMgr.Get("Alliance_Auto_Rally_Guide");
        sceneObject.Child("Root/NoneTips/CommonBtn").OnClick(() => PopupManager.I.ShowPanel<UIAutoRallymatic>());
        sceneObject.Child("Root/RecordBtn").OnClick(() => PopupManager.I.ShowPanel<UIRallyListBattleRecordPanel>());
        sceneObject.Child("Root/MassBtn").OnClick(() =>
        {
            Hide();
            TaskUtils.JumpToWorld(TaskUtils.MapSearch.RallyTargets);
        });
        tab1.Changed += _ => UpdateEmptyHint();
    }

    protected override void OnShown()
    {
        tab1.On = true;
        RallyGameData.I.RequestRallyList();
        AllianceWarRecordGameData.I.ReqPvpInfo();
        if (RallyOrders.CanAutoRally) MessageMgr.Send(new RallyAutoPanelReq());
        ShowRallies();
        ShowBattles();
        rallyList.tweenToIndex(0);
        battleList.tweenToIndex(0);

        int seconds = 0;
        Every(1, () =>
        {
            foreach (var item in items.Values) item.RefreshTime();

            // The server doesn't announce the start and end of battles, so ask regularly.
            if (++seconds % PollInterval == 0) AllianceWarRecordGameData.I.ReqPvpInfo();
        });
    }

    [PopupEvent(TEventType.AllianceRallyDataUpdate)]
    void ShowRallies()
    {
        rallies = [.. RallyGameData.I.GetAllRally().Select(rally => new RallyBattleItemData(rally)).Order()];
        rallyList.SetRows(rallies, (cell, battle) => FillRally(cell, battle.data), resetPos: false);
        UpdateEmptyHint();
    }

    [PopupEvent(TEventType.PvpInfoAck)]
    void ShowBattles()
    {
        var battles = AllianceWarRecordGameData.I.GetOngoingBattles();
        battleList.SetRows(battles,
            (cell, battle) => cell.Get<UIRallyBattleHistoryItem>("item").RefreshData(battle.ToRecord()), resetPos: false);
        UpdateEmptyHint();
    }

    void UpdateEmptyHint()
    {
        noneTips.SceneObject.Active = tab1.On && rallies.Count == 0;
        noBattles.Active = !tab1.On && AllianceWarRecordGameData.I.GetOngoingBattles() is [];
    }

    void FillRally(SceneObject cell, Rally rally) =>
        items.GetOrAdd(cell, static newCell => newCell.Get<UIRallyListItem>("Item")).RefreshTroop(rally);
}
