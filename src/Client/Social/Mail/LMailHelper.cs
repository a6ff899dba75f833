using System.Text.Json;

namespace Logic;

/// <summary>Keeps the contents of letters on the device, a file for each, apart for each character.</summary>
public static class LMailHelper
{
    sealed record MailFile(long mailID, byte[] data);

    public static void SaveMail(MailData mail) =>
        SafeFile.Write(GetSavePath(mail.mailID), JsonSerializer.Serialize(new MailFile(mail.mailID, mail.content.ToBytes())));

    /// <summary>Null when there is none that can be read.</summary>
    public static MailModules? LoadMail(long mailID)
    {
        string path = GetSavePath(mailID);
        if (!File.Exists(path)) return null;

        try
        {
            return JsonSerializer.Deserialize<MailFile>(File.ReadAllText(path)) is { data: { } data } ? Messages.Parse<MailModules>(data) : null;
        }
        catch (Exception fault) when (fault is JsonException or IOException or InvalidProtocolBufferException)
        {
            D.Error("Fail to deserialize file {0}: {1}", path, fault.Message);
            return null;
        }
    }

    public static void DelMail(long mailID)
    {
        string path = GetSavePath(mailID);

        // A letter that never lay here may not even have a folder.
        if (File.Exists(path)) File.Delete(path);
    }

    static string GetSavePath(long mailID) => Path.Combine(Folders.Data, "mail", $"{LPlayer.I.PlayerID}_mail_{mailID}");
}
