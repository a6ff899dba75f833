namespace Logic;

/// <summary>Somebody waits for what a letter says. With this he can stop waiting.</summary>
public sealed class GetMailActionHandler
{
    /// <summary>Nothing is waited for: the letter was there at once, or there is none.</summary>
    public static readonly GetMailActionHandler InvalidHandler = new(0, -1, null);

    static int NextID = 1;

    readonly int m_Id;
    readonly long m_MailID;
    readonly Action<MailData>? m_OnContentFetched;

    GetMailActionHandler(int id, long mailID, Action<MailData>? onContentFetched)
    {
        m_Id = id;
        m_MailID = mailID;
        m_OnContentFetched = onContentFetched;
    }

    public static GetMailActionHandler Get(long mailID, Action<MailData> onContentFetched) => new(NextID++, mailID, onContentFetched);

    public bool IsDealWithMail(long mailID) => mailID == m_MailID;

    public void Inovke(MailData mail) => m_OnContentFetched?.Invoke(mail);

    public override string ToString() => $"GetMailActionHandler_{m_Id}, mailID: {m_MailID}";
}
