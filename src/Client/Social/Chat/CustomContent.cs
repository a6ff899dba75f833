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
    /// <summary>The unit's name, unless <see cref="descKey"/> names it in every reader's language.</summary>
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
    public string nickName = "";
    public string Name = "";
    public string msg = "";
    public long power;
    public int num, maxNum;
}

/// <summary>The report of a battle, for those who weren't there.</summary>
public sealed class ShareMailData : ShareDataBase
{
    public SharedLetter uIMailBattleReportPara = new();
}
