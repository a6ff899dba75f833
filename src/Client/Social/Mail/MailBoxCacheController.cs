namespace Logic;

/// <summary>
/// One mail box: what the service counts in it, and its letters. It begins with those that lie on the device, and fetches page by page what
/// is new or has changed.
/// </summary>
public sealed class MailBoxCacheController(MailBoxType type, IReadOnlyCollection<MailData> kept)
{
    /// <summary>A row of the mail list: one letter, or a folder with all reports of a kind.</summary>
    public sealed class MailItem(int foldType)
    {
        /// <summary>0 for a single letter.</summary>
        public int foldType { get; } = foldType;

        public bool IsFolder => foldType > 0;

        public bool mIsExpand { get; set; }

        /// <summary>The newest first.</summary>
        public List<MailData> mails { get; } = [];
    }

    enum Fetch
    {
        /// <summary>Nothing is missing, as far as the counts tell.</summary>
        Nothing,
        Newer,

        /// <summary>All letters, from the top down. What the service no longer has is dropped on the way.</summary>
        All,
    }

    const int pageSize = 20;

    /// <summary>The template of letters that the player never sees.</summary>
    const int NeverShown = 17111501;

    /// <summary>The row of <see cref="CR8Config"/> with the templates whose letters open by themselves.</summary>
    const int OpensByItself = 639;

    readonly Dictionary<int, MailItem> folders = [];
    readonly Dictionary<long, MailData> known = kept.ToDictionary(mail => mail.mailID);
    readonly List<MailData> mails = [.. kept.OrderByDescending(mail => mail.mailID)];
    readonly List<GetMailActionHandler> waiting = [];
    List<MailItem>? entries;
    Fetch missing;

    /// <summary>Whether a page is under way.</summary>
    bool isAsking;

    /// <summary>Whether the service has told how many letters there are.</summary>
    bool hasCounts;

    /// <summary>Whether the letters that lay on the device are being compared with the service's, or have been.</summary>
    bool isProved;

    bool isClosed;
    int total = kept.Count;

    /// <summary>How far down all has been read; 0 for not at all.</summary>
    long readTo;

    public MailBoxType m_MailType => type;

    /// <summary>The newest first.</summary>
    public IReadOnlyList<MailData> Mails => mails;

    /// <summary>The unread letters as the service counts them. Those that the player has sent count as read.</summary>
    public int NumUnreadMail { get; private set; } = type == MailBoxTypeSent ? 0 : kept.Count(mail => !mail.isRead);

    public int NumUnreadMailByDatalist => type == MailBoxTypeSent ? 0 : mails.Count(mail => !mail.isRead);

    public int NumLocalMail => mails.Count;
    public bool LocalMailHaveAttachmentOrUnRead => mails.Exists(mail => !mail.isRead || mail.HasGiftsWaiting);

    /// <summary>Folders first, then letters, the newest at the top.</summary>
    public IReadOnlyList<MailItem> MailHeads => entries ??= MakeEntries();

    bool IsComplete => mails.Count == total && NumUnreadMail == NumUnreadMailByDatalist;

    public MailData? Find(long mailID) => known.GetValueOrDefault(mailID);

    public int GetMailListIndex(long mailID) => mails.FindIndex(mail => mail.mailID == mailID);

    /// <summary>Calls back with the letter as soon as it is known what it says: at once, or with the page that brings that.</summary>
    public GetMailActionHandler GetMail(long mailID, Action<MailData> onGetContent)
    {
        if (Find(mailID) is not { } mail) return GetMailActionHandler.InvalidHandler;

        if (mail.HasContent)
        {
            onGetContent(mail);
            return GetMailActionHandler.InvalidHandler;
        }

        var handler = GetMailActionHandler.Get(mailID, onGetContent);
        waiting.Add(handler);
        return handler;
    }

    public void CancelGetMailAction(GetMailActionHandler handler) => waiting.Remove(handler);

    internal void Destroy() => isClosed = true;

    /// <summary>Called when the player reads a letter. The service's next count will say so, too.</summary>
    internal void OnOneRead() => NumUnreadMail = Math.Max(0, NumUnreadMail - 1);

    /// <summary>Called when an answer may have been lost, such as that to a claim. The next counts bring all letters anew.</summary>
    internal void Doubt() => isProved = false;

    /// <summary>Called with the service's counts for this box.</summary>
    internal void OnMailRefresh(int newTotal, int newUnread)
    {
        if (type == MailBoxTypeSent) newUnread = 0;
        bool hasNew = hasCounts && newTotal > total;
        bool isUnreadChanged = newUnread != NumUnreadMail;
        bool isChanged = newTotal != total || isUnreadChanged;
        total = newTotal;
        NumUnreadMail = newUnread;
        hasCounts = true;
        CompareWithCounts(isChanged);

        if (hasNew) EventMgr.FireEvent(TEventType.MailNewMail, new[] { type }.AsEnumerable());
        if (isUnreadChanged) EventMgr.FireEvent(TEventType.NumMailUnreadChanged);
        FetchMissing();
    }

    /// <summary>Finds out whether letters are missing here, but doesn't fetch them yet.</summary>
    void CompareWithCounts(bool areChanged)
    {
        // What has lain on the device can be outdated in ways that no count shows.
        bool isUnproved = !isProved && (total > 0 || mails is [_, ..]);
        isProved = true;
        if (isUnproved || areChanged && !IsComplete)
            FetchWhatIsMissing(all: isUnproved || total < mails.Count || mails is []);
    }

