namespace Game.Data;

/// <summary>Requests for help in the alliance, and which of them the player has helped with.</summary>
public sealed class AllianceHelpGameData
{
    public Dictionary<long, UnionHelpInfo> HelpDic { get; } = [];

    /// <summary>When the player helped with each request, in milliseconds.</summary>
    public Dictionary<long, long> HelpedAt { get; } = [];

    /// <summary>How many times the player has asked for help today. Requests that ended without any help don't count.</summary>
    public int HelpedCount { get; set; }

    /// <summary>Whether the player's own request is open.</summary>
    public bool IsHelping { get; set; }

    public bool IsHelped(long id) => HelpedAt.ContainsKey(id);

    /// <param name="open">All open requests except those that the player has helped with, which stay listed for a while.</param>
    public void Replace(List<UnionHelpInfo> open)
    {
        Del([.. HelpDic.Keys.Where(id => !IsHelped(id))]);
        Update(open);
    }

    public void Update(IEnumerable<UnionHelpInfo> requests)
    {
        foreach (var request in requests) HelpDic[request.ID] = request;
    }

    /// <returns>The requests that were still known.</returns>
    public List<UnionHelpInfo> Help(List<long> ids)
    {
        List<UnionHelpInfo> helped = [.. ids.Where(HelpDic.ContainsKey).Select(id => HelpDic[id])];
        foreach (var request in helped) HelpedAt[request.ID] = GameTime.Time;
        return helped;
    }

    /// <summary>Clears the requests of the alliance that the player has left.</summary>
    public void ExitUnion()
    {
        HelpDic.Clear();
        IsHelping = false;
    }

    public void Del(List<long> ids)
    {
        foreach (long id in ids) HelpDic.Remove(id);
    }
}
