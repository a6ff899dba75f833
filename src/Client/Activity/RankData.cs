namespace Logic;

/// <summary>One ranking, as far as its pages have come.</summary>
public sealed class RankData
{
    /// <summary>The pages by their index, in the order in which they first came.</summary>
    public OrderedDictionary<int, List<RankItem>> Pages { get; } = [];

    /// <summary>The further pages that have been asked for.</summary>
    public HashSet<int> Asked { get; } = [];

    /// <summary>All pages, one after another.</summary>
    public IReadOnlyList<RankItem> Entries { get; private set; } = [];

    /// <summary>How many places the pages hold. Where somebody stands on two of them, that is more than there are entries.</summary>
    public int Places => Pages.Values.Sum(page => page.Count);

    public void Store(int index, IEnumerable<RankItem> entries)
    {
        Pages[index] = [.. entries.OrderBy(entry => entry.place)];

        // Between two pages somebody may have moved from one to the other.
        Entries = [.. Pages.Values.SelectMany(page => page).DistinctBy(entry => entry.ID)];
    }
}
