using static Plorn.V3SDKManager;

namespace Logic;

// Groups whose members all receive the same letters. The player enters the chat room of each group.
public sealed partial class LMail
{
    static readonly string[] chatLogins = [InternalChatHandler.ChatHandlerOnLogin, InternalChatHandler.ChatHandlerOnReLogin];

    void SubscribeToGroups()
    {
        var service = V3SDKManager.Instance;
        foreach (string login in chatLogins) service.RegisterEvent(login, OnChatLogin, this);
        service.RegisterEvent(V3EventType.GroupMemberAdd, OnGroupJoined, this);
        service.RegisterEvent(V3EventType.NewMailToGroup, OnGroupMail, this);
    }

    async void OnChatLogin(object?[] args)
    {
        if (args is not [true, ..]) return;

        var answer = await SDKMail.GetMailBoxGroupList();
        if (!inited || !answer.Success) return;

        foreach (string room in answer.Members?.List("mail_group_list")?.OfType<string>() ?? [])
            LChat.I.EnterMucRoom(room);
    }

    static void OnGroupJoined(object?[] args)
    {
        if (args is [Payload { mailAnnouncePayloadValue.present_mail_group_jid: { Length: > 0 } room }, ..])
            LChat.I.EnterMucRoom(room);
    }

    /// <summary>Called when a group has received a letter. Copies it for the player.</summary>
    async void OnGroupMail(object?[] args)
    {
        if (args is not [long[] and [var group, var kind], ..]) return;

        var answer = await SDKMail.CopyMail(AppInfo.GameID ?? "", $"{kind}", $"{group}");
        if (inited && answer.Success) MailBoxListReq();
    }
}
