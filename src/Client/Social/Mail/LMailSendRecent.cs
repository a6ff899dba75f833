namespace Logic;

/// <summary>The character's most recent mail recipients. Stored on this device.</summary>
public sealed class LMailSendRecent : SessionIns<LMailSendRecent>
{
    const int MAX_ID_CACHE = 50;
    const char Separator = '^';

    readonly List<long> recentId = [.. KeyStore.GetString(Key).Split(Separator).Select(ReadId).Where(id => id != 0).Distinct()];

    /// <summary>Latest first.</summary>
    public IEnumerable<long> Ids => recentId.AsEnumerable().Reverse();

    static string Key => $"{LPlayer.I.PlayerID}recent_send_index";

    public void AddRecent(IEnumerable<long> ids)
    {
        foreach (long id in ids)
        {
            recentId.Remove(id);
            recentId.Add(id);
        }

        if (recentId.Count > MAX_ID_CACHE) recentId.RemoveRange(0, recentId.Count - MAX_ID_CACHE);

        KeyStore.Set(Key, string.Concat(recentId.Select(id => $"{id}{Separator}")));
    }

    static long ReadId(string text) => long.TryParse(text, out long id) ? id : 0;
}
