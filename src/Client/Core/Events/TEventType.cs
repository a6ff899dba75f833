using System.Net.Sockets;

namespace Common;

/// <summary>
/// Event types of the <see cref="EventMgr"/>. Add new ones at the end. Note that the default value isn't <see cref="None"/>.
/// </summary>
public enum TEventType
{
    // The application, login and reconnect
    ApplicationPause,
    [Carries<long>] ApplicationResume, // duration of the pause in milliseconds
    ApplicationRestart, ErrorCode,
    [Carries<bool, SocketError>] GatewayLogin, // success
    [Carries<bool, ErrCode, AuthAck, bool>] AuthLogin, // success, …; last: true only if the account has no characters yet
    [Carries<bool, ErrCode, LoginAck>] CharacterLogin, // success
    [Carries<bool, SDKLoginUserInfo, LoginUserData>] SDKLogin, // success
    GatewayConnecting, GatewayConnected,
    [Carries<SocketError>] GatewayDisconnect,
    AuthLogining, AuthLogined, GatewayReturn, AuthReturn, CharacterCreating, CharacterLogining, LoginSucceed, PlayerInfoReceived,
    AccountInfoRefresh,
    [Carries<ReconnectEnum>] TryReconnect,
    ReconnectBegin, ReconnectSuccess, ReconnectFail, ReconnectResetLogic,

    // The player
    PlayerProtect, PlayerAttackAlert,
    [Carries<long>] PlayerPowerChange, // difference
    PlayerLevelNtf,
    [Carries<ChangeNameAck>] PlayerChangeName,
    [Carries<ChangeNameCheckAck>] PlayerCheckName,
    [Carries<ChangeAvatarAck>] PlayerChangeAvatar,
    PlayerChangeCustomHeadIcon,
    [Carries<ChangeFrameAck>] PlayerChangeFrame,
    [Carries<ChangeFashionAck>] PlayerChangeFashion,
    [Carries<ChangeAvatarHeroAck>] PlayerChangeHeroSkeletal,
    [Carries<BattleDetailAck>] PlayerBattleDetail,
    [Carries<UnifyPlayerInfo>] PlayerTargetPlayerBase,
    [Carries<UnLockAvatarListAck>] PlayerUnlockAvatarList,
    PlayerUnlockFrameList,
    [Carries<ChangeBiographyAck>] PlayerChangeBiography,
    [Carries<ChangeNationalFlagAck>] PlayerChangeNationalFlag,
    PlayerAvatarFrameNtf, PlayerUnlockMaxHeroLevelChange,
    [Carries<Vector3>] PlayerFormationDragRotation,
    PlayerBattleFormationNtf,
    [Carries<Transform>] PowerFlyStartPointSet, // start of the effect that flies to the power display

    // Assets and items
    [Carries<List<Asset>>] RefreshItemAck,
    [Carries<List<Asset>>] RefreshVMAck,
    [Carries<List<Asset>>] RefreshXpAck,
    [Carries<List<Asset>>] RefreshRecoverAck,
    [Carries<List<Asset>>] RefreshSoldierAck,
    [Carries<List<Asset>>] RefreshAssetAck,
    [Carries<List<Asset>>] RefreshRssAck,
    [Carries<UseItemAck>] UseItemAck,
    [Carries<ItemMergeAck>] MergeItemAck,
    [Carries<ItemStoreBuyUseAck>] ItemStoreBuyUseAck,
    ItemStoreBuyAck, ItemStoreAck,
    [Carries<DropAssetNtf>] DropAsset,
    TreasureBoxInfoNtf, OnNestGuardDailyTreauseTimesNtf,

    // Mail
    [Carries<IEnumerable<MailBoxType>>] MailNewMail, // mailboxes
    [Carries<IEnumerable<MailBoxType>>] MailListChange,
    [Carries<string, UnifyPlayerInfo>] MailQueryPlayerName, // name that was searched for; player, null if not found
    [Carries<BReportLog>] MailNewBattleLog,
    NumMailUnreadChanged, MailAttachmentChange,

