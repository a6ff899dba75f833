namespace Logic;

[Later("Map")]
public sealed class LSearch : Ins<LSearch>
{
    public void Init() { }
    public void DeInit() { }
    public void RefreshMaxLevel() { }
    public void SearchSummonRallyEnemy(SearchResult pos) { }
}
