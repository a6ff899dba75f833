namespace Game.Data;

// Fortresses and flags on the world map.
public sealed partial class GMGameData
{
    /// <summary>Actions of <see cref="BuildFort"/>.</summary>
    public enum GMBuildFortType { Type1, Type2, Type3, Type4, Type5, Type6, Type7, Type8, Type9, DelFort }

    long fortEntityId;

    /// <summary>
    /// Stores the fortress or flag that <see cref="DelFort"/> removes: the last one that was built from the console or viewed.
    /// </summary>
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
        switch (type)
        {
            case GMBuildFortType.Type1: Build(forAnyAlliance: false, isFlag: false, isFinished: false); break;
            case GMBuildFortType.Type2: Build(forAnyAlliance: false, isFlag: false, isFinished: true); break;
            case GMBuildFortType.Type3: Build(forAnyAlliance: false, isFlag: true, isFinished: false); break;
            case GMBuildFortType.Type4: Build(forAnyAlliance: false, isFlag: true, isFinished: true); break;
            case GMBuildFortType.Type5: Build(forAnyAlliance: true, isFlag: false, isFinished: false); break;
            case GMBuildFortType.Type6: Build(forAnyAlliance: true, isFlag: false, isFinished: true); break;
            case GMBuildFortType.Type7: Build(forAnyAlliance: true, isFlag: true, isFinished: false); break;
            case GMBuildFortType.Type8: Build(forAnyAlliance: true, isFlag: true, isFinished: true); break;
            case GMBuildFortType.Type9: RequestLandCheck(); break;
            case GMBuildFortType.DelFort: DelFort(); break;
        }
    }

    /// <summary>Asks the server whether the last clicked location belongs to the player's alliance and isn't cut off.</summary>
    static void RequestLandCheck() =>
        SendPlayerGmCmdNoPlayerId("isManorActive", [.. ToServerCoords(RMap.GetLastClickPosition()), LPlayer.I.UnionID]);

    static void Build(bool forAnyAlliance, bool isFlag, bool isFinished)
    {
        long alliance = forAnyAlliance ? GetRandomAllianceId() : LPlayer.I.UnionID;
        if (alliance == 0)
        {
            FloatTips.FloatMsg(LocalizationMgr.Get(forAnyAlliance ? "GM_need_alliance_list" : "GM_need_alliance"));
            return;
        }

        var row = isFlag ? CUnionTerritory.FlagCfg : CUnionTerritory.RandomFortCfg;
        Send(["buildfort", alliance, row?.Id ?? 0, isFinished ? 1 : 0, .. ToServerCoords(RMap.ViewCenter)], RecordAnswer);
    }

    /// <summary>Id of a random one of the alliances recommended to the player; 0 if there are none.</summary>
    static long GetRandomAllianceId() => LAllianceMgr.I.GetRecommendUnionList().Shuffle().FirstOrDefault()?.ID ?? 0;

    static void RecordAnswer(GMAck answer)
    {
        if (long.TryParse(answer.strRet, out long built)) RecordFort(built);
    }

    static object[] ToServerCoords(Vector3 place) => [(int)place.X * 1000, (int)place.Z * 1000];
}
