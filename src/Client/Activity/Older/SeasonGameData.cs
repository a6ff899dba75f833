namespace Game.Data;

/// <summary>The server's current season, which is always the first.</summary>
public sealed class SeasonGameData : SessionIns<SeasonGameData>
{
    public int SeasonId => 1;

    /// <summary>Always 0: no end is set.</summary>
    public long CurSeasonEndTs => 0;
    public long NextSeasonStartTs => 0;

    public int TryGetBuyCount(int id) => 0;
}
