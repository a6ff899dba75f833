namespace Game.Data;

/// <summary>Which season the server is in. It stays in the first.</summary>
public sealed class SeasonGameData : SessionIns<SeasonGameData>
{
    public int SeasonId => 1;

    /// <summary>In milliseconds; 0 while no end is set.</summary>
    public long CurSeasonEndTs => 0;
    public long NextSeasonStartTs => 0;

    /// <summary>How often something of the season's store was bought.</summary>
    public int TryGetBuyCount(int id) => 0;
}
