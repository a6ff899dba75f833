namespace Logic;

[Later("Map")]
public sealed class LSearch : SessionIns<LSearch>
{
    public void Init() { }
    public void RefreshMaxLevel() { }
    public void SearchSummonRallyEnemy(SearchResult pos) { }
    public SearchItem? CurrItem => null;
    public bool NeedResearch { get; set; }
    public int Choose { get; set; }
    public int SearchLevel { get; set; }
    public void TrySearch() { }
}

[Later("Map")]
public sealed class SearchItem
{
    public CR8Search? Data => null;
}
