namespace Logic;

/// <summary>Which head the lord of a city shows, as last seen there.</summary>
public sealed class OtherPlayerHeadCache : SessionIns<OtherPlayerHeadCache>
{
    readonly Dictionary<long, int> headCache = [];

    public void CachePlayerHead(long cityId, int headId) => headCache[cityId] = headId;

    /// <summary>0 for a city that was never seen.</summary>
    public int GetPlayerHead(long cityId) => headCache.GetValueOrDefault(cityId);
}
