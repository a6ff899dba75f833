namespace Plorn.Chat;

public sealed partial class ChatClient
{
    static readonly Dictionary<string, SessionInfo> noSessions = [];

    bool keepsSessions = true;

    /// <summary>The conversations by the address of the other side; none before the first login.</summary>
    public IReadOnlyDictionary<string, SessionInfo> GetSessionList() => sessions?.All ?? noSessions;

    /// <summary>The conversations with players.</summary>
    public IReadOnlyDictionary<string, SessionInfo> GetPrivateSessionList() => SessionsWith(isRoom: false);

    /// <summary>The conversations in rooms.</summary>
    public IReadOnlyDictionary<string, SessionInfo> GetGroupSessionList() => SessionsWith(isRoom: true);

    /// <summary>While it is off, nothing is written to this device, and a login begins without the conversations of earlier days.</summary>
    public void SetSessionCacheEnable(bool enable)
    {
        keepsSessions = enable;
        sessions?.IsKept = enable;
    }

    public void UpdateMetaInSessionInfo(IReadOnlyDictionary<string, string> metas) => sessions?.SetMeta(metas);

    public void ClearLatestMessageInSession(string[] sessionIDs) => sessions?.ClearLatestMessage(sessionIDs);

    public void DeleteSession(string[] sessionIDs) => sessions?.Delete(sessionIDs);

    Dictionary<string, SessionInfo> SessionsWith(bool isRoom) =>
        GetSessionList().Where(session => ChatAddress.IsRoom(session.Key) == isRoom).ToDictionary();
}
