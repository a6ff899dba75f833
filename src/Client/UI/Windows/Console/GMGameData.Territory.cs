namespace Game.Data;

// Forts and flags on the world map.
public sealed partial class GMGameData
{
    /// <summary>
    /// The first four are a fort, a finished fort, a flag and a finished flag of the player's alliance, the next four the same of any
    /// alliance. The ninth asks whether the place that was clicked last is the alliance's land.
    /// </summary>
    public enum GMBuildFortType { Type1, Type2, Type3, Type4, Type5, Type6, Type7, Type8, Type9, DelFort }

    long fortEntityId;

    /// <summary>Notes the fort or flag that <see cref="DelFort"/> removes: the one that was built here or looked at last.</summary>
    public static void RecordFort(long entityId) => I.fortEntityId = entityId;

    public static void DelFort()
    {
        if (I.fortEntityId > 0)
            SendPlayerGmCmdNoPlayerId("delfort", I.fortEntityId);
        else
            FloatTips.FloatMsg(LocalizationMgr.Get("GM_need_fort"));
    }

    public static void BuildFort(GMBuildFortType type)
    {
        if (type == GMBuildFortType.DelFort)
        {
            DelFort();
            return;
        }

        if (type == GMBuildFortType.Type9)
        {
            SendPlayerGmCmdNoPlayerId("isManorActive", [.. OnServer(RMap.GetLastClickPosition()), LPlayer.I.UnionID]);
            return;
        }

        bool isFlag = type is GMBuildFortType.Type3 or GMBuildFortType.Type4 or GMBuildFortType.Type7 or GMBuildFortType.Type8;
        bool isFinished = type is GMBuildFortType.Type2 or GMBuildFortType.Type4 or GMBuildFortType.Type6 or GMBuildFortType.Type8;
        Build(forAnyAlliance: type >= GMBuildFortType.Type5, isFlag, isFinished);
    }

    static void Build(bool forAnyAlliance, bool isFlag, bool isFinished)
    {
        long alliance = forAnyAlliance ? AnyAlliance() : LPlayer.I.UnionID;
        if (alliance == 0)
        {
            FloatTips.FloatMsg(LocalizationMgr.Get(forAnyAlliance ? "GM_need_alliance_list" : "GM_need_alliance"));
            return;
        }

        var row = isFlag ? CUnionTerritory.FlagCfg : CUnionTerritory.RandomFortCfg;
        Send(["buildfort", alliance, row?.Id ?? 0, isFinished ? 1 : 0, .. OnServer(RMap.ViewCenter)], RecordAnswer);
    }

    /// <summary>One of those that the player could join; 0 for none.</summary>
    static long AnyAlliance() => LAllianceMgr.I.GetRecommendUnionList().Shuffle().FirstOrDefault()?.ID ?? 0;

    static void RecordAnswer(GMAck answer)
    {
        if (long.TryParse(answer.strRet, out long built)) RecordFort(built);
    }

    static object[] OnServer(Vector3 place) => [(int)place.X * 1000, (int)place.Z * 1000];
}