    // The alliance. An initial bool means success.
    AllianceInfoChange,
    [Carries<UnionInfoEx>] AllianceRecommendUnionList,
    [Carries<UnionInfoEx>] AllianceQueryList,
    [Carries<List<UnionInfo>>] AllianceApplyRecordList,
    [Carries<List<UnionInfo>>] AllianceBeInvitedRecordList,
    [Carries<int, ErrCode>] AllianceCreateCheck, // type of the check
    [Carries<bool>] AllianceCreate,
    [Carries<bool>] AllianceDisband,
    [Carries<bool>] AllianceLeaderTransfer,
    [Carries<bool>] AllianceNameChange,
    [Carries<bool>] AllianceNicknameChange,
    [Carries<bool>] AllianceDescChange,
    [Carries<bool>] AllianceManifestoChange,
    [Carries<bool>] AllianceFlagChange,
    [Carries<bool>] AllianceLangChange,
    [Carries<bool>] AllianceJoinConditionChange,
    [Carries<bool>] AllianceLimitLevelChange,
    [Carries<bool>] UnionMemberKickOutSettingAck,
    [Carries<bool>] UnionPromotionOpenAck,
    [Carries<bool>] UnionPromotionPowerAck,
    [Carries<bool, long, bool>] AllianceJoin, // alliance id, whether this is only an application
    [Carries<bool, long, bool>] AllianceAgree, // player id, whether they were accepted
    [Carries<bool, long, bool>] AllianceHandleInvite, // alliance id, whether the invitation was accepted
    [Carries<bool, long>] AllianceCancelApply,
    [Carries<bool, long>] AllianceMemberRemove,
    [Carries<bool, long>] AllianceInvitePlayer,
    [Carries<bool, long>] AllianceCancelInvitePlayer,
    [Carries<bool, long, int>] AllianceMemberClassChange, // member id, row of the new rank
    [Carries<bool, long>] UnionRecruitAck, // time of the last recruitment call
    [Carries<AllianceInfo>] AllianceInfoDetail,
    [Carries<long, string>] AllianceApplyRecordChange, // id and name of the alliance that refused
    [Carries<UnionInvitedNtf>] AllianceInvitedRecordChange,
    [Carries<List<UnifyPlayerInfo>>] AllianceQueryPlayer,
    [Carries<bool, List<PlayerBasicExtend>>] AllianceInviteQueryPlayer,
    [Carries<bool, List<PlayerBasicExtend>>] AllianceInviteRecommendPlayer,
    [Carries<long>] AllianceJoining, // alliance id
    AllianceSettingChange, AllianceJoinSuccess, AllianceExiting,
    AllianceExitSuccess, AllianceRallyInfoUpdate, AllianceRallyListAck, AllianceCreateRallyAck,
    [Carries<long>] AllianceDisbandRallyAck, // rally id
    AllianceJoinRallyAck,
    [Carries<long, long>] AllianceRallyKickOutAck, // rally id, id of the troop that was sent home
    [Carries<long>] AllianceRallyNtf, // rally id
    [Carries<long>] AllianceRallyDelNtf, // rally id
    AllianceHelpInfoAck, AllianceSeekUnionHelpAck,
    AllianceHelpAllMemberAck, AllianceHaveSeekedUnionHelpNtf, AllianceSeekUnionHelpNtf, AllianceBeUnionHelpedNtf, UnionGiftOverviewAck,
    UnionGiftClaimAck, UnionGiftTreasureBoxAck, UnionResearchAck, UnionGiftCountNtf, UnionTechRecommendAck,
    [Carries<AllianceTechData, int>] UnionTechDonateAck, // multiplier of the donation
    [Carries<AllianceTechData>] ResearchUnionTechAck,
    [Carries<AllianceTechData>] RecommendUnionTechAck,
    UnionTechResearchAck, UnionTechNtf, UnionResearchNtf, UnionCantStartResearch,
    UnionApplySuccess, UnionApplyFaild, OnCloseAllianceMainUI,
    UnionLeaderDismissAck, AutoRallyInfoRefresh, AllianceBuffRefresh,
    [Carries<bool>] AllianceWarAreaIconActivity, // whether the areas are shown
    AllianceWarAreaInfoUpdate,
    [Carries<int>] AllianceWarAreaGiveUp, // area id
    [Carries<int>] AllianceWarAreaRobbed, // area id
    AllianceWarDamageRankUpdate,
    [Carries<CentralCityInfo>] AllianceWarCentralCityInfoAck,
    [Carries<UnionFortBuildAck>] UnionFortBuildAck,
    [Carries<int>] UnionFortsInfoDel, // row of the fortress
    [Carries<long>] UnionFortUnbuildAck, // id of the fortress or flag
    [Carries<long>] UnionFlagsInfoDel, // flag id
    [Carries<List<TypIDVal>>] UnionAltarCollectAck, // collected resources
    UnionFortsInfo, UnionLandsNtf, UnionLandDelNtf, UnionLandNtf, UnionFlagsInfo, UnionAltarAck,

