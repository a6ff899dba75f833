using System.Text.RegularExpressions;

namespace UI;

/// <summary>Console page for granting assets. The id can be selected or typed, the amount is typed.</summary>
public sealed class UIGmItem : Component
{
    static readonly Dictionary<string, Func<IEnumerable<(int Id, string Name)>>> kinds = new()
    {
        ["Item"] = () => CH<CItem>.RawList().Select(row => (row.Id, row.Comment is "" ? row.Name : row.Comment)),
        ["Vm"] = () => CH<CVm>.RawList().Select(row => (row.Id, row.Comment is "" ? row.Name : row.Comment)),
        ["Rss"] = () => CH<CRss>.RawList().Select(row => (row.Id, row.Comment is "" ? row.Name : row.Comment)),
        ["Solider"] = () => CH<CArmy>.RawList().Select(row => (row.Id, LocalizationMgr.Get(row.Name))),
    };

    public InputField EditId, EditNum, EditSearch;
    public SceneObject BtnAdd, BtnSearch;

    /// <summary>The tabs, which are named after the types of assets.</summary>
    public SceneObject GoTab;
    public SkelnLoopListView GoPage;

    string kind = "Item";

    protected override void OnStart()
    {
        foreach (var tab in GoTab.Children) tab.OnClick(() => Show(tab.Name));
        BtnSearch.OnClick(() => Show(kind));
        BtnAdd.OnClick(() => GMGameData.SendPlayerGmCmd("addasset", kind.ToLowerInvariant(), EditId.Value, EditNum.Value));
        Show(kind);
    }

    void Show(string kindToShow)
    {
        kind = kindToShow;
        foreach (var tab in GoTab.Children) tab.Child("Chosen").Active = tab.Name == kind;

        var search = Pattern(EditSearch.Value);
        var all = kinds[kind]().Select(row => (row.Id, Label: $"{row.Id} {row.Name}"));
        var found = all.Where(row => search.IsMatch(row.Label)).ToList();
        GoPage.SetRows(found, (row, entry) =>
        {
            row.Get<Text>("Text1").Value = entry.Label;
            row.OnClick(() => EditId.Value = $"{entry.Id}");
        });
    }

    // Search literally for anything that isn't a valid or supported regular expression.
    static Regex Pattern(string search)
    {
        try
        {
            return new(search, RegexOptions.IgnoreCase | RegexOptions.NonBacktracking);
        }
        catch (Exception e) when (e is RegexParseException or NotSupportedException)
        {
            return new(Regex.Escape(search), RegexOptions.IgnoreCase);
        }
    }
}
