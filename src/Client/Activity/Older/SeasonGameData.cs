namespace Game.Data;

/// <summary>The server's current season, which is always the first.</summary>
public sealed class SeasonGameData : SessionIns<SeasonGameData>
{
    public int SeasonId => 1;

    /// <summary>In milliseconds; 0 while no end is set.</summary>
    public long CurSeasonEndTs => 0;
    public long NextSeasonStartTs => 0;

    /// <summary>How many times the player has bought an item in the season's store.</summary>
    public int TryGetBuyCount(int id) => 0;
}