    // The world map
    WildMapViewAck,
    [Carries<WildMapViewAck>] CoordsMapEntityUpdate,
    [Carries<EntityInfo>] EntityUpdate,
    [Carries<List<long>>] EntityOutOfView, // ids; fired before their records are removed
    [Carries<List<long>>] EntityDelete, // ids; fired before their records are removed
    [Carries<EntityInfo>] TroopDeleteTips, // the deleted entity, which can be of any type
    [Carries<GetPositionByEntityIDAck>] EntityPos,
    [Carries<List<long>, Action, List<Vector3>>] CityTeleportOut, // ids, callback that removes them, previous positions
    [Carries<EntityInfo>] EntityCityUpdate,
    [Carries<bool>] PlayerCityDownScale, // true if the player's city is no longer shown in close-up
    [Carries<long>] EntityResourceDelete,
    [Carries<long, long>] EntityResourceTroopChange, // ids of the current and the previous gathering troop; 0 for none
    [Carries<long>] TroopCreated,
    [Carries<List<long>>] TroopDelete,
    [Carries<long>] TroopReturned, // troop id
    [Carries<long, long>] EntityEnterBattle, // ids of the troop and its target
    [Carries<long, long>] EntityExitBattle, // ids of the troop and its target
    [Carries<long>] EntityTroopEnterGather,
    [Carries<long>] EntityTroopExitGather,
    [Carries<long>] PlayerTroopRetreat,
    [Carries<EntityInfo>] DefendTroopUpdate,
    [Carries<EntityInfo>] EntityRallyUpdate,
    [Carries<BattleFrameV2Ntf>] BattleFrameNtf,
    [Carries<BattleResultNtf>] BattleResult,
    [Carries<BattleResultAssetsNtf>] BattleResultAssets,
    [Carries<long, long, long>] EntityHpMp, // entity id, maximum health, remaining health
    [Carries<long, int>] FightUseSkill, // on the map: entity id, skill variant
    [Carries<long>] FightSkillHit, // on the map: id of the target
    EntityCreate, CityTeleportAck, CityTeleportStep, ActiveShieldSucceed, SceneWorldLoaded,
    [Carries<Rally>] RallyStart,
    [Carries<Rally>] RallyCreated,
    [Carries<Rally>] RallyBattleStart,
    [Carries<Rally>] RallyBattleEnd,
    EnterBattle, ExitBattle, EntityResourceUpdate, EntityCityLevelUpgrade, CameraStopFollow,
    [Carries<NewScoutAck>] OnNewScoutAck,
    ScoutTroopCreated, ScoutTroopDelete, ScoutTroopUpdate, WildMapUnionViewAck, UnionEntitiesNtf, UnionDelEntitiesNtf,

    // Windows and the main screen
    ScreenLayoutChanged, // the size or shape of the program's window changed, or the pages shown side by side
    ShowUIMain,
    [Carries<string>] UIOpening, // name of the window, which may still be loading
    [Carries<string, WindowBase>] ShowUI, // window name
    [Carries<string, WindowBase>] HideUI, // window name
    [Carries<bool>] FieldCovered, // true if a window blocks dragging the merge field, false once it is hidden
    [Carries<float>] MapZoomed, // the new zoom
    MapZoomReleased,
    [Carries<string>] OnAgainMainMenu,
    [Carries<string>] OnSwitchMainMenuBegin,
    [Carries<string>] OnSwitchMainUI,
    OnCloseAllDeepUI, DoSwitchCityMainUI, DoSwitchChapterMainUI, DoSwitchWorldMainUI, OnGuidEraTechID,

