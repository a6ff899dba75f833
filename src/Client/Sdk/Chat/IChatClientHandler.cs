using System.Xml.Linq;

namespace Plorn.Chat;

/// <summary>Callbacks of the chat client, which are called on the main thread. All methods are optional.</summary>
public interface IChatClientHandler
{
    void OnLogin(bool success, string message) { }
    void OnReLogin(bool success, string message) { }

    /// <summary>Called when the connection is lost. The client tries to restore it.</summary>
    void OnDisconnect() { }

    void OnSendMessageFailed(ChatMessage message, string errorMsg) { }

    /// <summary>Called when the client has sent the message.</summary>
    void OnSendMessageComplete(ChatMessage message) { }

    void OnReceiveMessage(ChatMessage message) { }
    void OnEnterMucRoom(string roomID, bool success, string errorMsg) { }
    void OnReEnterMucRoom(string roomID, bool success, string errorMsg) { }
    void OnLeaveMucRoom(string roomID, bool success, string errorMsg) { }
    void OnGetMucRoomMember(string roomID, MucRoomMemberInfo[] memberInfo, bool success, string errorMsg) { }
    void OnHistoryMessage(string with, ChatMessage[] messageList, bool success, string errorMsg) { }
    void OnReferenceMessage(string with, ChatMessage[] messageList, bool success, string errorMsg) { }
    void OnStickyAnnouncementMessage(string with, StickyAnnounceMsg? message, bool success, string errorMsg) { }

    /// <summary>Called when the latest message or the metadata of these conversations has changed.</summary>
    void OnSessionUpdate(string[] sessionIDs) { }

    /// <summary>Called when a new conversation has been added, or some have been removed.</summary>
    void OnSessionListUpdate() { }

    /// <summary>Called when the stored conversations have been loaded or can't be read.</summary>
    void OnSessionListInit(bool success, string message) { }

    void OnSendMessageFailedWithError(ChatMessage message, XElement? error) { }
    void OnSendMessageFailedWithMute(ChatMessage message, string errorMessage, XElement error) { }
    void OnActiveBlackList(bool hasBlackList, bool activedBlackList, string message) { }
    void OnGetBlackListCallBack(bool hasBlackList, List<string> characterList, string? message) { }
    void OnSetBlackListCallBack(bool success, List<string>? characterList, string message) { }
}
