namespace Plorn.Chat;

public sealed partial class ChatClient
{
    static readonly Dictionary<string, SessionInfo> noSessions = [];

    bool savesSessions = true;

    /// <summary>Returns all conversations by the address of the other side. Empty before the first login.</summary>
    public IReadOnlyDictionary<string, SessionInfo> GetSessionList() => sessions?.All ?? noSessions;

    /// <summary>Returns the conversations with individual players.</summary>
    public IReadOnlyDictionary<string, SessionInfo> GetPrivateSessionList() => SessionsWith(isRoom: false);

    /// <summary>Returns the conversations in rooms.</summary>
    public IReadOnlyDictionary<string, SessionInfo> GetGroupSessionList() => SessionsWith(isRoom: true);

    /// <summary>If disabled, conversations aren't stored on this device, and stored ones aren't loaded on login.</summary>
    public void SetSessionCacheEnable(bool enable)
    {
        savesSessions = enable;
        sessions?.IsKept = enable;
    }

    public void UpdateMetaInSessionInfo(IReadOnlyDictionary<string, string> metas) => sessions?.SetMeta(metas);

    public void ClearLatestMessageInSession(string[] sessionIDs) => sessions?.ClearLatestMessage(sessionIDs);

    public void DeleteSession(string[] sessionIDs) => sessions?.Delete(sessionIDs);

    Dictionary<string, SessionInfo> SessionsWith(bool isRoom) =>
        GetSessionList().Where(session => ChatAddress.IsRoom(session.Key) == isRoom).ToDictionary();
}