    // Chat and the feed
    OnCancelBlockPlayer, OnBlockPlayerAck,
    [Carries<PlayerMuteAck>] OnReportPlayerAck,
    CancelMyMute, OnImMuted, EventFeedReceiveNotice,
    [Carries<PullTimming, PostListType>] EVENT_FEED_RECEIVE_POST, // type of page, Invalid if the answer was ignored
    [Carries<PullTimming, long>] EVENT_FEED_RECEIVE_COMMENT, // type of page, Invalid if the answer was ignored; post id
    [Carries<PullTimming>] EVENT_FEED_RECEIVE_NOTICE, // type of page, Invalid if the answer was ignored
    EVENT_FEED_REMOVE_POST_SEND_BY_MUTE_PLAYER, EVENT_FEED_REMOVE_COMMENT_SEND_BY_MUTE_PLAYER,
    [Carries<GetProfileAck>] EVENT_FEED_GET_PROFILE_ACK,
    [Carries<MutePlayerAck>] EVENT_FEED_MUTE_PLAYER_ACK,
    [Carries<UnMutePlayerAck>] EVENT_FEED_UNMUTE_PLAYER_ACK,
    [Carries<CreateCommentAck>] EVENT_FEED_CREATE_COMMENT_ACK,
    [Carries<LikeAck>] EVENT_FEED_LIKE_ACK,
    [Carries<LikeCancelAck>] EVENT_FEED_LIKE_CANCEL_ACK,
    [Carries<CreatePostAck>] EVENT_FEED_CREATE_POST_ACK,
    [Carries<ReportPostAck>] EVENT_FEED_REPORT_POST_ACK,
    [Carries<FollowAck>] EVENT_FEED_FOLLOW_ACK,
    [Carries<UnFollowAck>] EVENT_FEED_UNFOLLOW_ACK,
    [Carries<ChangePlayerIntroAck>] EVENT_FEED_CHANGE_INTRO_ACK,
    EVENT_FEED_UPLOAD_FILE_SUCCESS, EVENT_FEED_UPLOAD_FILE_FAILED,
    [Carries<Post, long>] EVENT_FEED_CREATE_PREVIEW_POST, // request id
    [Carries<Post>] EVENT_FEED_NEW_POST_NTF,
    EventSocialEliminateMute, EventSocialBeMuted,
    ChatOnLogin, ChatOnReLogin,
    [Carries<Dictionary<long, PlayerHeadInfo>>] PlayerHeadInfoAck,
    [Carries<string, WrapedMessage>] ChatReceiveNewMsg, // channel id
    [Carries<string, WrapedMessage>] ChatMessageRefused, // channel id; the message won't be delivered
    [Carries<int, string>] ChatReceiveHistoryMsg, // number of messages, channel id
    ChatGetAllUnionCustomRooms,
    [Carries<string>] ChatUpdatePinnedMsg, // room id
    [Carries<bool>] ChatCreateCustomChatRoomAck, // success
    [Carries<bool>] ChatDeleteCustomChatRoomAck, // success
    [Carries<bool>] ChatSetChatRoomAuthAck, // success
    TextSelectAck, MoveElementAck,
    [Carries<string>] ChatInputCustomizedEmoji, // tag of the emoji
    [Carries<WrapedMessage>] ChatCreatePreviewMessage,
    [Carries<ChatMessage>] ChatMessageSendSuccess,
    [Carries<string>] ChatRoomConnectSuccess, // name of the room
    ChatOnDisconnect, ContactListUpdate,
    [Carries<CreateChatRoomAck>] OnCreateChatRoomAck,
    [Carries<ChatRoomNtf>] OnChatRoomNtf,
    OnInviteChatRoomMemberAck,
    [Carries<ChatRoomChangeNameAck>] OnChatRoomChangeNameAck,
    [Carries<List<UnifyPlayerInfo>>] OnGetChatRoomPlayerInfo,
    OnSessionListInited,
    SendChatMessage, EventCreateCommentAckWithAdditionalDataReady, EventFeedReceiveNoticeWithAdditionalDataReady,

    [Carries<WrapedMessage>] ChatCreatePreviewMessageWithAdditionalDataReady,
    [Carries<int, string>] ChatReceiveHistoryMsgWithAdditionalDataReady, // number of messages, channel id
    [Carries<string, WrapedMessage>] ChatReceiveNewMsgWithAdditionalDataReady, // channel id
    [Carries<string[]>] OnSessionUpdate, // conversation ids
    OnSessionListUpdate,
    [Carries<ChatRoomDelNtf>] OnChatRoomDelNtf,
    ContactListInited,
    [Carries<ChatRoomMemberLeaveAck>] OnChatRoomMemberLeaveAck,
    [Carries<DeleteChatRoomAck>] OnDeleteChatRoomAck,
    OnHaveSession,
    OnShowMsgMenu,

    // Tasks, eras and rewards
    [Carries<ShopType>] NewShopBuyAck,
    [Carries<List<TypIDVal>>] VipFreeRewardAck, // rewards
    [Carries<int>] VipInfoChanged, // previous level
    ChestChangeNtf,
    [Carries<int>] ChestRewardAck, // row of the chest
    [Carries<QuestChangeNtf>] QuestChangeNtf,
    [Carries<int>] QuestChangeNtfCfg, // row of the quest
    QuestRandomSelect, QuestInfoAck, EnterTaskPanel, EraTaskAck,
    [Carries<int>] EraTaskAckCfg, // row of the quest
    EraLevelUpAck, EraGetGiftAck, EraBuyGiftNtf, TechQuestAck, MilestoneRewardAck, GetServerHistoryRewardAck, GetServerHistoryAck,

