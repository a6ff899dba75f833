using Plorn;

namespace Logic;

/// <summary>One mail box: what the service counts in it, and its letters, which are fetched page by page until all are there.</summary>
public sealed class MailBoxCacheController(MailBoxType type)
{
    /// <summary>A row of the mail list: one letter, or a folder with all reports of a kind.</summary>
    public sealed class MailItem(int foldType)
    {
        /// <summary>0 for a single letter.</summary>
        public int foldType { get; } = foldType;

        public bool mIsExpand { get; set; }

        /// <summary>The newest first.</summary>
        public List<MailData> mails { get; } = [];
    }

    enum Fetch
    {
        /// <summary>Nothing is missing, as far as the counts tell.</summary>
        Nothing,
        Newer,
        Older,

        /// <summary>Letters have gone elsewhere: all are read again, and until then the old list stays.</summary>
        Anew,
    }

    const int pageSize = 20, NeverShown = 17111501, OpensByItself = 639;

    readonly Dictionary<int, MailItem> folders = [];
    readonly Dictionary<long, MailData> known = [];
    List<MailData> mails = [];
    List<MailItem>? entries;
    Fetch missing;
    bool isAsking, isReadAnew, isKnown, isClosed;
    int total;

    public MailBoxType m_MailType => type;

    /// <summary>The newest first.</summary>
    public IReadOnlyList<MailData> Mails => mails;

    /// <summary>As the service counts them; letters that the player has sent count as read.</summary>
    public int NumUnreadMail { get; private set; }

    public int NumUnreadMailByDatalist => type == MailBoxType.MailBoxTypeSent ? 0 : mails.Count(mail => !mail.isRead);
    public int NumLocalMail => mails.Count;
    public bool LocalMailHaveAttachmentOrUnRead => mails.Exists(mail => !mail.isRead || mail.HasGiftsWaiting);

    /// <summary>Folders first, then letters, the newest at the top.</summary>
    public IReadOnlyList<MailItem> MailHeads => entries ??= MakeEntries();

    bool IsComplete => mails.Count == total && NumUnreadMail == NumUnreadMailByDatalist;

    public MailData? Find(long mailID) => mails.Find(mail => mail.mailID == mailID);

    public int GetMailListIndex(long mailID) => mails.FindIndex(mail => mail.mailID == mailID);

    internal void Destroy() => isClosed = true;

    /// <summary>The box's entry in an answer that counts letters.</summary>
    internal void OnMailRefresh(int newTotal, int newUnread)
    {
        if (type == MailBoxType.MailBoxTypeSent) newUnread = 0;
        bool hasNew = isKnown && newTotal > total;
        bool isUnreadChanged = newUnread != NumUnreadMail;
        bool isChanged = !isKnown || newTotal != total || isUnreadChanged;
        total = newTotal;
        NumUnreadMail = newUnread;
        isKnown = true;

        if (isChanged && !IsComplete)
        {
            isReadAnew = false;
            missing = total < mails.Count ? Fetch.Anew : mails is [] ? Fetch.Older : Fetch.Newer;
        }

        if (hasNew) EventMgr.FireEvent(TEventType.MailNewMail, new[] { type }.AsEnumerable());
        if (isUnreadChanged) EventMgr.FireEvent(TEventType.NumMailUnreadChanged);
        FetchMissing();
    }

    /// <summary>Goes on until all is there. After a failure the next second tries again.</summary>
    internal void FetchMissing()
    {
        if (!isAsking && missing != Fetch.Nothing) FetchPages();
    }

    internal void Add(MailData mail)
    {
        mail.Box = type;
        known[mail.mailID] = mail;
        mails.Add(mail);
        total++;
        LMailHelper.SaveMail(mail);
        SortAndTell();
    }

