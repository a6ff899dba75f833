namespace Logic;

public enum CustomContentValueType { ShareCoordinate, AllianceRecruit, ShareMail }

/// <summary>
/// Something of the game that a player shares, as it travels: names are the wire format, and only the slot of its type is filled.
/// </summary>
public sealed class CustomContent
{
    public CustomContentValueType customContentValueType;
    public ShareCoordinateContentValue? shareCoordinateContentValue;
    public ShareRecruitContentValue? shareRecruitContentValue;
    public ShareMailContentValue? shareMailContentValue;

    public string ToJson() => Payload.Write(this);

    /// <summary>Null for what is no such thing.</summary>
    public static CustomContent? Read(string? json) => Payload.Read<CustomContent>(json ?? "null");
}

public sealed class ShareCoordinateContentValue
{
    public ShareCoordinateData shareCoordinateData = new();
}

public sealed class ShareRecruitContentValue
{
    public ShareAllianceRecruitData shareRecruitData = new();
}

public sealed class ShareMailContentValue
{
    public ShareMailData shareMailData = new();
}

public enum ShareDataType { Invalid, ShareCoordinate, ShareScreenShot, ShareRecruit, ShareRally, ShareMail }

/// <summary>What stands at a shared place.</summary>
public enum ShareDataTypeEnum { PlayerCastle, Gather, Rally, Pos, FavoritesPos, JoinRally, None = 999 }

public abstract class ShareDataBase
{
    public ShareDataType shareDataType;

    /// <summary>What the player has written to go with it.</summary>
    public string? appendMsg;

    /// <summary>The same with these words, if there are any.</summary>
    public ShareDataBase With(string words)
    {
        var copy = (ShareDataBase)MemberwiseClone();
        if (words != "") copy.appendMsg = words;
        return copy;
    }
}

/// <summary>A picture. It travels as a file, not as a <see cref="CustomContent"/>.</summary>
public sealed class ShareScreenShotData : ShareDataBase
{
    public byte[] imageData = [];
}

/// <summary>A place on the map, or a rally to join.</summary>
public sealed class ShareCoordinateData : ShareDataBase
{
    /// <summary>Its name, unless <see cref="descKey"/> names it in every reader's language.</summary>
    public string? unitName;

    public int coordX, coordY;

    /// <summary>A <see cref="ShareDataTypeEnum"/>.</summary>
    public int shareType;

    /// <summary>What a rally goes against: 1 for a player's city, else 0.</summary>
    public int targetType;

    /// <summary>0 for a mere place.</summary>
    public long RallyID;

    public string? descKey;
    public int level;
}

/// <summary>An alliance that looks for people.</summary>
public sealed class ShareAllianceRecruitData : ShareDataBase
{
    public long unionId;
    public uint flag;
    public string nickName = "", Name = "", msg = "";
    public long power;
    public int num, maxNum;
}

/// <summary>The report of a battle, for those who weren't there.</summary>
public sealed class ShareMailData : ShareDataBase
{
    public SharedLetter uIMailBattleReportPara = new();
}

/// <summary>A letter as the mail service keeps it: messages as Base64 texts. What only concerns its owner stays behind.</summary>
public sealed class SharedLetter
{
    /// <summary>A day before the end of the calendar, which is a date in every time zone.</summary>
    static readonly long lastMoment = DateTimeOffset.MaxValue.AddDays(-1).ToUnixTimeMilliseconds();

    /// <summary>A <see cref="MailHead"/>.</summary>
    public string? m_Head;

    /// <summary>Its <see cref="MailModules"/>.</summary>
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

public static class ShareHelper
{
    public static CustomContent CreateShareCoordinateContent(ShareCoordinateData data) =>
        new()
        {
            customContentValueType = CustomContentValueType.ShareCoordinate,
            shareCoordinateContentValue = new() { shareCoordinateData = data },
        };

    public static CustomContent CreateShareRecruitContent(ShareAllianceRecruitData data) =>
        new()
        {
            customContentValueType = CustomContentValueType.AllianceRecruit,
            shareRecruitContentValue = new() { shareRecruitData = data },
        };

    public static CustomContent CreateShareMailContent(ShareMailData data) =>
        new() { customContentValueType = CustomContentValueType.ShareMail, shareMailContentValue = new() { shareMailData = data } };

    public static ShareScreenShotData CreateShareScreenShotData(byte[] imageData) =>
        new() { shareDataType = ShareDataType.ShareScreenShot, imageData = imageData };

    public static ShareMailData CreateShareMailData(MailData report) =>
        new() { shareDataType = ShareDataType.ShareMail, uIMailBattleReportPara = SharedLetter.Of(report) };

    public static ShareCoordinateData CreateShareCoordinateData(
        string? descKey, int level, string? unitName, int coordX, int coordY, ShareDataTypeEnum type) => new()
        {
            shareDataType = ShareDataType.ShareCoordinate,
            descKey = descKey,
            level = level,
            unitName = unitName,
            coordX = coordX,
            coordY = coordY,
            shareType = (int)type,
        };

    public static ShareAllianceRecruitData CreateShareRecruitData(AllianceInfo info) => new()
    {
        shareDataType = ShareDataType.ShareRecruit,
        unionId = info.Id,
        flag = info.Flag,
        nickName = info.NickName,
        Name = info.Name,
        power = info.Power,
        num = info.Num,
        maxNum = info.MaxNum,
    };

    public static ShareCoordinateData CreateShareJoinRallyData(Rally rally)
    {
        var target = rally.TargetDetail;
        var place = target?.CurrentPosition ?? default;
        return new()
        {
            shareDataType = ShareDataType.ShareRally,
            shareType = (int)ShareDataTypeEnum.JoinRally,
            targetType = rally.playerCity == null ? 0 : 1,
            RallyID = rally.rallyTroopID,
            unitName = target == null ? null : LocalizationMgr.Format("Rally_Join_Troop_Tips", UI.RallyTarget.Of(rally).Name),
            coordX = (int)place.X,
            coordY = (int)place.Z,
        };
    }
}