    // Buffs and the city
    GatherInfoDelete,
    [Carries<List<Buff>>] UpdateBuffNtf,
    [Carries<List<long>>] UpdateBuffDeleteNtf, // buff ids
    PlayerCityAck, BuildingLevelUp, UpdateAllBuildingInfo, BuildingResGatherAck, OnBuildingDeleteNtf, CityQueueUpdate,
    [Carries<long>] BuildingCreateComplete, // building id
    [Carries<long>] BuildingUpdate, // building id
    [Carries<BuildingCreateAck>] BuildingCreateAck,
    [Carries<BuildingUpgradeAck>] BuildingUpgradeAck,
    [Carries<BuildingDeleteAck>] BuildingDeleteAck,
    [Carries<BuildingMoveAck>] BuildingMoveAck,
    [Carries<string>] UpdateAccessToken,
    [Carries<PlatformNtf>] PlatformNtf,
    [Carries<string>] SdkPushTokenRefresh,
    [Carries<CombustionStateNtf>] WallCombustionStateNtf,
    [Carries<CityDefenseNtf>] WallCityDefenseNtf,
    [Carries<CityDefenseAck>] WallCityDefenseAck,
    [Carries<ExtinguishingAck>] WallExtinguishingAck,
    [Carries<CityRepairAck>] WallCityRepairAck,
    [Carries<ChangeGarrisonHeroAck>] WallChangeGarrisonHeroAck,
    [Carries<GarrisonHero>] WallGarrisonHeroNtf,

    // Search, support and fights
    WildMapSearchLock, WildMapSearchUnlock, WildMapSearchBeginJump, SearchNoResult,
    [Carries<RankType, long>] RankListAck, // ranking, id from the request
    TransportRssAck,
    [Carries<OtherReinforceInfoAck>] SupportOtherInfo,
    [Carries<DealingsAck>] DealingsTold,
    AllianceSupportQueueUpdate,
    [Carries<List<ReinforceRecord>>] AllianceSupportRecordInfo,
    [Carries<UnionMemberCityAck>] TargetPlayerCityAck,
    FightBtnClick, EnergyGaugeUpdate,
    [Carries<GetProfileAck>] LiveFeedProfile,
    [Carries<PlayerCounterAck>] OtherStatsInfo,
    [Carries<CityWallFlag>] CityWallFlagUpdated,
    [Carries<CityWallSlot>] CityWallSlotUpdated,
    OnPutCityWallFlag, OnHeroLotteryAck,
    [Carries<LSetting.NotifiSettingType, float>] SettingValueChange,
    [Carries<GetAllSignAck>] GetAllSignAck,
    [Carries<SignNtf>] SignNtf,
    KorvNewsUpdate, BreakingNews,

    // Packs and the tutorial
    ShopPackageList,
    [Carries<string>] RefreshPackage, // pack key
    [Carries<string>] DeletePackage, // pack key
    [Carries<IAPPayNtf>] BuyPackageAsset,
    [Carries<IAPPopupNtf>] PacakgePopup,
    GuideTimeLineEnd,
    [Carries<string>] GuideTargetClick, // target key
    GuideMaskClick, GuideAllianceMainOpen, GuideStepBeforeEnd, ValidClick, BeginShowRewards, ShowNextReward, FetchingProductList,

    // Stages, the merge field, and skills
    [Carries<int, string>] RedPointNumChange, // module id, node name
    GoldChange, GameLevelChange, LevelBattleOver, LevelBattleRefused, LevelSpecialChange,
    [Carries<List<TypIDVal>>] LevelSpecialReward,
    RefreshMainUIRightSidebar, AutoMerge,
    MergeTimeChange, // remaining time of automatic merging
    [Carries<UnLockType>] ShowUnLockPanel,
    [Carries<MapLandInfo>] FlyTower,
    [Carries<int, MapLandInfo>] FlyCompose, // total number of merge places
    OpenAutoMerge, OpenWorldAndTech, Open_Boss_Red, Close_Boss_Red, OnReqSkillsAck,
    [Carries<ResearchTechAck>] OnUpgradeSkillAck,
    OnEquipSkillAck,
    [Carries<SkillData>] OnGetNewSkill,
    [Carries<SkillData>] OnUnlockSkill,
    OnShowSkillUIBlock, OnGetSkill, MainCitySkillLevelUp, RefreshTech, RefreshSkill, RefreshTotalSkillPower,

