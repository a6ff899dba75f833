namespace Game.Config;

/// <summary>Permissions of an alliance rank, as listed in <see cref="Cfg.G.CUnionClass.Permission"/>.</summary>
public enum AlliancePermissionEnum
{
    Chat = 1,
    UpdateJoinApply = 2,
    QuitUnion = 3,
    SetMapFlag = 4,
    UpdateJoinCond = 8,
    Invite = 9,
    Kick = 10,
    SetClass = 11,
    CheckOnline = 12,
    UpdateDesc = 13,
    UpdateFlag = 15,
    UpdateNickname = 16,
    UpdateName = 17,
    UpdateLang = 18,
    UpdateGov = 19,
    LeaderTrans = 20,
    Dissolution = 21,
    MapMark = 22,
    UpdateTerritory = 23,
    UpdateLevel = 24,
    Recruit = 25,
    Promotion = 26,
    Help = 27,
    AutoKickOut = 28,
    UnionAuthorityUnionWarKick = 29,
    UnionAuthorityCreateFort = 30,
    UnionAuthorityCreateFlag = 31,
    UnionAuthorityResearchUnionTech = 32,
    UnionAuthorityRecommendUnionTech = 33,

    /// <summary>One more than the highest permission; not a permission itself.</summary>
    Count = 34,
}
