namespace Plorn.Chat;

public sealed partial class ChatClient
{
    static readonly Dictionary<string, SessionInfo> noSessions = [];

    /// <summary>Off: the conversations are known until the program ends, and the file stays as it is.</summary>
    public bool SessionCacheEnable { get; set; } = true;

    /// <summary>The conversations by the address of the other side; none before the first login.</summary>
    public IReadOnlyDictionary<string, SessionInfo> GetSessionList() => sessions?.All ?? noSessions;

    public void UpdateMetaInSessionInfo(IReadOnlyDictionary<string, string> metas) => sessions?.SetMeta(metas);

    public void ClearLatestMessageInSession(string[] sessionIDs) => sessions?.ClearLatestMessage(sessionIDs);

    public void DeleteSession(string[] sessionIDs) => sessions?.Delete(sessionIDs);
}
