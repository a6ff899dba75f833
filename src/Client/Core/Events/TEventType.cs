namespace Common;

/// <summary>The kinds of event on the <see cref="EventMgr"/>. New ones go at the end; the default value is not <see cref="None"/>.</summary>
public enum TEventType
{
    // The application, login and reconnect
    ApplicationPause, ApplicationResume, ApplicationRestart, ErrorCode, GatewayLogin, AuthLogin, CharacterLogin, SDKLogin,
    GatewayConnecting, GatewayConnected, GatewayDisconnect, AuthLogining, AuthLogined, GatewayReturn, AuthReturn, CharacterCreating,
    CharacterLogining, LoginSucceed, PlayerInfoReceived, AccountInfoRefresh, TryReconnect, ReconnectBegin, ReconnectSuccess,
    ReconnectFail, ReconnectResetLogic,

    // The player
    PlayerProtect, PlayerAttackAlert, PlayerPowerChange, PlayerLevelNtf, PlayerChangeName, PlayerCheckName, PlayerChangeAvatar,
    PlayerChangeCustomHeadIcon, PlayerChangeFrame, PlayerChangeFashion, PlayerChangeHeroSkeletal, PlayerBattleDetail,
    PlayerTargetPlayerBase, PlayerUnlockAvatarList, PlayerCityDownScale, PlayerUnlockFrameList, PlayerChangeBiography,
    PlayerChangeNationalFlag, PlayerAvatarFrameNtf, PlayerUnlockMaxHeroLevelChange, PlayerFormationDragRotation,
    PlayerBattleFormationNtf, PowerFlyStartPointSet,

    // Assets and items
    RefreshItemAck, RefreshVMAck, RefreshXpAck, RefreshRecoverAck, RefreshSoldierAck, RefreshAssetAck, RefreshRssAck, UseItemAck,
    MergeItemAck, ItemStoreBuyUseAck, ItemStoreBuyAck, ItemStoreAck, DropAsset, TreasureBoxInfoNtf, OnNestGuardDailyTreauseTimesNtf,

    // Mail
    MailNewMail, NumMailUnreadChanged, MailListChange, MailContnetRefresh, MailDelAck, MailAttachmentChange, MailOnGetAttachment,
    MailQueryPlayerName, ReadAndCollectAllMail, MailNewBattleLog, MailRecentSendPlayerInfo,

    // The alliance
    AllianceInfoChange, AllianceRecommendUnionList, AllianceApplyRecordList, AllianceBeInvitedRecordList, AllianceQueryList,
    AllianceCreateCheck, AllianceCreate, AllianceDisband, AllianceJoin, AllianceCancelApply, AllianceAgree, AllianceMemberClassChange,
    AllianceMemberRemove, AllianceNameChange, AllianceNicknameChange, AllianceDescChange, AllianceManifestoChange, AllianceFlagChange,
    AllianceLangChange, AllianceJoinConditionChange, AllianceSettingChange, AllianceInfoDetail, AllianceLeaderTransfer,
    AllianceApplyRecordChange, AllianceHandleInvite, AllianceInvitedRecordChange, AllianceQueryPlayer, AllianceInviteQueryPlayer,
    AllianceInviteRecommendPlayer, AllianceInvitePlayer, AllianceCancelInvitePlayer, AllianceJoining, AllianceJoinSuccess,
    AllianceExiting, AllianceExitSuccess, AllianceRallyInfoUpdate, AllianceRallyListAck, AllianceCreateRallyAck,
    AllianceDisbandRallyAck, AllianceJoinRallyAck, AllianceRallyKickOutAck, AllianceRallyNtf, AllianceRallyDelNtf, AllianceHelpInfoAck,
    AllianceSeekUnionHelpAck, AllianceHelpAllMemberAck, AllianceHaveSeekedUnionHelpNtf, AllianceSeekUnionHelpNtf,
    AllianceBeUnionHelpedNtf, UnionGiftOverviewAck, UnionGiftClaimAck, UnionGiftTreasureBoxAck, UnionResearchAck, UnionGiftCountNtf,
    UnionTechRecommendAck, UnionTechDonateAck, ResearchUnionTechAck, RecommendUnionTechAck, UnionTechResearchAck, UnionTechNtf,
    UnionResearchNtf, UnionCantStartResearch, UnionApplySuccess, UnionApplyFaild, OnCloseAllianceMainUI, UnionRecruitAck,
    AllianceLimitLevelChange, UnionMemberKickOutSettingAck, UnionPromotionOpenAck, UnionPromotionPowerAck, UnionLeaderDismissAck,
    AutoRallyInfoRefresh, AllianceBuffRefresh, AllianceWarAreaIconActivity, AllianceWarAreaInfoUpdate, AllianceWarAreaGiveUp,
    AllianceWarAreaRobbed, AllianceWarDamageRankUpdate, AllianceWarCentralCityInfoAck, UnionFortBuildAck, UnionFortsInfo,
    UnionFortsInfoDel, UnionFortUnbuildAck, UnionLandsNtf, UnionLandDelNtf, UnionLandNtf, UnionFlagsInfo, UnionFlagsInfoDel,
    UnionAltarCollectAck, UnionAltarAck,

