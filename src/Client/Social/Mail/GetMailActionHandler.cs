namespace Logic;

/// <summary>A pending request for the content of a letter, which can be cancelled.</summary>
public sealed class GetMailActionHandler
{
    /// <summary>Returned if there is nothing to wait for, because the content is available or the letter isn't in the mailbox.</summary>
    public static readonly GetMailActionHandler InvalidHandler = new(0, -1, null);

    static int nextID = 1;

    readonly int id;
    readonly long mailID;
    readonly Action<MailData>? onContentFetched;

    GetMailActionHandler(int id, long mailID, Action<MailData>? onContentFetched)
    {
        this.id = id;
        this.mailID = mailID;
        this.onContentFetched = onContentFetched;
    }

    public static GetMailActionHandler Get(long mailID, Action<MailData> onContentFetched) => new(nextID++, mailID, onContentFetched);

    public bool IsDealWithMail(long mailID) => mailID == this.mailID;

    public void Inovke(MailData mail) => onContentFetched?.Invoke(mail);

    public override string ToString() => $"GetMailActionHandler_{id}, mailID: {mailID}";
}