    /// <summary>Gives those that it held.</summary>
    internal List<MailData> Remove(IReadOnlyCollection<long> ids)
    {
        var removed = mails.FindAll(mail => ids.Contains(mail.mailID));
        if (removed is []) return removed;

        mails.RemoveAll(removed.Contains);
        total -= removed.Count;
        foreach (var mail in removed)
        {
            known.Remove(mail.mailID);
            LMailHelper.DelMail(mail.mailID);
        }
        SortAndTell();
        return removed;
    }

    async void FetchPages()
    {
        isAsking = true;
        try
        {
            while (missing != Fetch.Nothing && await FetchPage()) { }
        }
        finally
        {
            isAsking = false;
        }
    }

    async Task<bool> FetchPage()
    {
        var asked = missing;
        long start = asked switch
        {
            Fetch.Newer => mails[0].mailID,
            Fetch.Older when mails is [.., var oldest] => oldest.mailID,
            _ => 0,
        };
        var answer = await SDKMail.GetMailList(start, asked == Fetch.Newer, pageSize, (int)type);
        if (isClosed || !answer.Success || answer.Members?.List("info") is not { } page) return false;

        if (asked == Fetch.Anew) mails = [];
        Merge([.. page.Select(letter => PlornMailStruct.Read(letter, type)).OfType<MailData>()]);

        // The counts may have changed meanwhile, and with them what is missing.
        if (asked == missing) missing = FetchAfter(asked, isLast: page.Count < pageSize);
        return true;
    }

    Fetch FetchAfter(Fetch asked, bool isLast)
    {
        if (asked == Fetch.Anew) isReadAnew = true;
        if (!isLast) return asked == Fetch.Newer ? Fetch.Newer : Fetch.Older;
        if (IsComplete) return Fetch.Nothing;
        if (asked == Fetch.Newer && mails.Count < total) return Fetch.Older;

        // Once: what the service counts and never hands out isn't asked for again until the counts change.
        return isReadAnew ? Fetch.Nothing : Fetch.Anew;
    }

    void Merge(List<MailData> page)
    {
        var unwanted = page.FindAll(IsUnwanted);
        if (unwanted is [_, ..]) LMail.I.DelMailReq(unwanted.ConvertAll(mail => mail.mailID));

        foreach (var mail in page.Except(unwanted))
        {
            if (!known.TryAdd(mail.mailID, mail)) known[mail.mailID].Take(mail);
            if (Find(mail.mailID) == null) mails.Add(known[mail.mailID]);
        }
        SortAndTell();

        if (mails.Find(OpensAtOnce) is { } urgent) PopupManager.I.ShowLayer<UIMail>(new UIMaillData { openMailData = urgent });
    }

    static bool OpensAtOnce(MailData mail) => !mail.isRead && CH<CR8Config>.I(OpensByItself)?.Array.Contains(mail.title.mailCfgID) == true;

    /// <summary>Reports that belong in a folder have no place in any other box.</summary>
    bool IsUnwanted(MailData mail) =>
        mail.title.mailCfgID == NeverShown || mail.FolderType > 0 && type != MailBoxType.MailBoxTypeFoldReport;

    void SortAndTell()
    {
        mails.Sort((one, other) => other.mailID.CompareTo(one.mailID));
        entries = null;
        EventMgr.FireEvent(TEventType.MailListChange, new[] { type }.AsEnumerable());
    }

    List<MailItem> MakeEntries()
    {
        foreach (var folder in folders.Values) folder.mails.Clear();

        var made = new List<MailItem>();
        foreach (var mail in mails)
        {
            int kind = mail.FolderType;
            var entry = (kind > 0 ? folders.GetValueOrDefault(kind) : null) ?? new MailItem(kind);
            if (kind > 0) folders[kind] = entry;
            if (entry.mails is []) made.Add(entry);
            entry.mails.Add(mail);
        }
        return [.. made.OrderByDescending(entry => entry.foldType).ThenByDescending(entry => entry.mails[0].Head.createdAt)];
    }
}
