namespace Logic;

/// <summary>
/// Searches for a certain kind and level, independently of the search window. The callback receives the results, nearest first.
/// </summary>
public sealed class LSearchInterface : SessionIns<LSearchInterface>
{
    /// <summary>Kinds of <see cref="CSearch"/>: monsters, farms, woods and crystal.</summary>
    public enum SearchType { Barbarian = 131910, Food = 131920, Iron = 131922, Uranium = 131924 }

    /// <param name="onSearchFinished">Not called if the server refuses the search.</param>
    /// <returns>False if there is no such kind and level, or if another search is in progress.</returns>
    public bool Search(SearchType type, int level, Action<List<SearchResult>> onSearchFinished)
    {
        if (MessageMgr.IsAnswerPending(typeof(SearchMapUnitAck))) return false;
        if (CH<CSearch>.RawList().FirstOrDefault(row => row.SearchId == (int)type && row.Lvl == level) is not { } row) return false;

        MessageMgr.Ask(new SearchMapUnitReq { searchID = row.Id }, answer =>
        {
            if (answer.errCode != ErrCodeSuccess) return;

            var home = LPlayer.I.GetMainCityPosition();
            onSearchFinished([.. answer.results.OrderBy(found => Vector3.DistanceSquared(found.coord.WorldPosition, home))]);
        });
        return true;
    }
}
