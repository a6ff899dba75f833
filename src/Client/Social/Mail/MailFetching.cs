namespace Logic;

/// <summary>
/// Fetches the letters that a box lacks, page by page: those that are newer than all it has, or all from the top down. On that way the box
/// forgets what the service no longer has.
/// </summary>
sealed class MailFetching(MailBoxCacheController box)
{
    const int pageSize = 20;

    static readonly Gap newer = new(IsAll: false);
    static readonly Gap all = new(IsAll: true);

    /// <summary>Null when nothing is missing, as far as the counts tell.</summary>
    Gap? missing;

    /// <summary>Whether a page is under way.</summary>
    bool isAsking;

    /// <summary>Whether the letters that lay on the device are being compared with the service's, or have been.</summary>
    bool isProved;

    bool isClosed;

    public void Close() => isClosed = true;

    /// <summary>Lets the next counts bring the letters anew, from the top down until the counts agree.</summary>
    public void Doubt() => isProved = false;

    /// <summary>Notes what is missing by the service's counts. <see cref="GoOn"/> fetches it.</summary>
    /// <param name="total">The letters that the service has.</param>
    /// <param name="areNew">The counts differ from the last ones.</param>
    public void Compare(int total, bool areNew)
    {
        int own = box.Mails.Count;

        // What has lain on the device can be outdated in ways that no count shows.
        bool isUnproved = !isProved && (total > 0 || own > 0);
        isProved = true;
        if (isUnproved)
            missing = all;
        else if (areNew && !box.IsComplete)
            missing = total < own || own == 0 ? all : newer;
    }

    /// <summary>Goes on until all is there. After a failure the next second tries again.</summary>
    public void GoOn()
    {
        if (!isAsking && missing != null) FetchPages();
    }

    async void FetchPages()
    {
        isAsking = true;
        try
        {
            while (missing is { } gap && await FetchPage(gap)) { }
        }
        finally
        {
            isAsking = false;
        }
    }

    /// <summary>False after a failure.</summary>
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
        if (gap.IsAll) ForgetGone(start, letters, isLast);
        box.Receive(letters);
        box.OpenUrgent();

        // The counts may have changed meanwhile, and with them what is missing.
        if (missing == gap) missing = WhatIsLeft(gap, letters, isLast);
        return true;
    }

    Gap? WhatIsLeft(Gap gap, List<MailData> page, bool isLast)
    {
        if (box.IsComplete) return null;
        if (!gap.IsAll) return isLast ? all : newer;

        return isLast ? null : new(IsAll: true, ReadTo: page[^1].mailID);
    }

    /// <summary>Drops what the service no longer names between the first and the last letter of a page.</summary>
    void ForgetGone(long start, List<MailData> page, bool isLast)
    {
        long end = isLast ? 0 : page[^1].mailID;
        var named = page.Select(mail => mail.mailID).ToHashSet();
        box.Drop([.. box.Mails.Where(mail => IsInPage(mail.mailID) && !named.Contains(mail.mailID))]);

        bool IsInPage(long id) => (start == 0 || id < start) && id >= end;
    }

    /// <summary>What is still to be fetched.</summary>
    /// <param name="IsAll">All letters, not only those that are newer than any in the box.</param>
    /// <param name="ReadTo">How far down all has been read; 0 for not at all.</param>
    sealed record Gap(bool IsAll, long ReadTo = 0);
}