    // The shop
    [Carries<ShopTabEnum>] ShopRed,
    OffLineGift, ShopLayout, SkinClick, RefreshSkin, RefreshSkinRed,
    [Carries<ShopTabEnum>] ShopTabIndex, // page that the open shop or gift centre switches to
    ShopTabClick, SliderRefresh, ItemStoreScroll,
    [Carries<ShopModuleEnum>] ShopModuleRefresh,
    OnRefreshBag, MonthCardRefresh,
    CommonGiftRefresh, // the packs may have changed
    SunsChanged, // the store reported the balance of paper suns
    CommonTabClick,
    [Carries<int>] AdEventGame, // id of the paid offer

    // Effects and gestures
    [Carries<int>] ShowNextCardEffect, // index of the card whose hero was just hidden
    OnRareCardShowOver, OnDrawCardShowOver,
    [Carries<string>] HideTriggerGuide, // the city's tab if it was clicked again, otherwise ""
    GuideShowBlackMask, OnClickDown, OnClickUp, OnDragStart, OnDrag, OnDragEnd,
    [Carries<bool>] ReconnectInfoPanel, // visibility
    [Carries<Vector3, int>] Gold_Fly, // world position, amount
    ShowLevelTips,

    // Line-ups, chapters and daily tasks
    [Carries<bool, int>] RefreshLineData, // whether heroes changed; index of the line-up, or -1 for all
    [Carries<bool>] RefreshHeroData,
    [Carries<HeroData, RectTransform>] ClickHeroItem,
    [Carries<long>] ClickSelectedHeroItem, // hero id
    CancleSelectHeroItem, CloseSelectHeroItem,
    [Carries<bool>] InitLineUpItem,
    [Carries<int, bool>] ClickTab, // index of the tab; always true
    ClickSelectItem,
    SendSelectHeroReq, DragHeroItem, InitializeCity, LevelUpOPeration, HeroOPerationUse, ClickHeroItem_ToLevelUp, CHANGE_SLG_OR_INNER,
    HideMainUIChapterTaskNode, ShowGameChapterGuideHero, HideGameChapterGuideHero, ShowMainUIChapterTaskNode, ShowGameChapterBossUI,
    ClickBackBtn,
    [Carries<Quest>] AddDailyQuest,
    [Carries<Quest>] UpdateDailyQuestProgress,
    UpdateDailyQuestChestProgress, // also for points, and after all tasks were replaced
    [Carries<Quest>] GetRewardDailyQuest,
    [Carries<Chest, List<TypIDVal>>] GetRewardDailyQuestChest, // contents
    [Carries<bool>] SecondConfirm, // new state of the checkbox
    [Carries<RePowerDiamondAck>] RePowerDiamondAck,
    [Carries<RePowerItemAck>] RePowerItemAck,
    [Carries<RePowerAdvAck>] RePowerAdvAck,
    [Carries<UseItemAck>] UseRePowerItemAck,
    OnCloseCureUI,
    [Carries<MarchPreparedAck>] OnMarchPreparedAck,
    [Carries<HeroData, bool>] RefreshHeroSkill, // whether the hero is busy
    HeroSkillUp, MainCityFightSuccess, RefreshCityHeroBefore,
    [Carries<bool>] ShowMainMenu, // visibility
    ShowMainFakeWarGuideBubble, OnGetHookReward,
    [Carries<bool>] CloseMainMenu, // visibility
    [Carries<ChatTabs>] ChangeChatTypeByMainMenu,
    ShowMainCoinEffect,
    [Carries<int>] ChangeChatTypeByChatMenu,
    OnCloseSkillItemUI,

