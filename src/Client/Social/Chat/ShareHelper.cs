namespace Logic;

/// <summary>Creates the content that players share in the chat and the feed.</summary>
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
