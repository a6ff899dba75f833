namespace Logic;

/// <summary>The people to whom this character wrote last, kept on the device.</summary>
public sealed class LMailSendRecent : SessionIns<LMailSendRecent>
{
    const int MAX_ID_CACHE = 50;
    const char Separator = '^';

    readonly List<long> m_RecentId = [.. KeyStore.GetString(Key).Split(Separator).Select(ReadId).Where(id => id != 0).Distinct()];

    /// <summary>The last one first.</summary>
    public IEnumerable<long> Ids => m_RecentId.AsEnumerable().Reverse();

    static string Key => $"{LPlayer.I.PlayerID}recent_send_index";

    public void Remember(IEnumerable<long> ids)
    {
        foreach (long id in ids)
        {
            m_RecentId.Remove(id);
            m_RecentId.Add(id);
        }
        if (m_RecentId.Count > MAX_ID_CACHE) m_RecentId.RemoveRange(0, m_RecentId.Count - MAX_ID_CACHE);

        KeyStore.Set(Key, string.Concat(m_RecentId.Select(id => $"{id}{Separator}")));
    }

    static long ReadId(string text) => long.TryParse(text, out long id) ? id : 0;
}
