using Skeln.Map;

namespace Logic;

/// <summary>The player who is logged in.</summary>
public sealed partial class LPlayer : SessionIns<LPlayer>
{
    PlayerInfo? loginPlayerInfo;
    CityBrief? loginPlayerCityInfo;

    /// <summary>True after a login without a city, until the first notice about one.</summary>
    bool initializeCity;

    /// <summary>Whether the server has sent the player's alliance, or that they have none.</summary>
    bool isAllianceKnown;

    long depotsReportedAt;

    public long AccountId { get; set; }
    public int ServerId { get; set; }
    public long PlayerID { get; set; }
    public string PlayerName { get; set; } = "";
    public int PlayerLevel { get; set; }
    public int VipLevel { get; set; }
    public float PayTotal { get; set; }

    /// <summary>The alliance's id; 0 without an alliance.</summary>
    public long UnionID { get; set; }

    /// <summary>Whether the player has ever been in an alliance.</summary>
    public bool UnionJoined { get; set; }

    public int Horde { get; set; }
    public int ThroneWarPositionId { get; set; }
    public long KillNums { get; set; }
    public long WinNums { get; set; }
    public long LoseNums { get; set; }
    public long ScoutNums { get; set; }
    public KorvNews? KorvNews { get; set; }

    /// <summary>Index of the kind selected in the current tab of the map's search.</summary>
    public int SearchEnmyId { get => LSearch.I.Choose; set => LSearch.I.Choose = value; }

    public HeroReminder? SpecialHeroAwakeData { get; set; }

    /// <summary>In milliseconds.</summary>
    public long ServFirstOpenTime { get; set; }

    public List<DepotRes> DepotResList
    {
        get;
        set
        {
            field = value;
            depotsReportedAt = GameTime.Time;
        }
    } = [];

    public long MainCityID => loginPlayerCityInfo?.cityID ?? 0;

    /// <summary>False also while the city isn't loaded on the map.</summary>
    public bool ShieldOpen => LMapEntityManager.I.GetEntityInfo(MainCityID)?.property?.mapCity?.ShieldOpen == true;

    /// <summary>Current amount in a depot, calculated from the server's last report.</summary>
    public float AmountInDepot(int id)
    {
        if (DepotResList.Find(each => each.ID == id) is not { } depot) return 0;

        // Clock.Time would stop while the computer is asleep.
        float secondsSince = Math.Max(0, GameTime.Time - depotsReportedAt) / 1000f;
        return Math.Min(depot.CurValue + depot.ValPerSec * secondsSince, depot.MaxValue);
    }

    public void Init(LoginAck loginAck)
    {
        CreateEnginePlayer();
        BILogInfo.UpdateFTEStageParameter("Init LPlayer PlayerInfoAck");
        ResetStatistics();
        loginPlayerInfo = loginAck.playerInfo;
        PlayerID = loginAck.playerInfo?.unifyInfo?.ID ?? loginAck.playerID;
        SetCity(loginAck.city);
        initializeCity = MainCityID == 0;

        MessageMgr.RegisterMsg<PlayerInfoAck>(this, OnPlayerSelfInfoAck);
        MessageMgr.RegisterMsg<PlayerLevelNtf>(this, OnPlayerLevelNtf);
        MessageMgr.RegisterMsg<CityNtf>(this, OnCityNtf);
        MessageMgr.RegisterMsg<CityReSetAck>(this, OnCityReSetAck);
        MessageMgr.RegisterMsg<HeroReminderInfoNtf>(this, OnHeroReminderInfoNtf);
        MessageMgr.RegisterMsg<BuySuccessNtf>(this, notice => PayTotal = notice.totalPay, silentRefusal: true);
        MessageMgr.RegisterMsg<KingWarOfficalNtf>(this, notice => ThroneWarPositionId = notice.position);
        MessageMgr.RegisterMsg<ServerInfoNtf>(this, notice => ServFirstOpenTime = notice.FirstOpenTime);
        MessageMgr.RegisterMsg<DepotInfoNtf>(this, notice => DepotResList = notice.resList);
        MessageMgr.RegisterMsg<DepotOpenAck>(this, answer => DepotResList = answer.resList);
        MessageMgr.RegisterMsg<PlayerNewGuidNtf>(this, notice => GuideConfig.UpdateGuideRecord(notice.id));
        this.Forward<UnionMemberCityAck>(TEventType.TargetPlayerCityAck);
        SubscribeToProfile();
        SubscribeToStatistics();
        InitAttacks();

        // Must come before the notices about the new alliance, which follow the login.
        if (isAllianceKnown && loginAck.playerInfo?.unifyInfo is { } own) LAllianceMain.I.SyncMembership(own);
    }

    public long GetPlayerId() => PlayerID;

    /// <summary>Null while nobody is logged in.</summary>
    public string? GetPlayerName() => loginPlayerInfo?.unifyInfo?.head?.name;

    /// <summary>The name as rich text, preceded by the alliance's tag if there is one.</summary>
    public string GetUnionPlayerName() =>
        UIHelper.Tagged(LAllianceMgr.I.GetUnionNickName(), GetPlayerName(), ColorText.YELLOW);

    /// <summary>The player's record from the login. Only the name is kept up to date.</summary>
    public PlayerInfo? GetPlayerInfo() => loginPlayerInfo;

    public bool IsPlayerInUnion() => UnionID != 0;

