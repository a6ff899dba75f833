namespace Logic;

// Sends the player's letters, and searches for recipients.
public sealed partial class LMail
{
    const int PlayerTemplate = 17111201;

    /// <summary>Sends a letter, and shows a toast with the result. If it was sent, stores a copy in the mailbox for sent letters.</summary>
    /// <param name="type">MailAddrUnion for a letter to members' alliance mailboxes, otherwise MailAddrPlayer.</param>
    public async Task<bool> SendMailReq(
        IReadOnlyCollection<long> targetIDs, string subhead, string content, MailAddrType type = MailAddrType.MailAddrPlayer)
    {
        var letter = Compose(subhead, content, type);
        var answer = await SDKMail.SendMail(CreateLetter(targetIDs, letter));
        if (!inited) return answer.Success;

        if (!answer.Success)
        {
            ShowError(answer);
            return false;
        }

        FloatTips.FloatKey("LC_MAIL_send_email_success");

        // Letters to the whole alliance would fill the list of recent recipients.
        if (type == MailAddrType.MailAddrPlayer) LMailSendRecent.I.AddRecent(targetIDs);
        await SDKMail.SendMail(CreateLetter([LPlayer.I.PlayerID], letter with { BoxID = (int)MailBoxTypeSent, Flags = 1 }));
        if (inited) MailBoxListReq();
        return true;
    }

    /// <summary>For letters to all members of the horde who meet certain conditions. The game offers no such conditions.</summary>
    public static void SendMailHordeFilterReq(IEnumerable<int> filters, string subhead, string content) => MessageMgr.Send(new SendMailReq
    {
        targetID = [LPlayer.I.Horde],
        mailHead = subhead,
        content = content,
        filters = [.. filters],
    });

    /// <summary>The answer fires <see cref="TEventType.MailQueryPlayerName"/>.</summary>
    public void QueryPlayerReq(string name) => MessageMgr.Send(new QueryPlayerReq { name = name });

    void SubscribeToReceivers() => MessageMgr.RegisterMsg<QueryPlayerAck>(this, OnPlayerFound, silentRefusal: true);

    static void OnPlayerFound(QueryPlayerAck answer) => EventMgr.FireEvent(TEventType.MailQueryPlayerName, answer.queryName, answer.result);

    static MailStruct CreateLetter(IEnumerable<long> receivers, MailInfo letter) =>
        new(Address(LPlayer.I.PlayerID), receivers.Select(Address), letter);

    static MailUserInfo Address(long playerId) => new(playerId, AppInfo.GameID ?? "");

    static MailInfo Compose(string subhead, string content, MailAddrType type)
    {
        var player = LPlayer.I;
        var title = new MailTitle
        {
            mailCfgID = PlayerTemplate,
            icon = new()
            {
                iconType = MailIconType.MailIconMail,
                cfgID = player.AvatarCfgID,
                useCustomHead = player.UseCustomHeadIcon,
                customHead = player.CustomPlayerHead,
            },
            headline = new()
            {
                args =
                [
                    new() { type = MailTextArgTypeUnionNickname, strv = LAllianceMgr.I.GetUnionNickName() },
                    new() { type = MailTextArgTypeString, strv = player.PlayerName },
                ],
            },
            subhead = ToMailText(subhead),
        };
        var body = new MailModules { items = [new() { mailModuleCfgID = MailModuleKind.Text, text = ToMailText(content) }] };
        return new(
            LMailTool.ObjectToByteBase64String(new MailAddr { typ = type, id = player.PlayerID }),
            LMailTool.ObjectToByteBase64String(title),
            LMailTool.ObjectToByteBase64String(body),
            (int)(type == MailAddrType.MailAddrUnion ? MailBoxTypeUnion : MailBoxTypePersonal));
    }

    static MailText ToMailText(string text) => new()
    {
        args = [new() { type = MailTextArgTypeString, strv = text }],
        fallbackText = text,
    };
}