    // The world map
    EntityOutOfView, WildMapViewAck, EntityCreate, EntityUpdate, EntityDelete, CityTeleportOut, CityTeleportAck, ActiveShieldSucceed,
    TroopReturned, TroopDelete, BattleFrameNtf, BattleResult, BattleResultAssets, SceneWorldLoaded, TroopCreated, RallyStart,
    RallyCreated, RallyBattleStart, RallyBattleEnd, EnterBattle, ExitBattle, EntityEnterBattle, EntityExitBattle, EntityResourceUpdate,
    EntityResourceDelete, EntityCityUpdate, EntityCityLevelUpgrade, EntityResourceTroopChange, CameraStopFollow, EntityTroopExitGather,
    EntityTroopEnterGather, EntityHpMp, ScoutTroopCreated, ScoutTroopDelete, ScoutTroopUpdate, PlayerTroopRetreat, EntityRallyUpdate,
    OnNewScoutAck, CoordsMapEntityUpdate, WildMapUnionViewAck, UnionEntitiesNtf, UnionDelEntitiesNtf,

    // Windows and the main screen
    ShowUIMain, ShowUI, HideUI, OnAgainMainMenu, OnSwitchMainMenuBegin, OnSwitchMainUI, OnCloseAllDeepUI, DoSwitchCityMainUI,
    DoSwitchChapterMainUI, DoSwitchWorldMainUI, OnGuidEraTechID,

    // Chat and the feed
    OnCancelBlockPlayer, OnBlockPlayerAck, OnReportPlayerAck, CancelMyMute, OnImMuted, EVENT_FEED_RECEIVE_POST, EventFeedReceiveNotice,
    EVENT_FEED_RECEIVE_COMMENT, EVENT_FEED_RECEIVE_NOTICE, EVENT_FEED_REMOVE_POST_SEND_BY_MUTE_PLAYER,
    EVENT_FEED_REMOVE_COMMENT_SEND_BY_MUTE_PLAYER, EVENT_FEED_GET_PROFILE_ACK, EVENT_FEED_MUTE_PLAYER_ACK, EVENT_FEED_UNMUTE_PLAYER_ACK,
    EVENT_FEED_CREATE_COMMENT_ACK, EVENT_FEED_LIKE_ACK, EVENT_FEED_LIKE_CANCEL_ACK, EVENT_FEED_CREATE_POST_ACK,
    EVENT_FEED_REPORT_POST_ACK, EVENT_FEED_FOLLOW_ACK, EVENT_FEED_UNFOLLOW_ACK, EVENT_FEED_CHANGE_INTRO_ACK,
    EVENT_FEED_UPLOAD_FILE_SUCCESS, EVENT_FEED_UPLOAD_FILE_FAILED, EVENT_FEED_CREATE_PREVIEW_POST, EVENT_FEED_NEW_POST_NTF,
    EventSocialEliminateMute, EventSocialBeMuted, ChatOnLogin, ChatOnReLogin, PlayerHeadInfoAck, ChatReceiveNewMsg,
    ChatReceiveHistoryMsg, ChatGetAllUnionCustomRooms, ChatUpdatePinnedMsg, ChatCreateCustomChatRoomAck, ChatDeleteCustomChatRoomAck,
    ChatSetChatRoomAuthAck, TextSelectAck, MoveElementAck, ChatInputCustomizedEmoji, ChatCreatePreviewMessage, ChatMessageSendSuccess,
    ChatRoomConnectSuccess, ChatOnDisconnect, ContactListUpdate, OnCreateChatRoomAck, OnChatRoomNtf, OnInviteChatRoomMemberAck,
    OnChatRoomChangeNameAck, OnGetChatRoomPlayerInfo, OnSessionListInited, SendChatMessage,
    EventCreateCommentAckWithAdditionalDataReady, EventFeedReceiveNoticeWithAdditionalDataReady,
    ChatCreatePreviewMessageWithAdditionalDataReady, ChatReceiveHistoryMsgWithAdditionalDataReady,
    ChatReceiveNewMsgWithAdditionalDataReady, OnSessionUpdate, OnSessionListUpdate, OnChatRoomDelNtf, ContactListInited,
    OnChatRoomMemberLeaveAck, OnDeleteChatRoomAck, OnHaveSession, OnShowMsgMenu,

