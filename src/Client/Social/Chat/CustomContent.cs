namespace Logic;

public enum CustomContentValueType { ShareCoordinate, AllianceRecruit, ShareMail }

/// <summary>
/// Game content shared by a player. The field names are part of the wire format. Only the field for the content's type is set.
/// </summary>
public sealed class CustomContent
{
    public CustomContentValueType customContentValueType;
    public ShareCoordinateContentValue? shareCoordinateContentValue;
    public ShareRecruitContentValue? shareRecruitContentValue;
    public ShareMailContentValue? shareMailContentValue;

    public string ToJson() => Payload.Write(this);

    /// <summary>Returns null if the text isn't valid content.</summary>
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

/// <summary>Type of a shared location.</summary>
public enum ShareDataTypeEnum { PlayerCastle, Gather, Rally, Pos, FavoritesPos, JoinRally, None = 999 }

public abstract class ShareDataBase
{
    public ShareDataType shareDataType;

    /// <summary>Text that the player has added to the content.</summary>
    public string? appendMsg;

    /// <summary>Returns a copy with this text, unless it is empty.</summary>
    public ShareDataBase With(string text)
    {
        var copy = (ShareDataBase)MemberwiseClone();
        if (text != "") copy.appendMsg = text;
        return copy;
    }
}

/// <summary>A picture. It is sent as a file, not as <see cref="CustomContent"/>.</summary>
public sealed class ShareScreenShotData : ShareDataBase
{
    public byte[] imageData = [];
}

/// <summary>A location on the map, or a rally to join.</summary>
public sealed class ShareCoordinateData : ShareDataBase
{
    /// <summary>Name of the object. Not used if <see cref="descKey"/> provides a name in each reader's language.</summary>
    public string? unitName;

    public int coordX, coordY;

    /// <summary>A <see cref="ShareDataTypeEnum"/>.</summary>
    public int shareType;

    /// <summary>Target of a rally: 1 for a player's city, otherwise 0.</summary>
    public int targetType;

    /// <summary>0 if this is only a location.</summary>
    public long RallyID;

    public string? descKey;
    public int level;
}

/// <summary>An alliance's call for new members.</summary>
public sealed class ShareAllianceRecruitData : ShareDataBase
{
    public long unionId;
    public uint flag;
    public string nickName = "";
    public string Name = "";
    public string msg = "";
    public long power;
    public int num, maxNum;
}

/// <summary>A battle report.</summary>
public sealed class ShareMailData : ShareDataBase
{
    public SharedLetter uIMailBattleReportPara = new();
}