    public bool IsPlayerSelfUnion(long otherUnionId) => otherUnionId != 0 && otherUnionId == UnionID;

    public int GetHordeType() => Horde;

    public CPlayerLevel? GetConfig() => LevelRow(PlayerLevel);

    public CPlayerLevel? GetNextLevelConfig() => LevelRow(PlayerLevel + 1);

    public int GetPlayerMaxLevel() => GetConfig()?.MaxLevel ?? 0;

    public long GetMainCityID() => MainCityID;

    public int GetMainCityLevel() => LSkill.I.GetMainCityLevel();

    public bool NeedShowFTECityBeenMove() => loginPlayerCityInfo?.isTeleported == true;

    /// <summary>In the server's coordinates. Uses the city on the loaded map or, if it isn't there, the server's last report.</summary>
    public Coord GetMainCityPos()
    {
        var onMap = LMapEntityManager.I.Inited ? LMapEntityManager.I.GetEntityInfo(MainCityID) : null;
        if (onMap?.Position is { } position && position != Vector3.Zero) return Formula.WorldToServerPosition(position);

        return loginPlayerCityInfo?.coord ?? new Coord();
    }

    public Vector3 GetMainCityPosition() => GetMainCityPos().WorldPosition;

    /// <summary>
    /// Requests a player's record. It arrives with the event <see cref="TEventType.PlayerTargetPlayerBase"/>, or never if there is no such
    /// player.
    /// </summary>
    public void TargetPlayerBaseReq(long targetID, bool forceUpdate = false, bool isPreUseCache = false)
    {
        LUnifyPlayerInfoCache.I.RequestUnifyPlayerInfo(targetID, Announce, forceUpdate, isPreUseCache);

        static void Announce(UnifyPlayerInfo? info)
        {
            if (info != null) EventMgr.FireEvent(TEventType.PlayerTargetPlayerBase, info);
        }
    }

    public void TargetPlayerCityReq(long targetId) => MessageMgr.Send(new UnionMemberCityReq { targetPlayerID = targetId });

    /// <summary>The row's id is 113500 with the level, in two digits or three, after it.</summary>
    static CPlayerLevel? LevelRow(int level)
    {
        if (level is < 0 or >= 1000) return null;

        int placesForLevel = level < 100 ? 100 : 1000;
        return CH<CPlayerLevel>.I(113500 * placesForLevel + level);
    }

    void OnPlayerSelfInfoAck(PlayerInfoAck answer)
    {
        BILogInfo.UpdateFTEStageParameter("OnPlayerSelfInfoAck");
        FPS.CheckGameCaton("LPlayer=====328");
        var info = answer.info.unifyInfo;
        SetRecord(info);
        SetProfile(answer.info);

        BILogInfo.UpdateFTEStageParameter("Init LAlliance");
        RequestAlliance();

        BILogInfo.UpdateFTEStageParameter("Init Power");
        StorePowers(info.powers, info.maxPowers);

        LMapMarkingMgr.I.GetAllSign();
        FPS.CheckGameCaton("LPlayer=====378");
        ShopDataLoadingMgr.I.InitData();
        LAllianceAllyCity.I.InitData();
    }

    void SetRecord(UnifyPlayerInfo info)
    {
        PlayerID = info.ID;
        PlayerLevel = info.level;
        VipLevel = info.vipLvl;
        PayTotal = info.payTotal;

        isAllianceKnown = true;
        UnionID = info.unionID;
        UnionJoined = info.unionJoined;
        Horde = info.horde;
        ThroneWarPositionId = info.kingWarOfficial;

        KillNums = info.killNum;
        WinNums = info.winNum;
        LoseNums = info.loseNum;
        ScoutNums = info.scoutNum;
        KorvNews = info.korvnews;
    }

    void RequestAlliance()
    {
        if (UnionID < 1)
        {
            LAllianceMgr.I.PlayerBeUnionInvitedRecordReq();
            return;
        }

        LAllianceMgr.I.UnionReq(UnionID);
        LAllianceRedPoint.I.Init();
        AllianceTechMgr.I.ReqTech();
    }

    void OnPlayerLevelNtf(PlayerLevelNtf notice)
    {
        if (notice.ID != PlayerID) return;

        PlayerLevel = notice.level;
        EventMgr.FireEvent(TEventType.PlayerLevelNtf);
    }

    void OnHeroReminderInfoNtf(HeroReminderInfoNtf notice)
    {
        SpecialHeroAwakeData = notice.Info;
        EventMgr.FireEvent(TEventType.OnHeroReminderInfoNtf);
    }

    void OnCityNtf(CityNtf notice)
    {
        SetCity(notice.city);
        if (!initializeCity) return;

        initializeCity = false;
        EventMgr.FireEvent(TEventType.InitializeCity);
    }

    void SetCity(CityBrief? city)
    {
        loginPlayerCityInfo = city;
        if (city != null) CityDefenseGameData.I.InitCityProtectInfo(city.armor, city.finalRecoverTs);
    }

    static void OnCityReSetAck(CityReSetAck answer)
    {
        const float seconds = .4f;
        if (answer.errCode != ErrCodeSuccess)
        {
            CityDefenseGameData.I.CheckCityReSet();
            return;
        }

        var place = answer.coord.WorldPosition;
        MapCameraMgr.MoveCameraToTarget(place.X, place.Z, "city_world", seconds, seconds, null, forceMoving: true, clampToBorder: false);
    }
}
