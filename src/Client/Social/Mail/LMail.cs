using System.Net.Sockets;

namespace Logic;

/// <summary>
/// The player's mail. Letters are stored by the mail service. Their number is checked every 30 seconds, and whenever a new letter is
/// likely. Rewards are claimed from the game server.
/// </summary>
public sealed partial class LMail : SessionIns<LMail>
{
    const int Interval = 30;

    /// <summary>Maximum number of letters in one request. Their ids are part of the URL, whose length is limited.</summary>
    const int MaxPerRequest = 1000;

    static readonly MailBoxType[] allMailBox = [.. Enum.GetValues<MailBoxType>().Where(box => box != MailBoxTypeErr)];

    readonly OrderedDictionary<MailBoxType, MailBoxCacheController> mailBoxData = [];
    bool inited;
    float secondsSinceHeartbeat;

    /// <summary>The tab last shown in the mail window, as a list of its mailboxes.</summary>
    public string CurrentMailBoxPage { get; set; } = "";

    public int NumUnreadMail => mailBoxData.Values.Sum(box => box.NumUnreadMail);

    /// <summary>Called when the character has been authorized by the platform.</summary>
    public void Init()
    {
        if (inited) return;

        inited = true;
        var savedMails = LMailHelper.LoadMails().ToLookup(mail => mail.Box);
        foreach (var box in allMailBox) mailBoxData[box] = new(box, [.. savedMails[box]]);

        SubscribeToGifts();
        SubscribeToGroups();
        SubscribeToReceivers();
        SubscribeToReports();

        // The outcome of a stage can cause a letter.
        MessageMgr.RegisterMsg<AdventureStageFinishAck>(this, _ => MailBoxListReq());
        V3SDKManager.Instance.RegisterEvent(V3SDKManager.V3EventType.RefreshMail, _ => MailBoxListReq(), this);
        GameServer.OnConnectResultEvent += OnConnected;
        FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, OnSecond);
        MailBoxListReq();
    }

    /// <summary>Returns the number for the mail button. Reports in folders don't count.</summary>
    public int GetMailRedPointNum() =>
        mailBoxData.Values.Where(box => box.m_MailType != MailBoxTypeFoldReport).Sum(box => box.NumUnreadMail);

    public MailBoxCacheController? GetMailBoxCacheController(MailBoxType box) => mailBoxData.GetValueOrDefault(box);

    public MailData? Find(long mailID) => mailBoxData.Values.Select(box => box.Find(mailID)).FirstOrDefault(mail => mail != null);

    /// <summary>Requests the number of letters in each mailbox. Missing letters are then loaded.</summary>
    public async void MailBoxListReq() => UpdateCounts(await SDKMail.RefreshMailNumber());

    public async void ReadMailReq(MailData mail)
    {
        if (!mail.isRead) GetMailBoxCacheController(mail.Box)?.OnMailRead();
        MarkRead(mail);
        NotifyChanged([mail.Box]);
        if ((await SDKMail.ReadMail(mail.mailID)).Success) MailBoxListReq();
    }

    /// <summary>Asks the service to delete letters. They are removed once it has confirmed that.</summary>
    public async void DelMailReq(IReadOnlyCollection<long> mailIds)
    {
        foreach (long[] some in mailIds.Chunk(MaxPerRequest).ToArray())
        {
            var answer = await SDKMail.DeleteMail(some);
            if (!inited) return;

            if (!answer.Success)
            {
                ShowError(answer);
                return;
            }

            RemoveMails(some);
        }
    }

    /// <summary>Moves a letter to the saved ones, which never expire, or back.</summary>
    public void ToggleKept(MailData mail) => MoveMailReq(mail, mail.isStar ? mail.Home : MailBoxTypeCollect);

    public async void MoveMailReq(MailData mail, MailBoxType target)
    {
        var answer = await SDKMail.MoveMail([mail.mailID], (int)target);
        if (!inited) return;

        if (!answer.Success)
        {
            ShowError(answer);
            return;
        }

        mail.isStar = target == MailBoxTypeCollect;
        if (mail.Box != target)
        {
            // Add the letter before removing it. If it weren't in any mailbox, its window would close.
            var source = GetMailBoxCacheController(mail.Box);
            GetMailBoxCacheController(target)?.Add(mail);
            source?.Remove([mail.mailID]);
        }

        NotifyChanged([target]);
    }

    protected override void OnSessionEnd()
    {
        inited = false;
        foreach (var box in mailBoxData.Values) box.Destroy();
        V3SDKManager.Instance.UnregisterEvent(this);
        foreach (string login in chatLogins) V3SDKManager.Instance.UnregisterEvent(login, this);
        GameServer.OnConnectResultEvent -= OnConnected;
    }

    /// <summary>
    /// Updates all mailboxes. Those missing in the response are empty. A failure changes nothing, or all letters would seem new next time.
    /// </summary>
    void UpdateCounts(HttpAnswer answer)
    {
        if (!inited || !answer.Success || answer.Members?.List("box_info") is not { } entries) return;

        List<JsonMembers> counts = [.. entries.Select(JsonMembers.Of).OfType<JsonMembers>()];
        foreach (var (type, box) in mailBoxData)
        {
            try
            {
                var own = counts.Find(entry => entry.Get("box", 0) == (int)type);
                box.OnMailRefresh(own?.Required<int>("total") ?? 0, own?.Required<int>("unread") ?? 0);
            }
            catch (FormatException fault)
            {
                D.Error("Mail Total Num Update failed,please check data type: {0}, {1}", type, fault.Message);
            }
        }
    }

    static void MarkRead(MailData mail)
    {
        mail.isRead = true;
        LMailHelper.SaveMail(mail);
    }

    void RemoveMails(IReadOnlyCollection<long> mailIDs)
    {
        foreach (var box in mailBoxData.Values) box.Remove(mailIDs);
    }

    void OnSecond(float seconds)
    {
        foreach (var box in mailBoxData.Values) box.FetchMissing();

        secondsSinceHeartbeat += seconds;
        if (secondsSinceHeartbeat < Interval) return;

        secondsSinceHeartbeat = 0;
        Beat();
    }

    async void Beat() => UpdateCounts(await SDKMail.HeartBeat());

    void OnConnected(SocketError result)
    {
        if (result != SocketError.Success) return;

        foreach (var box in mailBoxData.Values) box.Invalidate();
        MailBoxListReq();
    }

    static void NotifyChanged(IEnumerable<MailBoxType> boxes)
    {
        EventMgr.FireEvent(TEventType.MailListChange, boxes);
        EventMgr.FireEvent(TEventType.NumMailUnreadChanged);
    }

    /// <summary>Shows a toast with the reason for a refusal, or a general one if the response has no error code.</summary>
    static void ShowError(HttpAnswer answer)
    {
        int code = answer.Members?.Get("err", 0) ?? 0;
        if (code > 0)
            FloatTips.FloatMsg(GameUtils.GetErrorCodeLocalization((ErrCode)code));
        else
            FloatTips.FloatKey("Mail_service_away");
    }
}
