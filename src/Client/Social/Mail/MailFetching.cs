namespace Logic;

/// <summary>
/// Loads a mailbox's missing letters page by page, either only the newer ones or all of them from newest to oldest. In the second case,
/// letters that the service no longer has are removed.
/// </summary>
sealed class MailFetching(MailBoxCacheController box)
{
    const int pageSize = 20;

    static readonly Gap newer = new(IsAll: false);
    static readonly Gap all = new(IsAll: true);

    /// <summary>What remains to be loaded; null for nothing.</summary>
    Gap? missing;

    /// <summary>Whether a page is being loaded.</summary>
    bool isFetching;

    /// <summary>Whether the comparison of the stored letters with those of the service has been started.</summary>
    bool isCheckStarted;

    bool isClosed;

    public void Close() => isClosed = true;

    /// <summary>
    /// Called when an answer may have been lost, for example to a claim. After the next counts, letters are reloaded from newest to oldest
    /// until the counts match.
    /// </summary>
    public void Invalidate() => isCheckStarted = false;

    /// <summary>Compares the letters with the service's counts to determine what is missing. <see cref="GoOn"/> loads it.</summary>
    /// <param name="total">Number of letters according to the service.</param>
    /// <param name="areNew">Whether the counts have changed.</param>
    public void Compare(int total, bool areNew)
    {
        int own = box.Mails.Count;

        // Stored letters can be outdated in ways that the counts don't show.
        bool isUnproved = !isCheckStarted && (total > 0 || own > 0);
        isCheckStarted = true;
        if (isUnproved)
            missing = all;
        else if (areNew && !box.IsComplete)
            missing = total < own || own == 0 ? all : newer;
    }

    /// <summary>Loads pages until nothing is missing. After a failure, it is called again within a second.</summary>
    public void GoOn()
    {
        if (!isFetching && missing != null) FetchPages();
    }

    async void FetchPages()
    {
        isFetching = true;
        try
        {
            while (missing is { } gap && await FetchPage(gap)) { }
        }
        finally
        {
            isFetching = false;
        }
    }

    /// <summary>Returns false if the page couldn't be loaded or the mailbox has been closed.</summary>
    async Task<bool> FetchPage(Gap gap)
    {
        long start = gap.IsAll ? gap.ReadTo : box.Mails.FirstOrDefault()?.mailID ?? 0;
        var answer = await SDKMail.GetMailList(start, direction: !gap.IsAll, pageSize, (int)box.m_MailType);
        if (isClosed || !answer.Success) return false;

        if (answer.Members?.List("info") is not { } page)
        {
            D.Error("OnMailHeadList Json Error");
            return false;
        }

        var letters = page.Select(letter => PlornMailStruct.Read(letter, box.m_MailType)).OfType<MailData>().ToList();
        bool isLast = page.Count < pageSize || letters is [];
        if (gap.IsAll) RemoveDeleted(start, letters, isLast);
        box.Receive(letters);
        box.OpenUrgent();

        // New counts may have changed what is missing in the meantime.
        if (missing == gap) missing = RemainingGap(gap, letters, isLast);
        return true;
    }

    Gap? RemainingGap(Gap gap, List<MailData> page, bool isLast)
    {
        if (box.IsComplete) return null;
        if (!gap.IsAll) return isLast ? all : newer;

        return isLast ? null : new(IsAll: true, ReadTo: page[^1].mailID);
    }

    /// <summary>Removes letters within the range of a page that the service no longer has.</summary>
    void RemoveDeleted(long start, List<MailData> page, bool isLast)
    {
        long end = isLast ? 0 : page[^1].mailID;
        var named = page.Select(mail => mail.mailID).ToHashSet();
        box.Drop([.. box.Mails.Where(mail => IsInPage(mail.mailID) && !named.Contains(mail.mailID))]);

        bool IsInPage(long id) => (start == 0 || id < start) && id >= end;
    }

    /// <param name="IsAll">True for all letters, false for those newer than any in the mailbox.</param>
    /// <param name="ReadTo">Id of the oldest letter loaded so far; 0 if none has been.</param>
    sealed record Gap(bool IsAll, long ReadTo = 0);
}
