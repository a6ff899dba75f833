namespace UI;

/// <summary>Opens the windows that the alliance's home leads to.</summary>
static class AllianceNavigation
{
    /// <summary>Lowest rank that may recruit members.</summary>
    const int RecruitingClass = 4;

    static PopupManager Popups => PopupManager.I;

    static CUnionClass? OwnClass => LAllianceMgr.I.GetMemberClass(LPlayer.I.PlayerID);

    public static string? ReasonNotToWrite => OwnClass is { Mailtimes: > 0 } ? null : "ERRCODE_unionmailnotpermit";

    public static string? ReasonNotToRecruit
    {
        get
        {
            if (LAllianceMgr.I.ReasonAgainst(AlliancePermissionEnum.Recruit) is { } reason) return reason;
            if (OwnClass is not { Class: >= RecruitingClass }) return "ERRCODE_unionopenrecruitnotpermit";

            return LAllianceMgr.I.ReasonNotToInvite;
        }
    }

    public static void OpenMembers() => Popups.ShowPanel<UIAllianceMain>(new UIAllianceMainData());

    /// <summary>Closes the members' window first, since the rallies would open below it.</summary>
    public static void OpenRallies()
    {
        Popups.ClosePopup<UIAllianceMain>();
        Popups.ShowLayer<UIRallyList>();
    }

    public static void OpenGifts() => Popups.ShowLayer<UIAllianceGift>();

    public static void OpenTerritory()
    {
        LAllianceAltar.I.OnceRedPoint = false;
        Popups.ShowPanel<UIAllianceWarTerritoryList>();
    }

    public static void OpenTech() => Popups.ShowLayer<UIAllianceShopTech>(new UIAllianceShopTechData { type = UnionShopTechType.Tech });

    public static void OpenRanking(RankType type) => Popups.ShowLayer<UIRanking>(
        new UIRankingData { rankType = type, rankTypeId = LPlayer.I.UnionID, allianceFlag = true });

    public static void OpenWarRanking()
    {
        RankNewMgr.I.ReqRankList(RankTypeUnionWarPoint, 0, LPlayer.I.UnionID);
        OpenRanking(RankTypeUnionWarPoint);
    }

    public static void OpenBoard()
    {
        if (LPlayer.I.IsPlayerInUnion())
            Popups.ShowPanel<UIAllianceMessageBoard>(new UIAllianceMessageBoardData { unionId = LPlayer.I.UnionID });
        else
            FloatTips.FloatKey("UNION_not_joined_union");
    }

    public static void OpenSettings() =>
        Popups.ShowPanel<UIAllianceSettings>(new UIAllianceSettingArgs { status = UIAllianceSettingStatus.Modify });

    public static void WriteToAll() => Popups.ShowPanel<UIWriteUnionMail>(new UIWriteUnionMailData());

    public static void Invite()
    {
        Popups.ClosePopup<UIAllianceMain>();
        Popups.ShowPanel<UIAllianceInvite>();
    }

    /// <summary>Advertises the alliance in the world chat, for diamonds.</summary>
    public static void Recruit()
    {
        if (MessageMgr.IsAnswerPending(typeof(UnionRecruitAck))) return;

        int cost = MetaConfig.UnionOpenRecruitGems;
        if (!PlayerAssetsMgr.I.HasDiamonds(cost))
        {
            ItemStoreMgr.I.OpenGetAssetPop(GameCurrencyEnum.CURRENCY_DIAMOND, cost);
            return;
        }

        if (!UIChatHelper.CheckCanCallForMembers() || !OwnName.EnsureChosen(Recruit)) return;

        string price = ColorText.OfPrice(cost);
        UIMsgBox.Ask(
            LocalizationMgr.Get("Union_Recruit_Btn_Cap"), LocalizationMgr.Format("Union_Recruit_PayCheck", price),
            LAllianceMgr.I.ReqUnionRecruit);
    }
}