    // Heroes
    [Carries<long>] HeroLevelUpComplete, // hero id
    [Carries<int>] HeroSkillLvUpPlay,
    [Carries<long>] HeroUpStarComplete, // hero id
    HeroBuyCellFinish,
    [Carries<List<int>, long>] HeroEquipsRefresh, // for each slot, its index if the equipment changed, else -1; hero id
    HeroLockStateRefresh,
    [Carries<long, long>] HeroPowerUp, // hero id, previous power
    [Carries<long, long>] HeroPowerDown, // hero id, previous power
    OnHideMainMenu, OnHeroReminderInfoNtf, OnRemoveAwakeHeroModel,
    [Carries<long>] OnUIHeroSymbiontSelectOk, // id of the partner; 0 for none
    [Carries<long>] OnUIHeroSymbiontConnect, // id of the symbiont
    [Carries<long>] OnUIHeroSymbiontRemove, // id of the symbiont
    [Carries<long, int>] OnUIHeroSymbiontAltarSelectOk, // hero id, slot
    [Carries<long, int, bool>] OnUIHeroSymbiontAltarSelectRemoveOk, // hero id, slot, whether to take off the equipment
    [Carries<int>] OnUIHeroSymbiontAltarBuySlot, // the new slot
    [Carries<long, int, int, long>] OnUIHeroSymbiontAltarAddHeroAck, // hero id, slot, previous level and power
    [Carries<long, int, long>] OnUIHeroSymbiontAltarRemoveHeroAck, // hero id, slot, time at which the slot is free again
    [Carries<int>] OnUIHeroSymbiontAltarClearCdAck, // the slot
    OnUIHeroSymbiontAltarInfoNtf, OnUIHeroSymbiontAltarLevelUp, OnRefreshHeroListUI, OnEquipCompoundAnimPlayOk,
    [Carries<long, int, int>] OnUIDefendGateSelectHeroOk, // hero id, position, gate
    [Carries<int>] OnUIDefendGateActiveFetters, // bond id
    OnUIRefreshDefendGateRedIcon,
    [Carries<long, int, long>] OnUIHeroLvBack, // hero id, previous level and power
    [Carries<List<TypIDVal>, List<HeroData>>] OnUIHeroOneKeyUpStar, // refunds and the promoted heroes as rewards; the promoted heroes
    OnPlayChapterTaskUnlockEffect,

    // Purchases and events
    OnBuyShopItemAck, OnBuyGift, HeroRecruitRefresh, ActiveBattlePass, BattlePassDataRefresh, BattlePassUnlock, BattlePassGift,
    AllianceRallyDataUpdate, ActvListNtf, AIHelpTip,
    ActvRankListAck, ActvCalendarAck, ActvUnlockPurchaseAck, RefreshActvRedPoint,

    // Changes to the player's events, with the id of the event
    [Carries<long>] ActvAdd,
    [Carries<long>] ActivityDel,
    [Carries<long>] ActvDetailUpdate,
    [Carries<long>] ActvDetailNtf,

    // Rewards claimed in an event, and the id of the event
    [Carries<List<TypIDVal>, long>] TakeQuestRewardAck,
    [Carries<List<TypIDVal>, long>] ActvCalQuestRewardAck,
    [Carries<List<TypIDVal>, long>] ActvCalChestRewardAck,
    [Carries<List<TypIDVal>, long>] ActvCalQuestExchangeItemsAck,
    [Carries<List<TypIDVal>, long>] ActvSignInAck,
    [Carries<List<TypIDVal>, long>] ActvQuestRewardAck,
    [Carries<List<TypIDVal>, long>] ActvRechargeRewardAck,
    [Carries<List<TypIDVal>, long>] ActvBatpassRewardAck,
    [Carries<List<TypIDVal>, long>] ActvBatpassRewardsAck,
    [Carries<List<TypIDVal>, long>] ActvExchangeAck,

    // Other answers and notices about events
    [Carries<ActvCalQuestScoreUpdateNtf>] ActvCalQuestScoreUpdateNtf,
    [Carries<ActvLuckyWheelLotteryAck>] ActvLuckyWheelLotteryAck,
    [Carries<ActvLuckyWheelChangeAwardAck>] ActvLuckyWheelChangeAwardAck,
    [Carries<ActvLuckyWheelGainStageAwardAck>] ActvLuckyWheelGainStageAwardAck,
    [Carries<ActvLuckyWheelManualRefreshAck>] ActvLuckyWheelManualRefreshAck,

    // Chapters, the dragon and soldiers
    [Carries<R8Quest>] ChapterQuestProcessChange,
    [Carries<R8Quest>] ChapterQuestStateChange,
    [Carries<ChapterQuestInfo>] ChapterReward,
    ChapterQuestReward, ChapterQuestInfo, DragonDataRefresh, DragonRename,
    [Carries<int>] DragonLevelUp,
    [Carries<DragonTech>] DragonTechUp,
    DragonOnlineRewardRefresh,
    [Carries<int>] UpdateEvoInfoNtf, // type of soldier whose level or experience changed
    OnRefreshEvoRedPt, UpdateProduceInfo, SlgCampProduceAck, SlgCampProduceAccuAck,
    [Carries<long, long>] SlgCampProduceNumChange, // current and previous reserve
    OfflineRevenueRefresh, UnionGiftInfoAck,
    [Carries<ReceiveGiftAck>] ReceiveGiftAck,
    [Carries<ReceiveBigChestAck>] ReceiveBigChestsAck,

