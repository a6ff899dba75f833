namespace Logic;

/// <summary>A letter as the mail service keeps it: messages as Base64 texts. What only concerns its owner stays behind.</summary>
public sealed class SharedLetter
{
    /// <summary>A day before the end of the calendar, which is a date in every time zone.</summary>
    static readonly long lastMoment = DateTimeOffset.MaxValue.AddDays(-1).ToUnixTimeMilliseconds();

    /// <summary>A <see cref="MailHead"/>.</summary>
    public string? m_Head;

    /// <summary>The letter's <see cref="MailModules"/>.</summary>
    public string? m_Content;

    public static SharedLetter Of(MailData mail) => new()
    {
        m_Head = LMailTool.ObjectToByteBase64String(new MailHead { createdAt = mail.Head.createdAt, title = mail.title }),
        m_Content = LMailTool.ObjectToByteBase64String(mail.content),
    };

    /// <summary>Null for one that can't be read, which is logged. Anybody may have written it.</summary>
    public MailData? Open()
    {
        try
        {
            if (string.IsNullOrEmpty(m_Head) || string.IsNullOrEmpty(m_Content))
                throw new FormatException("It is empty.");

            // Names and keys of texts are shown as they are.
            var head = LMailTool.Unpack<MailHead>(m_Head).Reword(Text.Plain);
            if (head.createdAt < 0 || head.createdAt > lastMoment)
                throw new FormatException("It has no date.");

            head.from ??= new();
            head.title ??= new();
            return new MailData(head, LMailTool.Unpack<MailModules>(m_Content).Reword(Text.Plain), MailBoxTypeReport);
        }
        catch (Exception fault) when (fault is FormatException or InvalidProtocolBufferException)
        {
            D.Error("A shared report can't be read: {0}", fault.Message);
            return null;
        }
    }
}
