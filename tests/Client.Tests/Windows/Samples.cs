namespace Client.Tests;

// The examples of docs/windows.md and docs/wide.md, one of each kind.

public sealed class UINoteData : PopupData
{
    public string words = "";
    public Action? onAgreed;
}

/// <summary>Shows a note, and calls back when the player agrees.</summary>
[Popup("Samples/Note")]
public sealed class UINote : BasePopup
{
    [PopupField("Root/Words")] Text words = null!;

    public override bool PopBackEnabled => true; // a click outside closes the popup

    UINoteData Note => (UINoteData)Data!;

    protected override void OnStart() => sceneObject.Child("Root/OKBtn").OnClick(Agree);

    protected override void OnDataReady() => words.Value = Note.words;

    [PopupEvent(TEventType.AllianceExitSuccess)]
    void OnAllianceLeft() => Close();

    void Agree()
    {
        var agreed = Note.onAgreed;
        Close();
        agreed?.Invoke();
    }
}

public sealed class UIRosterData : PopupData
{
    public IReadOnlyList<string> names = [];
    public Action<string>? onChosen;
}

/// <summary>Lets the player choose from a list of any length.</summary>
[Popup("Samples/Roster")]
public sealed class UIRoster : HistoricPopup
{
    [PopupField("Root/List")] SkelnLoopListView list = null!;

    UIRosterData Roster => (UIRosterData)Data!;

    protected override void OnShown() =>
        list.SetRows(Roster.names, root => new RosterRow(root, Choose), (row, name) => row.SetData(name));

    void Choose(string name) => Roster.onChosen?.Invoke(name);
}

/// <summary>One row. It is created once per object and refilled again and again.</summary>
public sealed class RosterRow(SceneObject root, Action<string> onChosen) : UIWidgetBase(root)
{
    [PopupField("Name")] Text label = null!;

    public void SetData(string name) => label.Value = name;

    protected override void OnInit() => rootObj.Child("GoBtn").OnClick(() => onChosen(label.Value));
}

/// <summary>The detail window that a row of the roster opens.</summary>
[Beside(typeof(UIRoster))]
[Popup("Samples/Note")]
public sealed class UIPerson : BasePopup
{
    public override bool PopBackEnabled => true;
}

/// <summary>The places on the map that the player has saved.</summary>
[Popup("Samples/Places")]
public sealed class UIPlaces() : ListPopup<CoordsFav>("Root/List", "Root/Empty")
{
    protected override IReadOnlyList<CoordsFav> Entries => [.. LFavorites.I.All];

    protected override void Ask() => LFavorites.I.ReqCoordsFavorites();

    protected override void Fill(SceneObject row, CoordsFav saved, int place) => row.Get<Text>("Name").Value = $"{place}. {saved.desc}";

    [PopupEvent(TEventType.CoordsFavoritesAck)]
    void OnPlaces() => ShowEntries();
}

[Popup("Samples/Note")]
public sealed class UIVisit : HistoricPopup
{
    [PopupField("Root")] VisitClock clock = null!;
}

/// <summary>Counts the seconds since the window was opened.</summary>
public sealed class VisitClock(SceneObject root) : WindowPart<UIVisit>(root)
{
    [PopupField("Words")] Text words = null!;

    float begin;

    protected override void OnShown()
    {
        begin = Clock.Time;
        Every(1, ShowTime);
        ShowTime();
    }

    void ShowTime() => words.Value = $"{Clock.Time - begin:0}";
}

public sealed class UIMarketData : PopupData
{
    public IReadOnlyList<string> today = [], tomorrow = [];
}

/// <summary>Today's goods, and on a wide page also tomorrow's.</summary>
[Popup("Samples/Market")]
public sealed class UIMarket : HistoricPopupLayer
{
    [PopupField("Today")] CardList today = null!;
    [PopupField("Tomorrow/List")] CardList tomorrow = null!;

    UIMarketData Market => (UIMarketData)Data!;

    protected override void OnShown() => ShowGoods();

    [PopupEvent(TEventType.ScreenLayoutChanged)]
    void ShowGoods()
    {
        Fill(today, Market.today);
        if (Columns.IsBroad(sceneObject)) Fill(tomorrow, Market.tomorrow);
    }

    static void Fill(CardList list, IReadOnlyList<string> goods) =>
        list.SetRows(goods, (card, name) => card.Get<Text>("Name").Value = name);
}

public sealed class UINoticeData : UIData
{
    public string words = "";
}

/// <summary>A notice that disappears when the player clicks outside it.</summary>
public sealed class UINotice : UIBase
{
    [PopupField("Root/Words")] Text words = null!;

    public override string assetPath => "Samples/Notice";

    public override EPopPanelType PopPanelType => EPopPanelType.PopUp;

    protected override void OnShown() => words.Value = ((UINoticeData)InitData!).words;
}
