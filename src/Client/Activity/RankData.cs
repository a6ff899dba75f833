namespace Logic;

/// <summary>A ranking, with the pages received so far.</summary>
public sealed class RankData
{
    /// <summary>The pages by index, in the order in which they were first received.</summary>
    public OrderedDictionary<int, List<RankItem>> Pages { get; } = [];

    /// <summary>Indices of further pages that have been requested.</summary>
    public HashSet<int> RequestedPages { get; } = [];

    /// <summary>The entries of all pages, without duplicates.</summary>
    public IReadOnlyList<RankItem> Entries { get; private set; } = [];

    /// <summary>Number of places on all pages. Greater than the number of entries if an entry is on two pages.</summary>
    public int Places => Pages.Values.Sum(page => page.Count);

    public void SetPage(int index, IEnumerable<RankItem> entries)
    {
        Pages[index] = [.. entries.OrderBy(entry => entry.place)];

        // An entry can be on two pages if its place changed between the two requests.
        Entries = [.. Pages.Values.SelectMany(page => page).DistinctBy(entry => entry.ID)];
    }
}
