namespace Logic;

/// <summary>A shared letter, as protocol messages in Base64 like the mail service's. Omits data that only concerns its owner.</summary>
public sealed class SharedLetter
{
    /// <summary>One day before the maximum date, so that it is valid in every time zone.</summary>
    static readonly long maxTimestamp = DateTimeOffset.MaxValue.AddDays(-1).ToUnixTimeMilliseconds();

    /// <summary>The encoded <see cref="MailHead"/>.</summary>
    public string? m_Head;

    /// <summary>The encoded <see cref="MailModules"/>.</summary>
    public string? m_Content;

    public static SharedLetter Of(MailData mail) => new()
    {
        m_Head = LMailTool.ObjectToByteBase64String(new MailHead { createdAt = mail.Head.createdAt, title = mail.title }),
        m_Content = LMailTool.ObjectToByteBase64String(mail.content),
    };

    /// <summary>Decodes the letter. The data is untrusted: if it is invalid, logs this and returns null.</summary>
    public MailData? Open()
    {
        try
        {
            if (string.IsNullOrEmpty(m_Head) || string.IsNullOrEmpty(m_Content))
                throw new FormatException("It is empty.");

            // Names and text keys aren't filtered when they are displayed, so remove any markup.
            var head = LMailTool.Unpack<MailHead>(m_Head).ReplaceTexts(Text.Plain);
            if (head.createdAt < 0 || head.createdAt > maxTimestamp)
                throw new FormatException("It has no date.");

            head.from ??= new();
            head.title ??= new();
            return new MailData(head, LMailTool.Unpack<MailModules>(m_Content).ReplaceTexts(Text.Plain), MailBoxTypeReport);
        }
        catch (Exception fault) when (fault is FormatException or InvalidProtocolBufferException)
        {
            D.Error("A shared report can't be read: {0}", fault.Message);
            return null;
        }
    }
}
