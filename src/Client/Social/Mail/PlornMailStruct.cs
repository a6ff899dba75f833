namespace Logic;

/// <summary>Converts letters from the format of the mail service.</summary>
public static class PlornMailStruct
{
    [Flags]
    enum MailFlag { IsRead = 1, IsStar = 2, IsShared = 4, IsGetAttachment = 8 }

    /// <summary>If a letter can't be read, logs this and returns null. If its flags are missing, all of them count as set.</summary>
    public static MailData? Read(object? json, MailBoxType box)
    {
        try
        {
            var letter = JsonMembers.Of(json) ?? throw new FormatException("It isn't an object.");
            var head = HeadOf(letter);
            var content = ContentOf(letter, head.mailID);
            foreach (var module in content.items)
            {
                Sort(module.battleReward?.AttackerRss);
                Sort(module.firstBloodReward?.AttackerRss);
            }

            return new MailData(head, content, box);
        }
        catch (Exception fault) when (fault is FormatException or InvalidProtocolBufferException)
        {
            D.Error("PlornMailStruct error! : {0}", fault.Message);
            return null;
        }
    }

    static MailHead HeadOf(JsonMembers letter)
    {
        var mailBase = letter.Object("base");
        var addresses = mailBase.Object("head");
        var flags = (MailFlag)mailBase.Get("flags", -1);
        return new()
        {
            mailID = mailBase.Required<long>("nmid"),
            from = LMailTool.Unpack<MailAddr>(addresses.Text("from")),
            title = LMailTool.Unpack<MailTitle>(addresses.Text("subject")),
            createdAt = mailBase.Get("create_time", -1L),
            isRead = flags.HasFlag(MailFlag.IsRead),
            isStar = flags.HasFlag(MailFlag.IsStar),
            isShared = flags.HasFlag(MailFlag.IsShared),
            isGetAttachment = flags.HasFlag(MailFlag.IsGetAttachment),
            haveAttachment = letter.Text("attr") != "",
        };
    }

    /// <summary>Returns the letter's content. If the service has left it out, uses the stored letter's, or an empty one.</summary>
    static MailModules ContentOf(JsonMembers letter, long id) => letter.Text("body") is { Length: > 0 } body
        ? LMailTool.Unpack<MailModules>(body)
        : LMailHelper.LoadMail(id)?.content ?? new();

    /// <summary>Sorts the loot, so that it has the same order in every report.</summary>
    static void Sort(List<TypIDVal>? spoils) => spoils?.Sort((one, other) => one.ID.CompareTo(other.ID));
}
