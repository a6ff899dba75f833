using Method = Plorn.SDKCore.Method;
using Values = System.Collections.Generic.Dictionary<string, object?>;

namespace Plorn;

/// <summary>The mail service, which stores the letters of each character in mailboxes.</summary>
public static class SDKMail
{
    public static Task<HttpAnswer> ServerInfo() => Ask(Method.Get, "/info");

    /// <summary>The response contains the number of letters in each mailbox as "box_info".</summary>
    public static Task<HttpAnswer> RefreshMailNumber() => Ask(Method.Get, "/login");

    /// <summary>Like <see cref="RefreshMailNumber"/>, but for polling.</summary>
    public static Task<HttpAnswer> HeartBeat() => Ask(Method.Get, "/mail/polling");

    /// <summary>Gets the page of letters next to the given one, as "info" in the response.</summary>
    /// <param name="startMailID">For older letters, 0 means to start with the newest.</param>
    /// <param name="direction">True for newer letters, false for older ones.</param>
    /// <param name="numberOfPage">The requested number of letters.</param>
    public static Task<HttpAnswer> GetMailList(long startMailID, bool direction, int numberOfPage, int boxID, bool isDetail = true) =>
        Ask(Method.Get, isDetail ? "/mail/list/detail" : "/mail/list/brief", new()
        {
            ["start_nmid"] = startMailID,
            ["group_id"] = "",
            ["direction"] = Text(direction),
            ["page"] = numberOfPage,
            ["box_id"] = boxID,
        });

    public static Task<HttpAnswer> GetMailBoxGroupList() => Ask(Method.Get, "/mail/group/list");

    public static Task<HttpAnswer> DeleteMail(IEnumerable<long> ids) =>
        Ask(Method.Delete, "/mail", new()
        {
            ["del_relation"] = "true",
            ["gid_list"] = "",
            ["nmid_list"] = string.Join(',', ids),
        });

    public static Task<HttpAnswer> DeleteBoxMail(int boxID, bool reserveUnreadOrAttachmentUnfetched) =>
        Ask(Method.Delete, "/mail/box",
            new() { ["box_id"] = boxID, ["reserve_unread_or_attachment_unfetched"] = $"{reserveUnreadOrAttachmentUnfetched}" });

    public static Task<HttpAnswer> ReadMail(long mailID, bool markRead = true) =>
        Ask(Method.Put, "/mail/read", new() { ["nmid"] = mailID, ["mark_read"] = Text(markRead) });

    public static Task<HttpAnswer> ReadMails(IEnumerable<long> ids) =>
        Ask(Method.Put, "/mail/read/mark", new() { ["nmid_list"] = string.Join(',', ids) });

    public static Task<HttpAnswer> MoveMail(IEnumerable<long> ids, int boxID) =>
        Ask(Method.Put, "/mail/move", new()
        {
            ["nmid_list"] = string.Join(',', ids),
            ["box_id"] = boxID,
            ["reset_expire_after_seconds"] = 0,
        });

    /// <summary>Copies the letters of a group that the player has joined. The local server has none.</summary>
    public static Task<HttpAnswer> CopyMail(string fromGameId, string fromActualType, string fromActualId) =>
        Ask(Method.Put, "/mail/copy", new()
        {
            ["from_game_id"] = fromGameId,
            ["from_actual_type"] = fromActualType,
            ["from_actual_id"] = fromActualId,
            ["from_timestamp"] = 0,
        });

    public static Task<HttpAnswer> SendMail(MailStruct letter) => Ask(Method.Post, "/new/mail", new()
    {
        ["payload"] = letter.ToJson(),
        ["bundle_id"] = Foundation.BundleIdentifier(),
    });

    /// <summary>Sends a request. Fails if the response isn't an object or contains an "err".</summary>
    static async Task<HttpAnswer> Ask(Method method, string path, Values? fields = null)
    {
        var answer = await SDKCore.SendAsCharacter(Names.ServerName.Mailserver, path, method, fields);
        var members = answer.Success ? answer.Members : null;
        return answer with { Success = members != null && !members.Names.Contains("err") };
    }

    static string Text(bool value) => value ? "true" : "false";
}

/// <summary>A letter to be sent to the mail service.</summary>
public sealed record MailStruct(MailUserInfo senderInfo, IEnumerable<MailUserInfo> receivrInfoList, MailInfo mailInfo)
{
    internal string ToJson() => JsonMembers.Write(
        ("receivers", receivrInfoList.Select(receiver => receiver.ToJson()).ToList<object?>()),
        ("mail", mailInfo.ToJson()),
        ("sender", senderInfo.ToJson()));
}

public sealed record MailUserInfo(long userID, string gameID)
{
    internal Values ToJson() => new()
    {
        ["id"] = userID,
        ["type"] = 1,
        ["gameid"] = gameID,
        ["to"] = "",
        ["biuserid"] = "",
        ["notify_address"] = "",
    };
}

/// <summary>Sender, title and body are encoded in Base64.</summary>
public sealed record MailInfo(string From, string Title, string Body, int BoxID)
{
    /// <summary>1 for a letter that has been read. The local server ignores this.</summary>
    public int Flags { get; init; }

    internal Values ToJson() => new()
    {
        ["base"] = new Values
        {
            ["head"] = new Values { ["from"] = From, ["to"] = "", ["subject"] = Title },
            ["mid"] = 0,
            ["flags"] = Flags,
            ["type"] = 1,
            ["box_id"] = BoxID,
            ["group_id"] = null,
            ["relation_id"] = 0,
            ["create_time"] = 0,
        },
        ["brief"] = Title,
        ["body"] = Body,
        ["attr"] = "",
        ["extdata"] = "",
        ["expire"] = TimeSpan.SecondsPerDay,
        ["nlp_message"] = null,
    };
}