    // Tasks, eras and rewards
    NewShopBuyAck, VipFreeRewardAck, ChestChangeNtf, ChestRewardAck, QuestChangeNtf, QuestChangeNtfCfg, QuestRandomSelect, QuestInfoAck,
    EnterTaskPanel, EraTaskAck, EraTaskAckCfg, EraLevelUpAck, EraGetGiftAck, EraBuyGiftNtf, TechQuestAck, MilestoneRewardAck,
    GetServerHistoryRewardAck, GetServerHistoryAck,

    // Buffs and the city
    DefendTroopUpdate, GatherInfoDelete, UpdateBuffNtf, UpdateBuffDeleteNtf, PlayerCityAck, BuildingCreateComplete, BuildingLevelUp,
    UpdateAllBuildingInfo, BuildingUpdate, BuildingCreateAck, BuildingUpgradeAck, BuildingDeleteAck, BuildingResGatherAck,
    OnBuildingDeleteNtf, BuildingMoveAck, CityQueueUpdate, UpdateAccessToken, PlatformNtf, SdkPushTokenRefresh, WallCombustionStateNtf,
    WallCityDefenseNtf, WallCityDefenseAck, WallExtinguishingAck, WallCityRepairAck, WallChangeGarrisonHeroAck, WallGarrisonHeroNtf,

    // Search, support and fights
    WildMapSearchLock, WildMapSearchUnlock, WildMapSearchBeginJump, SearchNoResult, RankListAck, TransportRssAck, SupportOtherInfo,
    AllianceSupportQueueUpdate, AllianceSupportRecordInfo, TargetPlayerCityAck, FightUseSkill, FightSkillHit, FightBtnClick,
    EnergyGaugeUpdate, TroopDeleteTips, LiveFeedProfile, OtherStatsInfo, CityWallFlagUpdated, CityWallSlotUpdated, OnPutCityWallFlag,
    OnHeroLotteryAck, SettingValueChange, GetAllSignAck, SignNtf, KorvNewsUpdate, BreakingNews,

    // Packs and the tutorial
    ShopPackageList, RefreshPackage, DeletePackage, BuyPackageAsset, PacakgePopup, GuideTimeLineEnd, GuideTargetClick, GuideMaskClick,
    GuideAllianceMainOpen, GuideStepBeforeEnd, ValidClick, BeginShowRewards, ShowNextReward, FetchingProductList, EntityPos,

    // The level game and its skills
    RedPointNumChange, GoldChange, GameLevelChange, LevelBattleOver, LevelSpecialChange, LevelSpecialReward, RefreshMainUIRightSidebar,
    AutoMerge, ShowUnLockPanel, FlyTower, FlyCompose, OpenAutoMerge, OpenWorldAndTech, Open_Boss_Red, Close_Boss_Red, OnReqSkillsAck,
    OnUpgradeSkillAck, OnEquipSkillAck, OnGetNewSkill, OnUnlockSkill, OnShowSkillUIBlock, OnGetSkill, MainCitySkillLevelUp, RefreshTech,
    RefreshSkill, RefreshTotalSkillPower,

