using System.Text.Json;

namespace Logic;

/// <summary>
/// Keeps letters on the device, a file for each, apart for each character. So the list stands before the mail service has answered.
/// </summary>
public static class LMailHelper
{
    sealed record MailFile(long mailID, MailBoxType box, byte[] head, byte[] data);

    static string Folder => Path.Combine(Folders.Data, "mail");

    static string NameStart => $"{LPlayer.I.PlayerID}_mail_";

    /// <summary>A letter that can't be kept comes from the service again.</summary>
    public static void SaveMail(MailData mail)
    {
        var file = new MailFile(mail.mailID, mail.Box, mail.Head.ToBytes(), mail.content.ToBytes());
        try
        {
            SafeFile.WriteCopy(GetSavePath(mail.mailID), JsonSerializer.SerializeToUtf8Bytes(file));
        }
        catch (IOException fault)
        {
            D.Warning("{0}", fault.Message);
        }
    }

    /// <summary>All letters of this character that can be read.</summary>
    public static List<MailData> LoadMails() =>
        !Directory.Exists(Folder) ? [] : [.. Directory.GetFiles(Folder, NameStart + "*").Select(Load).OfType<MailData>()];

    /// <summary>Null when there is none that can be read.</summary>
    public static MailData? LoadMail(long mailID)
    {
        string path = GetSavePath(mailID);
        return File.Exists(path) ? Load(path) : null;
    }

    public static void DelMail(long mailID)
    {
        string path = GetSavePath(mailID);

        // A letter that never lay here may not even have a folder.
        if (File.Exists(path)) File.Delete(path);
    }

    static MailData? Load(string path)
    {
        try
        {
            return JsonSerializer.Deserialize<MailFile>(File.ReadAllText(path)) is { head: { } head, data: { } data } file
                ? new(Messages.Parse<MailHead>(head), Messages.Parse<MailModules>(data), file.box)
                : null;
        }
        catch (Exception fault) when (fault is JsonException or IOException or InvalidProtocolBufferException)
        {
            D.Warning("Fail to deserialize file {0}: {1}", path, fault.Message);
            return null;
        }
    }

    static string GetSavePath(long mailID) => Path.Combine(Folder, $"{NameStart}{mailID}");
}
