namespace Logic;

/// <summary>
/// A mailbox: its letters and the counts reported by the service. Starts with the letters stored on this device; new and changed ones are
/// loaded by <see cref="MailFetching"/>.
/// </summary>
public sealed class MailBoxCacheController(MailBoxType type, IReadOnlyCollection<MailData> savedMails)
{
    /// <summary>An entry in the mail list: a single letter, or a folder with all reports of one type.</summary>
    public sealed class MailItem(int foldType)
    {
        /// <summary>0 for a single letter.</summary>
        public int foldType { get; } = foldType;

        public bool IsFolder => foldType > 0;

        public bool mIsExpand { get; set; }

        /// <summary>The newest first.</summary>
        public List<MailData> mails { get; } = [];
    }

    /// <summary>Template of letters that aren't shown to the player.</summary>
    const int HiddenTemplate = 17111501;

    /// <summary>Row of <see cref="CR8Config"/> with the templates whose letters are opened automatically.</summary>
    const int AutoOpenRow = 639;

    readonly Dictionary<int, MailItem> folders = [];
    readonly Dictionary<long, MailData> known = savedMails.ToDictionary(mail => mail.mailID);
    readonly List<MailData> mails = [.. savedMails.OrderByDescending(mail => mail.mailID)];
    readonly List<GetMailActionHandler> waiting = [];
    List<MailItem>? entries;

    /// <summary>Number of letters according to the service; null if not known yet.</summary>
    int? total;

    public MailBoxType m_MailType => type;

    /// <summary>The newest first.</summary>
    public IReadOnlyList<MailData> Mails => mails;

    /// <summary>Number of unread letters, according to the service once it has responded. Always 0 for sent letters.</summary>
    public int NumUnreadMail { get; private set; } = type == MailBoxTypeSent ? 0 : savedMails.Count(mail => !mail.isRead);

    public int NumUnreadMailByDatalist => type == MailBoxTypeSent ? 0 : mails.Count(mail => !mail.isRead);

    public int NumLocalMail => mails.Count;
    public bool LocalMailHaveAttachmentOrUnRead => mails.Exists(mail => !mail.isRead || mail.HasUnclaimedGifts);

    /// <summary>Folders first, then letters, newest first.</summary>
    public IReadOnlyList<MailItem> MailHeads => entries ??= CreateEntries();

    MailFetching Fetching => field ??= new(this);

    /// <summary>Whether the letters match the service's counts.</summary>
    internal bool IsComplete => mails.Count == total && NumUnreadMail == NumUnreadMailByDatalist;

    public MailData? Find(long mailID) => known.GetValueOrDefault(mailID);

    public int GetMailListIndex(long mailID) => mails.FindIndex(mail => mail.mailID == mailID);

    /// <summary>Calls back with the letter when its content is available: at once, or when its page has been loaded.</summary>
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

    internal void Destroy() => Fetching.Close();

    /// <summary>Counts one more letter as read, until the service reports its counts.</summary>
    internal void OnMailRead() => NumUnreadMail = Math.Max(0, NumUnreadMail - 1);

    /// <inheritdoc cref="MailFetching.Invalidate"/>
    internal void Invalidate() => Fetching.Invalidate();

    /// <summary>Called when the service has reported the counts for this mailbox.</summary>
    internal void OnMailRefresh(int newTotal, int newUnread)
    {
        if (type == MailBoxTypeSent) newUnread = 0;
        bool hasNew = newTotal > total;
        bool isUnreadChanged = newUnread != NumUnreadMail;
        bool isChanged = newTotal != total || isUnreadChanged;
        total = newTotal;
        NumUnreadMail = newUnread;
        Fetching.Compare(newTotal, isChanged);

        if (hasNew) EventMgr.FireEvent(TEventType.MailNewMail, new[] { type }.AsEnumerable());
        if (isUnreadChanged) EventMgr.FireEvent(TEventType.NumMailUnreadChanged);
        FetchMissing();
    }

    /// <inheritdoc cref="MailFetching.GoOn"/>
    internal void FetchMissing() => Fetching.GoOn();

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
        SortAndNotify();
    }

    internal void Remove(IReadOnlyCollection<long> ids)
    {
        var removed = mails.FindAll(mail => ids.Contains(mail.mailID));
        if (removed is []) return;

        total -= removed.Count;
        Drop(removed);
        SortAndNotify();
    }

    /// <summary>Removes letters. Also deletes their files on this device, unless they are now in another mailbox.</summary>
    internal void Drop(List<MailData> removed)
    {
        foreach (var mail in removed)
        {
            mails.Remove(mail);
            known.Remove(mail.mailID);
            if (mail.Box == type) LMailHelper.DelMail(mail.mailID);
        }
    }

    /// <summary>
    /// Adds or updates the letters of a page, and runs the callbacks that are waiting for them. Letters that shouldn't be shown are deleted
    /// from the service.
    /// </summary>
    internal void Receive(List<MailData> page)
    {
        var unwanted = page.FindAll(ShouldDelete);
        if (unwanted is [_, ..]) LMail.I.DelMailReq(unwanted.ConvertAll(mail => mail.mailID));

        foreach (var mail in page.Except(unwanted)) Keep(mail);
        SortAndNotify();

        foreach (var mail in page.Where(mail => mail.HasContent))
            NotifyWaiting(known.GetValueOrDefault(mail.mailID));
    }

    /// <summary>Opens an unread letter that should be opened automatically, if there is one.</summary>
    internal void OpenUrgent()
    {
        if (mails.Find(ShouldAutoOpen) is { } urgent)
            PopupManager.I.ShowLayer<UIMail>(new UIMaillData { openMailData = urgent });
    }

    /// <summary>Adds a new letter, or updates an existing one.</summary>
    void Keep(MailData fetched)
    {
        bool isNew = known.TryAdd(fetched.mailID, fetched);
        if (isNew) mails.Add(fetched);

        var mail = known[fetched.mailID];
        if (isNew || mail.Take(fetched)) LMailHelper.SaveMail(mail);
    }

    void NotifyWaiting(MailData? mail)
    {
        if (mail == null) return;

        var ready = waiting.FindAll(handler => handler.IsDealWithMail(mail.mailID));
        waiting.RemoveAll(ready.Contains);
        foreach (var handler in ready) handler.Inovke(mail);
    }

    static bool ShouldAutoOpen(MailData mail)
    {
        if (mail.isRead) return false;

        return CH<CR8Config>.I(AutoOpenRow)?.Array.Contains(mail.title.mailCfgID) == true;
    }

    /// <summary>Whether to delete a letter. Reports for folders are only allowed in their own mailbox, unless they are saved.</summary>
    static bool ShouldDelete(MailData mail) =>
        mail.title.mailCfgID == HiddenTemplate || mail.FolderType > 0 && mail.Home != MailBoxTypeFoldReport;

    void SortAndNotify()
    {
        mails.Sort((one, other) => other.mailID.CompareTo(one.mailID));
        entries = null;
        EventMgr.FireEvent(TEventType.MailListChange, new[] { type }.AsEnumerable());
    }

    List<MailItem> CreateEntries()
    {
        foreach (var folder in folders.Values) folder.mails.Clear();

        var result = new List<MailItem>();
        foreach (var mail in mails)
        {
            int kind = mail.FolderType;
            var entry = kind > 0 ? folders.GetOrAdd(kind, static kind => new(kind)) : new MailItem(kind);
            if (entry.mails is []) result.Add(entry);
            entry.mails.Add(mail);
        }

        return [.. result.OrderByDescending(entry => entry.foldType).ThenByDescending(entry => entry.mails[0].Head.createdAt)];
    }
}