    // Defence and the arena
    [Carries<List<long>>] DefenseBattleFormationNtf,
    [Carries<CampInfo>] DefenseCampInfoNtf,
    ArenaPlayerDataNtf,
    [Carries<int>] ArenaShopBuyAck, // id of the offer
    ArenaRefreshChallengerAck,
    [Carries<ArenaDefenseFormationAck>] ArenaDefenseFormationAck,
    ArenaBattleOver, ArenaUpdateRedPoint, ArenaDefenseFormation, ArenaRankUpdate, DragonNestGuardRankUpdate,
    PvpInfoAck,

    // Favourites, friends and help
    [Carries<long, List<UnionMessageBoard>>] GetUnionMessageAck, // id of the board's owner
    [Carries<CoordsFavoritesAck>] CoordsFavoritesAck, // each answer contains the whole list
    [Carries<CoordsFavoritesMarkAck>] CoordsFavoritesMarkAck,
    [Carries<CoordsFavoritesDelAck>] CoordsFavoritesDelAck,
    [Carries<PlayerSummary>] FriendsSearchRefresh,
    FriendsListRefresh, FriendApplyListRefresh, FriendBlackListRefresh,
    [Carries<FriendVisitNtf>] FriendVisitNtf,
    CostSpeedUpPointAck,
    [Carries<bool>] UnionHelpApplyAck, // success
    UnionHelpAck, UnionHelpListAck,
    UnionHelpNtf, UnionHelpDelNtf, UnionHelpStateChange, UnionHelpCountAck,

    // The throne war
    ThroneWarUpdateInfo, ThroneWarUpdateKingInfo, ThroneWarKingHistoryInfo, ThroneWarUpdateSelectRole, ThroneWarUpdateSelectRoleSearch,
    ThroneWarDamageRankUpdate, ThroneWarLeftGiftCountUpdate, ThroneWarDistributeGiftUpdate, ThroneWarGiftListUpdate,
    [Carries<int>] ThroneWarPositionUpdate, // the position; 0 for all

    // Seasons, research and the camp
    ResetLayer, UpdateCoinCount, SeasonAchievementAck, NewSeasonShopNtf, UpdateEnemySpriteCount, UpdateSelfSpriteCount,
    [Carries<RandomSoliderAck, int>] RandomSoliderAck, // previous luck
    [Carries<RandomSoliderGetLuckAck>] RandomSoliderGetLuckAck,
    UpdateAllTechList,
    [Carries<int>] UpdateTech, // type of technology
    [Carries<ResearchCityTechAccuAck>] ResearchCityTechAccuAck,
    [Carries<int>] TechTimeOver, // type of technology
    TechInviteAck,
    [Carries<int>] QuestTurnInAck, // row of the quest
    [Carries<int>] TechLappingActive, // type of technology
    LevelHangUpNtf,
    [Carries<int, int>] LevelSoliderMergeSuccess, // cell, id of the new soldier
    [Carries<List<int>>] EnableSoliderIdleFocus, // cells of the soldiers
    DisableSoliderIdleFocus,
    [Carries<GetTroopHerosPropsAck>] GetTroopHerosPropsAck,
    None,
    [Carries<CampTies>] OnCampTieChange,
    OnCampTieRewardChange, OnCampTieRewardClaim, OnCampGuideTrigger, WorldSituationRefresh, WorldSituationNewRankTipsChange,
    [Carries<PlayerProgressData>] PlayerProgress,
    PlayerProgress3TimeCheck, PlayerProgress5TimeCheck, MarchOrdered, BoardTouched, StageInfoReceived, PlayEnding, FieldOfferChanged,

    /// <summary>The player pressed the back key while no window was open that it could close.</summary>
    BackKeyUnhandled,

    /// <summary>The hero, conversation or letter that is open may have changed. Lists update their selected row.</summary>
    OpenEntryChanged,

    /// <summary>The server has sent the events that happened while the player was offline.</summary>
    PastNewsReceived,

    /// <summary>After a reconnect, the server has sent the number of soldiers that the player has drawn, and their luck.</summary>
    SoldierDrawsReceived,

    /// <summary>A new day has begun. Days end at midnight UTC.</summary>
    DayStarted,

    /// <summary>A step of the tutorial that points at an object has appeared.</summary>
    [Carries<SceneObject>] GuideTargetShown,

    /// <summary>The player has started to drag the tutorial's target instead of clicking it.</summary>
    [Carries<Vector2>] GuideTargetDragged, // screen position where the drag started

    /// <summary>The player has read the new messages on their alliance's board.</summary>
    UnionBoardRead,
}