    /// <summary>Goes on until all is there. After a failure the next second tries again.</summary>
    internal void FetchMissing()
    {
        if (!isAsking && missing != Fetch.Nothing) FetchPages();
    }

    internal void Add(MailData mail)
    {
        mail.Box = type;
        if (known.Remove(mail.mailID, out var fetched))
            mails.Remove(fetched);
        else
            total++;
        known[mail.mailID] = mail;
        mails.Add(mail);
        LMailHelper.SaveMail(mail);
        SortAndTell();
    }

    internal void Remove(IReadOnlyCollection<long> ids)
    {
        var removed = mails.FindAll(mail => ids.Contains(mail.mailID));
        if (removed is []) return;

        total -= removed.Count;
        Drop(removed);
        SortAndTell();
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

    void FetchWhatIsMissing(bool all)
    {
        missing = all ? Fetch.All : Fetch.Newer;
        readTo = 0;
    }

    async Task<bool> FetchPage()
    {
        var asked = missing;
        long start = asked == Fetch.Newer ? mails.FirstOrDefault()?.mailID ?? 0 : readTo;
        var answer = await SDKMail.GetMailList(start, asked == Fetch.Newer, pageSize, (int)type);
        if (isClosed || !answer.Success) return false;

        if (answer.Members?.List("info") is not { } page)
        {
            D.Error("OnMailHeadList Json Error");
            return false;
        }

        var letters = page.Select(letter => PlornMailStruct.Read(letter, type)).OfType<MailData>().ToList();
        bool isLast = page.Count < pageSize || letters is [];
        if (asked == Fetch.All) ForgetGone(start, letters, isLast);
        Merge(letters);

        // The counts may have changed meanwhile, and with them what is missing.
        bool isStillAsked = asked == missing && (asked == Fetch.Newer || start == readTo);
        if (isStillAsked) Continue(letters, isLast);
        return true;
    }

    void Continue(List<MailData> letters, bool isLast)
    {
        if (IsComplete || isLast && missing == Fetch.All)
            missing = Fetch.Nothing;
        else if (missing == Fetch.All)
            readTo = letters[^1].mailID;
        else if (isLast)
            FetchWhatIsMissing(all: true);
    }

    /// <summary>Drops what the service no longer names between the first and the last letter of a page.</summary>
    void ForgetGone(long start, List<MailData> page, bool isLast)
    {
        long end = isLast ? 0 : page[^1].mailID;
        var named = page.Select(mail => mail.mailID).ToHashSet();
        Drop(mails.FindAll(mail => IsInPage(mail.mailID) && !named.Contains(mail.mailID)));

        bool IsInPage(long id) => (start == 0 || id < start) && id >= end;
    }

    void Drop(List<MailData> gone)
    {
        foreach (var mail in gone)
        {
            mails.Remove(mail);
            known.Remove(mail.mailID);
            if (mail.Box == type) LMailHelper.DelMail(mail.mailID);
        }
    }

    void Merge(List<MailData> page)
    {
        var unwanted = page.FindAll(IsUnwanted);
        if (unwanted is [_, ..]) LMail.I.DelMailReq(unwanted.ConvertAll(mail => mail.mailID));

        foreach (var mail in page.Except(unwanted)) Keep(mail);
        SortAndTell();

        foreach (var mail in page.Where(mail => mail.HasContent))
            HandOver(known.GetValueOrDefault(mail.mailID));

        if (mails.Find(OpensAtOnce) is { } urgent)
            PopupManager.I.ShowLayer<UIMail>(new UIMaillData { openMailData = urgent });
    }

    /// <summary>Stores a letter that is new, or what has changed in one that is known.</summary>
    void Keep(MailData fetched)
    {
        bool isNew = known.TryAdd(fetched.mailID, fetched);
        if (isNew) mails.Add(fetched);

        var mail = known[fetched.mailID];
        if (isNew || mail.Take(fetched)) LMailHelper.SaveMail(mail);
    }

    void HandOver(MailData? mail)
    {
        if (mail == null) return;

        var ready = waiting.FindAll(handler => handler.IsDealWithMail(mail.mailID));
        waiting.RemoveAll(ready.Contains);
        foreach (var handler in ready) handler.Inovke(mail);
    }

    static bool OpensAtOnce(MailData mail)
    {
        if (mail.isRead) return false;

        return CH<CR8Config>.I(OpensByItself)?.Array.Contains(mail.title.mailCfgID) == true;
    }

    /// <summary>Whether a letter is to be deleted. Reports of a folder have no place in any other box, unless they are kept.</summary>
    static bool IsUnwanted(MailData mail) =>
        mail.title.mailCfgID == NeverShown || mail.FolderType > 0 && mail.Home != MailBoxTypeFoldReport;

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
            var entry = kind > 0 ? folders.GetOrAdd(kind, static kind => new(kind)) : new MailItem(kind);
            if (entry.mails is []) made.Add(entry);
            entry.mails.Add(mail);
        }

        return [.. made.OrderByDescending(entry => entry.foldType).ThenByDescending(entry => entry.mails[0].Head.createdAt)];
    }
}