    // The shop
    ShopRed, OffLineGift, ShopLayout, SkinClick, RefreshSkin, RefreshSkinRed, ShopTabIndex, ShopTabClick, SliderRefresh,
    ItemStoreScroll, ShopModuleRefresh, OnRefreshBag, MonthCardRefresh, CommonGiftRefresh, AdEventGame, CommonTabClick,

    // Effects and gestures
    ShowNextCardEffect, OnRareCardShowOver, OnDrawCardShowOver, AssetPopToMainUIWorld, HideTriggerGuide, GuideShowBlackMask,
    OnClickDown, OnClickUp, OnDragStart, OnDrag, OnDragEnd, ReconnectInfoPanel, Gold_Fly, ShowLevelTips,

    // Line-ups, chapters and daily tasks
    RefreshLineData, RefreshHeroData, ClickHeroItem, ClickSelectedHeroItem, CancleSelectHeroItem, CloseSelectHeroItem, InitLineUpItem,
    ClickTab, ClickSelectItem, SendSelectHeroReq, DragHeroItem, InitializeCity, LevelUpOPeration, HeroOPerationUse,
    ClickHeroItem_ToLevelUp, CHANGE_SLG_OR_INNER, HideMainUIChapterTaskNode, ShowGameChapterGuideHero, HideGameChapterGuideHero,
    ShowMainUIChapterTaskNode, ShowGameChapterBossUI, ClickBackBtn, AddDailyQuest, UpdateDailyQuestProgress,
    UpdateDailyQuestChestProgress, GetRewardDailyQuest, GetRewardDailyQuestChest, SecondConfirm, RePowerDiamondAck, RePowerItemAck,
    RePowerAdvAck, UseRePowerItemAck, OnCloseCureUI, OnMarchPreparedAck, RefreshHeroSkill, HeroSkillUp, MainCityFightSuccess,
    RefreshCityHeroBefore, ShowMainMenu, ShowMainFakeWarGuideBubble, OnGetHookReward, CloseMainMenu, ChangeChatTypeByMainMenu,
    ShowMainCoinEffect, ChangeChatTypeByChatMenu, OnCloseSkillItemUI,

    // Heroes
    HeroLevelUpComplete, HeroSkillLvUpPlay, HeroUpStarComplete, HeroBuyCellFinish, HeroEquipsRefresh, HeroLockStateRefresh, HeroPowerUp,
    HeroPowerDown, OnHideMainMenu, OnHeroReminderInfoNtf, OnRemoveAwakeHeroModel, OnUIHeroSymbiontSelectOk, OnUIHeroSymbiontConnect,
    OnUIHeroSymbiontRemove, OnUIHeroSymbiontAltarSelectOk, OnUIHeroSymbiontAltarSelectRemoveOk, OnUIHeroSymbiontAltarBuySlot,
    OnUIHeroSymbiontAltarAddHeroAck, OnUIHeroSymbiontAltarRemoveHeroAck, OnUIHeroSymbiontAltarClearCdAck, OnUIHeroSymbiontAltarInfoNtf,
    OnUIHeroSymbiontAltarLevelUp, OnRefreshHeroListUI, OnEquipCompoundAnimPlayOk, OnUIDefendGateSelectHeroOk,
    OnUIDefendGateActiveFetters, OnUIRefreshDefendGateRedIcon, OnUIHeroLvBack, OnUIHeroOneKeyUpStar, OnPlayChapterTaskUnlockEffect,

