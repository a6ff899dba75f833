namespace UI;

/// <summary>Page with the alliance's fortresses, both built and available, and its altars.</summary>
sealed class TerritoryForts(SceneObject root) : WindowPart<UIAllianceWarTerritoryList>(root)
{
    const string Page = "PageFortress/";
    const string List = Page + "ScrollView/Viewport/Content/";
    const int PollInterval = 60;

    [PopupField(Page + "Top/Coordinate")] SceneObject firstPlaceLine;
    [PopupField(Page + "Top/Coordinate/Line/Text")] Text firstPlaceText;
    [PopupField(List + "Item")] SceneObject rowTemplate;
    [PopupField(List + "TerritoryTip")] SceneObject altars;

    readonly List<UIAllianceWarTerritoryFortressInfo> rows = [];
    AltarPanel altarPanel = null!;
    int secondsOpen;

    static LAllianceTerritoryBuilding Territory => LAllianceTerritoryBuilding.I;

    [PopupEvent(TEventType.UnionFortsInfo)]
    [PopupEvent(TEventType.UnionFortsInfoDel)]
    [PopupEvent(TEventType.AllianceInfoChange)]
    public void Refresh()
    {
        // An alliance without a fortress only sees the first one.
        foreach (var (place, row) in rows.Index())
        {
            row.Root.Active = place == 0 || Territory.HaveFort;
            row.Refresh();
        }

        // The top of the page shows the location of the first fortress.
        string? firstPlace = rows is [var first, ..] ? first.Place : null;
        firstPlaceLine.Active = firstPlace != null;
        firstPlaceText.Value = firstPlace ?? "";

        // After a fortress has fallen, the flags may still hold the land with the altars.
        altars.Active = Territory.HaveFort || Territory.Flags.Count > 0;
    }

    protected override void OnLoad()
    {
        foreach (var row in CH<CUnionTerritory>.RawList().Where(row => row.TerritoryType == UnionTerritoryType.Fort))
            rows.Add(new(rowTemplate.Clone(rowTemplate.Parent!), row, Window.ShowMap));
        rowTemplate.Active = false;

        firstPlaceText.SceneObject.OnClick(() => rows[0].GoThere());
        rootObj.Child(Page + "Top/Title/TipBtn").OnClick(() => UIAllianceWarTerritoryList.ExplainKind(UnionTerritoryType.Fort));
        altarPanel = new(altars, Window.FortDot);
    }

    protected override void OnShown()
    {
        secondsOpen = 0;
        Every(1, Tick);
    }

    protected override void OnHidden() => rows.ForEach(row => row.Clear());

    void Tick()
    {
        rows.ForEach(row => row.ShowProgress());
        altarPanel.ShowButton();

        // The server doesn't announce changes at the altars, so ask regularly.
        secondsOpen++;
        if (secondsOpen % PollInterval == 0) LAllianceAltar.I.ReqUnionAltar();
    }

    [PopupEvent(TEventType.UnionAltarAck)]
    [PopupEvent(TEventType.UnionAltarCollectAck)]
    void OnAltarsReceived() => altarPanel.Show();
}
