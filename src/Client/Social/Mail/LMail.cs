using System.Net.Sockets;

namespace Logic;

/// <summary>
/// The player's mail. Letters lie at the mail service, which is asked for its counts every half minute and whenever something may have
/// come; what they bring is claimed at the game server.
/// </summary>
public sealed partial class LMail : SessionIns<LMail>
{
    const int Interval = 30;

    /// <summary>The letters that one request names. They stand in its address, which has no room for some thousands.</summary>
    const int MostAtOnce = 1000;

    static readonly MailBoxType[] allMailBox = [.. Enum.GetValues<MailBoxType>().Where(box => box != MailBoxTypeErr)];

    readonly OrderedDictionary<MailBoxType, MailBoxCacheController> mailBoxData = [];
    bool inited;
    float sinceBeat;

    /// <summary>The tab that the mail window showed last, by its boxes.</summary>
    public string CurrentMailBoxPage { get; set; } = "";

    public int NumUnreadMail => mailBoxData.Values.Sum(box => box.NumUnreadMail);

    /// <summary>Called when the character has signed in at the services, and again after a reconnect.</summary>
    public void Init()
    {
        if (inited) return;

        inited = true;
        var kept = LMailHelper.LoadMails().ToLookup(mail => mail.Box);
        foreach (var box in allMailBox) mailBoxData[box] = new(box, [.. kept[box]]);

        HearOfGifts();
        HearOfGroups();
        HearOfReceivers();
        HearOfReports();

        // Whoever has just fought may get a letter about it.
        MessageMgr.RegisterMsg<AdventureStageFinishAck>(this, _ => MailBoxListReq());
        V3SDKManager.Instance.RegisterEvent(V3SDKManager.V3EventType.RefreshMail, _ => MailBoxListReq(), this);
        GameServer.OnConnectResultEvent += OnConnected;
        FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, OnSecond);
        MailBoxListReq();
    }

    /// <summary>The number at the mail button. Reports in folders don't call for the player.</summary>
    public int GetMailRedPointNum() =>
        mailBoxData.Values.Where(box => box.m_MailType != MailBoxTypeFoldReport).Sum(box => box.NumUnreadMail);

    public MailBoxCacheController? GetMailBoxCacheController(MailBoxType box) => mailBoxData.GetValueOrDefault(box);

    public MailData? Find(long mailID) => mailBoxData.Values.Select(box => box.Find(mailID)).FirstOrDefault(mail => mail != null);

    /// <summary>Asks what the boxes hold; they fetch what they lack.</summary>
    public async void MailBoxListReq() => TakeCounts(await SDKMail.RefreshMailNumber());

    public async void ReadMailReq(MailData mail)
    {
        if (!mail.isRead) GetMailBoxCacheController(mail.Box)?.OnOneRead();
        MarkRead(mail);
        TellChanged([mail.Box]);
        if ((await SDKMail.ReadMail(mail.mailID)).Success) MailBoxListReq();
    }

    /// <summary>Asks the service to delete letters. They go when it has agreed.</summary>
    public async void DelMailReq(IReadOnlyCollection<long> mailIds)
    {
        foreach (long[] some in mailIds.Chunk(MostAtOnce).ToArray())
        {
            var answer = await SDKMail.DeleteMail(some);
            if (!inited) return;

            if (!answer.Success)
            {
                SayWhy(answer);
                return;
            }

            RemoveMails(some);
        }
    }

    /// <summary>Puts a letter among those that are kept, which never expire, or back.</summary>
    public void ToggleKept(MailData mail) => MoveMailReq(mail, mail.isStar ? mail.Home : MailBoxTypeCollect);

    public async void MoveMailReq(MailData mail, MailBoxType target)
    {
        var answer = await SDKMail.MoveMail([mail.mailID], (int)target);
        if (!inited) return;

        if (!answer.Success)
        {
            SayWhy(answer);
            return;
        }

        mail.isStar = target == MailBoxTypeCollect;
        if (mail.Box != target)
        {
            // The letter is added before it is removed: one that is missing from all boxes would lose its window.
            var source = GetMailBoxCacheController(mail.Box);
            GetMailBoxCacheController(target)?.Add(mail);
            source?.Remove([mail.mailID]);
        }

        TellChanged([target]);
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
    /// A box that isn't named is empty. A failure leaves all as it was: the next answer would announce everything as new.
    /// </summary>
    void TakeCounts(HttpAnswer answer)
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

        sinceBeat += seconds;
        if (sinceBeat < Interval) return;

        sinceBeat = 0;
        Beat();
    }

    async void Beat() => TakeCounts(await SDKMail.HeartBeat());

    void OnConnected(SocketError result)
    {
        if (result != SocketError.Success) return;

        foreach (var box in mailBoxData.Values) box.Doubt();
        MailBoxListReq();
    }

    static void TellChanged(IEnumerable<MailBoxType> boxes)
    {
        EventMgr.FireEvent(TEventType.MailListChange, boxes);
        EventMgr.FireEvent(TEventType.NumMailUnreadChanged);
    }

    /// <summary>Says in a toast why the service has refused. Without a code from the server it is a matter of the connection.</summary>
    static void SayWhy(HttpAnswer answer)
    {
        int code = answer.Members?.Get("err", 0) ?? 0;
        if (code > 0)
            FloatTips.FloatMsg(GameUtils.GetErrorCodeLocalization((ErrCode)code));
        else
            FloatTips.FloatKey("Mail_service_away");
    }
}