    // Purchases and events
    OnBuyShopItemAck, OnBuyGift, HeroRecruitRefresh, ActiveBattlePass, BattlePassDataRefresh, BattlePassUnlock, BattlePassGift,
    AllianceRallyDataUpdate, ActvListNtf, ActvTmplRankNtf, TakeQuestRewardAck, ActvRankListAck, ActvAdd, ActivityDel, ActvDetailUpdate,
    ActvTmplCommanderNtf, ActvLoginNtf, ActvSignInAck, RefreshActvRedPoint, ActvCalQuestRewardAck, ActvCalChestRewardAck,
    ActvTmplCalendarNtf, ActvCalQuestScoreUpdateNtf, ActvCalQuestExchangeItemsAck, ActvTmplRechargeNtf, ActvRechargeRewardAck,
    ActvTmplBatpassNtf, ActvBatpassRewardAck, ActvUnlockPurchaseAck, ActvBatpassRewardsAck, ActvExchangeAck, ActvTmplExchangeNtf,
    ActvTmplQuestNtf, ActvQuestRewardAck, ActvTmplKingWarNtf, ActvTmplSummonMonsterNtf, ActvCalendarAck, ActvLuckyWheelNtf,
    ActvLuckyWheelLotteryAck, ActvLuckyWheelChangeAwardAck, ActvLuckyWheelGainStageAwardAck, ActvLuckyWheelManualRefreshAck, AIHelpTip,

    // Chapters, the dragon and soldiers
    ChapterQuestProcessChange, ChapterQuestStateChange, ChapterReward, ChapterQuestReward, ChapterQuestInfo, DragonDataRefresh,
    DragonRename, DragonLevelUp, DragonTechUp, DragonOnlineRewardRefresh, UpdateEvoInfoNtf, OnRefreshEvoRedPt, UpdateProduceInfo,
    SlgCampProduceAck, SlgCampProduceAccuAck, SlgCampProduceNumChange, OfflineRevenueRefresh, UnionGiftInfoAck, ReceiveGiftAck,
    ReceiveBigChestsAck,

    // Defence and the arena
    DefenseBattleFormationNtf, DefenseCampInfoNtf, ArenaPlayerDataNtf, ArenaShopBuyAck, ArenaRefreshChallengerAck,
    ArenaDefenseFormationAck, ArenaBattleOver, ArenaUpdateRedPoint, ArenaDefenseFormation, ArenaRankUpdate, DragonNestGuardRankUpdate,
    TrainSolider_Client, ComposeSolider_Client, SoliderLevelUp_Client, PvpInfoAck,

    // Favourites, friends and help
    GetUnionMessageAck, CoordsFavoritesAck, CoordsFavoritesMarkAck, CoordsFavoritesDelAck, FriendsSearchRefresh, FriendsListRefresh,
    FriendApplyListRefresh, FriendBlackListRefresh, FriendVisitNtf, CostSpeedUpPointAck, UnionHelpApplyAck, UnionHelpAck,
    UnionHelpListAck, UnionHelpNtf, UnionHelpDelNtf, UnionHelpStateChange, UnionHelpCountAck,

    // The throne war
    ThroneWarUpdateInfo, ThroneWarUpdateKingInfo, ThroneWarKingHistoryInfo, ThroneWarUpdateSelectRole, ThroneWarUpdateSelectRoleSearch,
    ThroneWarDamageRankUpdate, ThroneWarLeftGiftCountUpdate, ThroneWarDistributeGiftUpdate, ThroneWarGiftListUpdate,
    ThroneWarPositionUpdate,

    // Seasons, research and the camp
    ResetLayer, UpdateCoinCount, SeasonAchievementAck, NewSeasonShopNtf, UpdateEnemySpriteCount, UpdateSelfSpriteCount,
    RandomSoliderAck, RandomSoliderGetLuckAck, UpdateAllTechList, UpdateTech, ResearchCityTechAccuAck, TechTimeOver, TechInviteAck,
    QuestTurnInAck, TechLappingActive, LevelHangUpNtf, LevelSoliderMergeSuccess, EnableSoliderIdleFocus, DisableSoliderIdleFocus,
    GetTroopHerosPropsAck, None, OnCampTieChange, OnCampTieRewardChange, OnCampTieRewardClaim, OnCampGuideTrigger,
    WorldSituationRefresh, WorldSituationNewRankTipsChange, PlayerProgress, PlayerProgress3TimeCheck, PlayerProgress5TimeCheck,
}
