namespace Logic;

/// <summary>
/// A search of its own beside that of the search window: for one kind and level, whatever the player has chosen there. Whoever asks is told
/// what was found, the nearest first.
/// </summary>
public sealed class LSearchInterface : SessionIns<LSearchInterface>
{
    /// <summary>Kinds of <see cref="CSearch"/>: monsters, farms, woods and crystal.</summary>
    public enum SearchType { Barbarian = 131910, Food = 131920, Iron = 131922, Uranium = 131924 }

    Action<List<SearchResult>>? onFinished;

    /// <returns>False when nothing is of that kind and level, or another search isn't over yet.</returns>
    public bool Search(SearchType type, int level, Action<List<SearchResult>> onSearchFinished)
    {
        if (onFinished != null) return false;
        if (CH<CSearch>.RawList().FirstOrDefault(row => row.SearchId == (int)type && row.Lvl == level) is not { } row) return false;

        onFinished = onSearchFinished;
        MessageMgr.RegisterMsg<SearchMapUnitAck>(this, OnSearchAck);

        // An answer that went down with the connection won't come any more.
        EventMgr.RegisterEvent(TEventType.ReconnectResetLogic, () => onFinished = null, this);
        MessageMgr.Send(new SearchMapUnitReq { searchID = row.Id });
        return true;
    }

    void OnSearchAck(SearchMapUnitAck answer)
    {
        var asked = onFinished;
        onFinished = null;
        if (answer.errCode != ErrCodeSuccess) return;

        var home = LPlayer.I.GetMainCityPosition();
        asked?.Invoke([.. answer.results.OrderBy(found => Vector3.DistanceSquared(found.coord.WorldPosition, home))]);
    }
}
