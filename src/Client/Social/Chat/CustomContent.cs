using Plorn.Chat;

namespace Logic;

public enum CustomContentValueType { ShareCoordinate, AllianceRecruit, ShareMail }

/// <summary>Something of the game that a player shares, as it travels: names are the wire format, and only the slot of its type is filled.</summary>
public sealed class CustomContent
{
    public CustomContentValueType customContentValueType;
    public ShareCoordinateContentValue? shareCoordinateContentValue;
    public ShareRecruitContentValue? shareRecruitContentValue;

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

public enum ShareDataType { Invalid, ShareCoordinate, ShareScreenShot, ShareRecruit, ShareRally, ShareMail }

/// <summary>What stands at a shared place.</summary>
public enum ShareDataTypeEnum { PlayerCastle, Gather, Rally, Pos, FavoritesPos, JoinRally, None = 999 }

public abstract class ShareDataBase
{
    public ShareDataType shareDataType;

    /// <summary>What the player has written to go with it.</summary>
    public string? appendMsg;
}

/// <summary>A place on the map, or a rally to join.</summary>
public sealed class ShareCoordinateData : ShareDataBase
{
    /// <summary>Its name, unless <see cref="descKey"/> names it in every reader's language.</summary>
    public string? unitName;

    public int coordX, coordY;

    /// <summary>A <see cref="ShareDataTypeEnum"/>.</summary>
    public int shareType;

    /// <summary>Of a rally: 1 against a player's city, else 0.</summary>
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

public static class ShareHelper
{
    public static CustomContent CreateShareCoordinateContent(ShareCoordinateData data) =>
        new() { customContentValueType = CustomContentValueType.ShareCoordinate, shareCoordinateContentValue = new() { shareCoordinateData = data } };

    public static CustomContent CreateShareRecruitContent(ShareAllianceRecruitData data) =>
        new() { customContentValueType = CustomContentValueType.AllianceRecruit, shareRecruitContentValue = new() { shareRecruitData = data } };

    public static ShareCoordinateData CreateShareCoordinateData(string? descKey, int level, string? unitName, int coordX, int coordY, ShareDataTypeEnum type) => new()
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
            unitName = target == null ? null : LocalizationMgr.Format("Rally_Join_Troop_Tips", rally.playerCity?.name ?? target.GetOwnerName()),
            coordX = (int)place.X,
            coordY = (int)place.Z,
        };
    }
}
