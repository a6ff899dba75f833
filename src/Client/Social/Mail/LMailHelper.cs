namespace Logic;

/// <summary>
/// Stores each character's letters on this device, in one file each, so that they can be shown before the mail service has responded.
/// </summary>
public static class LMailHelper
{
    /// <summary>The object is followed by the letter's mailbox and head.</summary>
    static readonly ObjectFormat format = new("Logic.MailData", ("mailID", ObjectFormat.Kind.Int64), ("data", ObjectFormat.Kind.Bytes));

    static string Folder => Path.Combine(Folders.Data, "mail");

    static string NamePrefix => $"{LPlayer.I.PlayerID}_mail_";

    /// <summary>Failures are only logged, since the letter can be loaded from the service again.</summary>
    public static void SaveMail(MailData mail)
    {
        try
        {
            SafeFile.WriteWithoutFlush(GetSavePath(mail.mailID), Write(mail));
        }
        catch (IOException fault)
        {
            D.Warning("{0}", fault.Message);
        }
    }

    /// <summary>Returns all readable letters of this character.</summary>
    public static List<MailData> LoadMails() =>
        !Directory.Exists(Folder) ? [] : [.. Directory.GetFiles(Folder, NamePrefix + "*").Select(Load).OfType<MailData>()];

    /// <summary>Returns null if the letter doesn't exist or can't be read.</summary>
    public static MailData? LoadMail(long mailID)
    {
        string path = GetSavePath(mailID);
        return File.Exists(path) ? Load(path) : null;
    }

    /// <summary>
    /// Deletes a letter's file. If that fails, the letter reappears at the next login, until the service's response removes it again.
    /// </summary>
    public static void DelMail(long mailID) => GameFileUtil.TryDelete(GetSavePath(mailID));

    static MailData? Load(string path)
    {
        try
        {
            return Read(File.ReadAllBytes(path));
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException or InvalidProtocolBufferException)
        {
            D.Warning("Fail to deserialize file {0}: {1}", path, fault.Message);
            return null;
        }
    }

    static byte[] Write(MailData mail) =>
        [.. format.Write(mail.mailID, mail.content.ToBytes()), (byte)mail.Box, .. mail.Head.ToBytes()];

    static MailData Read(byte[] file)
    {
        object[] letter = format.Read(file, out int end);
        var head = Messages.Parse<MailHead>(file[Math.Min(end + 1, file.Length)..]);
        if (head.mailID != (long)letter[0]) throw new IOException("The letter is incomplete.");

        var content = Messages.Parse<MailModules>((byte[])letter[1]);
        return new(head, content, (MailBoxType)file[end]);
    }

    static string GetSavePath(long mailID) => Path.Combine(Folder, $"{NamePrefix}{mailID}");
}
