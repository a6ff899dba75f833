using System.Net.Sockets;

namespace Common;

/// <summary>
/// The kinds of event on the <see cref="EventMgr"/>. New ones go at the end; the default value is not <see cref="None"/>.
/// </summary>
public enum TEventType
{
    // The application, login and reconnect
    ApplicationPause,
    [Carries<long>] ApplicationResume, // the milliseconds it was paused
    ApplicationRestart, ErrorCode,
    [Carries<bool, SocketError>] GatewayLogin, // whether it worked
    [Carries<bool, ErrCode, AuthAck, bool>] AuthLogin, // whether it worked; last: nobody owns the account yet
    [Carries<bool, ErrCode, LoginAck>] CharacterLogin, // whether it worked
    [Carries<bool, SDKLoginUserInfo, LoginUserData>] SDKLogin, // whether it worked
    GatewayConnecting, GatewayConnected,
    [Carries<SocketError>] GatewayDisconnect,
    AuthLogining, AuthLogined, GatewayReturn, AuthReturn, CharacterCreating, CharacterLogining, LoginSucceed, PlayerInfoReceived,
    AccountInfoRefresh,
    [Carries<ReconnectEnum>] TryReconnect,
    ReconnectBegin, ReconnectSuccess, ReconnectFail, ReconnectResetLogic,

    // The player
    PlayerProtect, PlayerAttackAlert,
    [Carries<long>] PlayerPowerChange, // by how much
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
    [Carries<Transform>] PowerFlyStartPointSet, // from where the glow of won power flies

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
    [Carries<IEnumerable<MailBoxType>>] MailNewMail, // the boxes
    [Carries<IEnumerable<MailBoxType>>] MailListChange,
    [Carries<string, UnifyPlayerInfo>] MailQueryPlayerName, // the name as it was asked for; nobody if there is no such player
    [Carries<BReportLog>] MailNewBattleLog,
    NumMailUnreadChanged, MailAttachmentChange,

    // The alliance. A first bool says whether what was asked has worked.
    AllianceInfoChange,
    [Carries<UnionInfoEx>] AllianceRecommendUnionList,
    [Carries<UnionInfoEx>] AllianceQueryList,
    [Carries<List<UnionInfo>>] AllianceApplyRecordList,
    [Carries<List<UnionInfo>>] AllianceBeInvitedRecordList,
    [Carries<int, ErrCode>] AllianceCreateCheck, // what was checked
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
    [Carries<bool, long, bool>] AllianceJoin, // the alliance, whether it was only asked
    [Carries<bool, long, bool>] AllianceAgree, // whom or what it is about, whether it was agreed
    [Carries<bool, long, bool>] AllianceHandleInvite, // whom or what it is about, whether it was agreed
    [Carries<bool, long>] AllianceCancelApply,
    [Carries<bool, long>] AllianceMemberRemove,
    [Carries<bool, long>] AllianceInvitePlayer,
    [Carries<bool, long>] AllianceCancelInvitePlayer,
    [Carries<bool, long, int>] AllianceMemberClassChange, // the member, the row of the rank
    [Carries<bool, long>] UnionRecruitAck, // when the alliance last called for members
    [Carries<AllianceInfo>] AllianceInfoDetail,
    [Carries<long, string>] AllianceApplyRecordChange, // the alliance that has refused, its name
    [Carries<UnionInvitedNtf>] AllianceInvitedRecordChange,
    [Carries<List<UnifyPlayerInfo>>] AllianceQueryPlayer,
    [Carries<bool, List<PlayerBasicExtend>>] AllianceInviteQueryPlayer,
    [Carries<bool, List<PlayerBasicExtend>>] AllianceInviteRecommendPlayer,
    [Carries<long>] AllianceJoining, // the alliance
    AllianceSettingChange, AllianceJoinSuccess, AllianceExiting,
    AllianceExitSuccess, AllianceRallyInfoUpdate, AllianceRallyListAck, AllianceCreateRallyAck,
    [Carries<long>] AllianceDisbandRallyAck, // the rally
    AllianceJoinRallyAck,
    [Carries<long, long>] AllianceRallyKickOutAck, // the rally, the troop that was sent home
    [Carries<long>] AllianceRallyNtf, // the rally
    [Carries<long>] AllianceRallyDelNtf, // the rally
    AllianceHelpInfoAck, AllianceSeekUnionHelpAck,
    AllianceHelpAllMemberAck, AllianceHaveSeekedUnionHelpNtf, AllianceSeekUnionHelpNtf, AllianceBeUnionHelpedNtf, UnionGiftOverviewAck,
    UnionGiftClaimAck, UnionGiftTreasureBoxAck, UnionResearchAck, UnionGiftCountNtf, UnionTechRecommendAck,
    [Carries<AllianceTechData, int>] UnionTechDonateAck, // how many times it counts
    [Carries<AllianceTechData>] ResearchUnionTechAck,
    [Carries<AllianceTechData>] RecommendUnionTechAck,
    UnionTechResearchAck, UnionTechNtf, UnionResearchNtf, UnionCantStartResearch,
    UnionApplySuccess, UnionApplyFaild, OnCloseAllianceMainUI,
    UnionLeaderDismissAck, AutoRallyInfoRefresh, AllianceBuffRefresh,
    [Carries<bool>] AllianceWarAreaIconActivity, // whether the area is shown
    AllianceWarAreaInfoUpdate,
    [Carries<int>] AllianceWarAreaGiveUp, // the area
    [Carries<int>] AllianceWarAreaRobbed, // the area
    AllianceWarDamageRankUpdate,
    [Carries<CentralCityInfo>] AllianceWarCentralCityInfoAck,
    [Carries<UnionFortBuildAck>] UnionFortBuildAck,
    [Carries<int>] UnionFortsInfoDel, // the fort's row
    [Carries<long>] UnionFortUnbuildAck, // the fort or flag
    [Carries<long>] UnionFlagsInfoDel, // the flag
    [Carries<List<TypIDVal>>] UnionAltarCollectAck, // what was collected
    UnionFortsInfo, UnionLandsNtf, UnionLandDelNtf, UnionLandNtf, UnionFlagsInfo, UnionAltarAck,

    // The world map
    WildMapViewAck, // an answer is worked in; also when the client has found something by itself
    [Carries<WildMapViewAck>] CoordsMapEntityUpdate,
    [Carries<EntityInfo>] EntityUpdate,
    [Carries<List<long>>] EntityOutOfView, // ids, while their records are still there
    [Carries<List<long>>] EntityDelete, // ids, while their records are still there
    [Carries<EntityInfo>] TroopDeleteTips, // whatever was deleted
    [Carries<GetPositionByEntityIDAck>] EntityPos,
    [Carries<List<long>, Action, List<Vector3>>] CityTeleportOut, // ids, what removes them, and where they stood
    [Carries<EntityInfo>] EntityCityUpdate,
    [Carries<bool>] PlayerCityDownScale, // whether the player's city is no longer seen from near
    [Carries<long>] EntityResourceDelete,
    [Carries<long, long>] EntityResourceTroopChange, // the troop that gathers there now, and the one before; 0 for none
    [Carries<long>] TroopCreated,
    [Carries<List<long>>] TroopDelete,
    [Carries<long>] TroopReturned, // its id
    [Carries<long, long>] EntityEnterBattle, // who, and against whom
    [Carries<long, long>] EntityExitBattle, // who, and against whom
    [Carries<long>] EntityTroopEnterGather,
    [Carries<long>] EntityTroopExitGather,
    [Carries<long>] PlayerTroopRetreat,
    [Carries<EntityInfo>] DefendTroopUpdate,
    [Carries<EntityInfo>] EntityRallyUpdate,
    [Carries<BattleFrameV2Ntf>] BattleFrameNtf,
    [Carries<BattleResultNtf>] BattleResult,
    [Carries<BattleResultAssetsNtf>] BattleResultAssets,
    [Carries<long, long, long>] EntityHpMp, // who fights, its full health, and what is left of it
    [Carries<long, int>] FightUseSkill, // on the map: who, and which
    [Carries<long>] FightSkillHit, // on the map: whom
    EntityCreate, CityTeleportAck, CityTeleportStep, ActiveShieldSucceed, SceneWorldLoaded,
    [Carries<Rally>] RallyStart,
    [Carries<Rally>] RallyCreated,
    [Carries<Rally>] RallyBattleStart,
    [Carries<Rally>] RallyBattleEnd,
    EnterBattle, ExitBattle, EntityResourceUpdate, EntityCityLevelUpgrade, CameraStopFollow,
    [Carries<NewScoutAck>] OnNewScoutAck,
    ScoutTroopCreated, ScoutTroopDelete, ScoutTroopUpdate, WildMapUnionViewAck, UnionEntitiesNtf, UnionDelEntitiesNtf,

    // Windows and the main screen
    ScreenArranged, // The window has another size or shape, or there are other pages beside each other.
    ShowUIMain,
    [Carries<string>] UIOpening, // its class; it may still be loading
    [Carries<string, WindowBase>] ShowUI, // its name
    [Carries<string, WindowBase>] HideUI, // its name
    [Carries<bool>] FieldCovered, // a window keeps the merge field from being dragged, or has gone
    [Carries<float>] MapZoomed, // the new zoom
    MapZoomReleased, // what kept the player from zooming has closed
    [Carries<string>] OnAgainMainMenu,
    [Carries<string>] OnSwitchMainMenuBegin,
    [Carries<string>] OnSwitchMainUI,
    OnCloseAllDeepUI, DoSwitchCityMainUI, DoSwitchChapterMainUI, DoSwitchWorldMainUI, OnGuidEraTechID,

    // Chat and the feed
    OnCancelBlockPlayer, OnBlockPlayerAck,
    [Carries<PlayerMuteAck>] OnReportPlayerAck,
    CancelMyMute, OnImMuted, EventFeedReceiveNotice,
    [Carries<PullTimming, PostListType>] EVENT_FEED_RECEIVE_POST, // which page; Invalid when none came
    [Carries<PullTimming, long>] EVENT_FEED_RECEIVE_COMMENT, // which page, the post
    [Carries<PullTimming>] EVENT_FEED_RECEIVE_NOTICE, // which page; Invalid when none came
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
    [Carries<Post, long>] EVENT_FEED_CREATE_PREVIEW_POST, // its request
    [Carries<Post>] EVENT_FEED_NEW_POST_NTF,
    EventSocialEliminateMute, EventSocialBeMuted,
    ChatOnLogin, ChatOnReLogin,
    [Carries<Dictionary<long, PlayerHeadInfo>>] PlayerHeadInfoAck,
    [Carries<string, WrapedMessage>] ChatReceiveNewMsg, // the channel
    [Carries<string, WrapedMessage>] ChatMessageRefused, // the channel; the line won't be heard
    [Carries<int, string>] ChatReceiveHistoryMsg, // how many lines, the channel
    ChatGetAllUnionCustomRooms,
    [Carries<string>] ChatUpdatePinnedMsg, // the room
    [Carries<bool>] ChatCreateCustomChatRoomAck, // whether it worked
    [Carries<bool>] ChatDeleteCustomChatRoomAck, // whether it worked
    [Carries<bool>] ChatSetChatRoomAuthAck, // whether it worked
    TextSelectAck, MoveElementAck,
    [Carries<string>] ChatInputCustomizedEmoji, // its tag
    [Carries<WrapedMessage>] ChatCreatePreviewMessage,
    [Carries<ChatMessage>] ChatMessageSendSuccess,
    [Carries<string>] ChatRoomConnectSuccess, // the room
    ChatOnDisconnect, ContactListUpdate,
    [Carries<CreateChatRoomAck>] OnCreateChatRoomAck,
    [Carries<ChatRoomNtf>] OnChatRoomNtf,
    OnInviteChatRoomMemberAck,
    [Carries<ChatRoomChangeNameAck>] OnChatRoomChangeNameAck,
    [Carries<List<UnifyPlayerInfo>>] OnGetChatRoomPlayerInfo,
    OnSessionListInited,
    SendChatMessage, EventCreateCommentAckWithAdditionalDataReady, EventFeedReceiveNoticeWithAdditionalDataReady,

    [Carries<WrapedMessage>] ChatCreatePreviewMessageWithAdditionalDataReady,
    [Carries<int, string>] ChatReceiveHistoryMsgWithAdditionalDataReady, // how many lines, the channel
    [Carries<string, WrapedMessage>] ChatReceiveNewMsgWithAdditionalDataReady, // the channel
    [Carries<string[]>] OnSessionUpdate, // the conversations
    OnSessionListUpdate,
    [Carries<ChatRoomDelNtf>] OnChatRoomDelNtf,
    ContactListInited,
    [Carries<ChatRoomMemberLeaveAck>] OnChatRoomMemberLeaveAck,
    [Carries<DeleteChatRoomAck>] OnDeleteChatRoomAck,
    OnHaveSession,
    OnShowMsgMenu,

    // Tasks, eras and rewards
    [Carries<ShopType>] NewShopBuyAck,
    [Carries<List<TypIDVal>>] VipFreeRewardAck, // what it brought
    [Carries<int>] VipInfoChanged, // the level before
    ChestChangeNtf,
    [Carries<int>] ChestRewardAck, // its row
    [Carries<QuestChangeNtf>] QuestChangeNtf,
    [Carries<int>] QuestChangeNtfCfg, // the quest's row
    QuestRandomSelect, QuestInfoAck, EnterTaskPanel, EraTaskAck,
    [Carries<int>] EraTaskAckCfg, // the quest's row
    EraLevelUpAck, EraGetGiftAck, EraBuyGiftNtf, TechQuestAck, MilestoneRewardAck, GetServerHistoryRewardAck, GetServerHistoryAck,

    // Buffs and the city
    GatherInfoDelete,
    [Carries<List<Buff>>] UpdateBuffNtf,
    [Carries<List<long>>] UpdateBuffDeleteNtf, // their ids
    PlayerCityAck, BuildingLevelUp, UpdateAllBuildingInfo, BuildingResGatherAck, OnBuildingDeleteNtf, CityQueueUpdate,
    [Carries<long>] BuildingCreateComplete, // its id
    [Carries<long>] BuildingUpdate, // its id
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
    [Carries<RankType, long>] RankListAck, // the ranking, whose it is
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
    [Carries<string>] RefreshPackage, // its key
    [Carries<string>] DeletePackage, // its key
    [Carries<IAPPayNtf>] BuyPackageAsset,
    [Carries<IAPPopupNtf>] PacakgePopup,
    GuideTimeLineEnd,
    [Carries<string>] GuideTargetClick, // its key
    GuideMaskClick, GuideAllianceMainOpen, GuideStepBeforeEnd, ValidClick, BeginShowRewards, ShowNextReward, FetchingProductList,

    // The level game and its skills
    [Carries<int, string>] RedPointNumChange, // the module's id, the node's name
    GoldChange, GameLevelChange, LevelBattleOver, LevelBattleRefused, LevelSpecialChange,
    [Carries<List<TypIDVal>>] LevelSpecialReward,
    RefreshMainUIRightSidebar, AutoMerge,
    MergeTimeChange, // how long the field still merges by itself
    [Carries<UnLockType>] ShowUnLockPanel,
    [Carries<MapLandInfo>] FlyTower,
    [Carries<int, MapLandInfo>] FlyCompose, // how many places
    OpenAutoMerge, OpenWorldAndTech, Open_Boss_Red, Close_Boss_Red, OnReqSkillsAck,
    [Carries<ResearchTechAck>] OnUpgradeSkillAck,
    OnEquipSkillAck,
    [Carries<SkillData>] OnGetNewSkill,
    [Carries<SkillData>] OnUnlockSkill,
    OnShowSkillUIBlock, OnGetSkill, MainCitySkillLevelUp, RefreshTech, RefreshSkill, RefreshTotalSkillPower,

    // The shop
    [Carries<ShopTabEnum>] ShopRed,
    OffLineGift, ShopLayout, SkinClick, RefreshSkin, RefreshSkinRed,
    [Carries<ShopTabEnum>] ShopTabIndex, // turns the open shop or gift centre to that page
    ShopTabClick, SliderRefresh, ItemStoreScroll,
    [Carries<ShopModuleEnum>] ShopModuleRefresh,
    OnRefreshBag, MonthCardRefresh,
    CommonGiftRefresh, // a pack has come, gone or been bought
    SunsChanged, // the store has told of another number of paper suns
    CommonTabClick,
    [Carries<int>] AdEventGame, // the offer that was paid for

    // Effects and gestures
    [Carries<int>] ShowNextCardEffect, // the place of the card whose hero has left the stage
    OnRareCardShowOver, OnDrawCardShowOver,
    [Carries<string>] HideTriggerGuide, // the tab that was chosen again, or an empty text
    GuideShowBlackMask, OnClickDown, OnClickUp, OnDragStart, OnDrag, OnDragEnd,
    [Carries<bool>] ReconnectInfoPanel, // whether it is shown
    [Carries<Vector3, int>] Gold_Fly, // from that point of the world, so much
    ShowLevelTips,

    // Line-ups, chapters and daily tasks
    [Carries<bool, int>] RefreshLineData, // whether heroes changed; the line-up, or -1 for all
    [Carries<bool>] RefreshHeroData,
    [Carries<HeroData, RectTransform>] ClickHeroItem, // and its place in the roster
    [Carries<long>] ClickSelectedHeroItem, // its id
    CancleSelectHeroItem, CloseSelectHeroItem,
    [Carries<bool>] InitLineUpItem, // whether the card of a used hero flies
    [Carries<int, bool>] ClickTab, // its place from 0; always true
    ClickSelectItem,
    SendSelectHeroReq, DragHeroItem, InitializeCity, LevelUpOPeration, HeroOPerationUse, ClickHeroItem_ToLevelUp, CHANGE_SLG_OR_INNER,
    HideMainUIChapterTaskNode, ShowGameChapterGuideHero, HideGameChapterGuideHero, ShowMainUIChapterTaskNode, ShowGameChapterBossUI,
    ClickBackBtn,
    [Carries<Quest>] AddDailyQuest,
    [Carries<Quest>] UpdateDailyQuestProgress,
    UpdateDailyQuestChestProgress, // also the points, and all tasks at once
    [Carries<Quest>] GetRewardDailyQuest,
    [Carries<Chest, List<TypIDVal>>] GetRewardDailyQuestChest, // its content
    [Carries<bool>] SecondConfirm, // the new state of the tick
    [Carries<RePowerDiamondAck>] RePowerDiamondAck,
    [Carries<RePowerItemAck>] RePowerItemAck,
    [Carries<RePowerAdvAck>] RePowerAdvAck,
    [Carries<UseItemAck>] UseRePowerItemAck,
    OnCloseCureUI,
    [Carries<MarchPreparedAck>] OnMarchPreparedAck,
    [Carries<HeroData, bool>] RefreshHeroSkill, // whether it is busy
    HeroSkillUp, MainCityFightSuccess, RefreshCityHeroBefore,
    [Carries<bool>] ShowMainMenu, // whether it is shown
    ShowMainFakeWarGuideBubble, OnGetHookReward,
    [Carries<bool>] CloseMainMenu, // whether it is shown
    [Carries<ChatTabs>] ChangeChatTypeByMainMenu,
    ShowMainCoinEffect,
    [Carries<int>] ChangeChatTypeByChatMenu,
    OnCloseSkillItemUI,

    // Heroes
    [Carries<long>] HeroLevelUpComplete, // its id
    [Carries<int>] HeroSkillLvUpPlay,
    [Carries<long>] HeroUpStarComplete, // its id
    HeroBuyCellFinish,
    [Carries<List<int>, long>] HeroEquipsRefresh, // for each part its index if it changed, else -1; the hero
    HeroLockStateRefresh,
    [Carries<long, long>] HeroPowerUp, // its id, its power before
    [Carries<long, long>] HeroPowerDown, // its id, its power before
    OnHideMainMenu, OnHeroReminderInfoNtf, OnRemoveAwakeHeroModel,
    [Carries<long>] OnUIHeroSymbiontSelectOk, // the partner's id; 0 for none
    [Carries<long>] OnUIHeroSymbiontConnect, // the symbiont's id
    [Carries<long>] OnUIHeroSymbiontRemove, // the symbiont's id
    [Carries<long, int>] OnUIHeroSymbiontAltarSelectOk, // the hero's id, the slot
    [Carries<long, int, bool>] OnUIHeroSymbiontAltarSelectRemoveOk, // the hero's id, the slot, whether the equipment comes off
    [Carries<int>] OnUIHeroSymbiontAltarBuySlot, // the new slot
    [Carries<long, int, int, long>] OnUIHeroSymbiontAltarAddHeroAck, // its id, the slot, its level and power before
    [Carries<long, int, long>] OnUIHeroSymbiontAltarRemoveHeroAck, // its id, the slot, the time at which that is free
    [Carries<int>] OnUIHeroSymbiontAltarClearCdAck, // the slot
    OnUIHeroSymbiontAltarInfoNtf, OnUIHeroSymbiontAltarLevelUp, OnRefreshHeroListUI, OnEquipCompoundAnimPlayOk,
    [Carries<long, int, int>] OnUIDefendGateSelectHeroOk, // the hero, the place, the gate
    [Carries<int>] OnUIDefendGateActiveFetters, // the bond
    OnUIRefreshDefendGateRedIcon,
    [Carries<long, int, long>] OnUIHeroLvBack, // its id, its level and power before
    [Carries<List<TypIDVal>, List<HeroData>>] OnUIHeroOneKeyUpStar, // what came back with the heroes who have risen; these heroes
    OnPlayChapterTaskUnlockEffect,

    // Purchases and events
    OnBuyShopItemAck, OnBuyGift, HeroRecruitRefresh, ActiveBattlePass, BattlePassDataRefresh, BattlePassUnlock, BattlePassGift,
    AllianceRallyDataUpdate, ActvListNtf, AIHelpTip,
    ActvRankListAck, ActvCalendarAck, ActvUnlockPurchaseAck, RefreshActvRedPoint,

    // An event of the player's list: its id.
    [Carries<long>] ActvAdd,
    [Carries<long>] ActivityDel,
    [Carries<long>] ActvDetailUpdate,
    [Carries<long>] ActvDetailNtf, // the server has said how an event stands: its id

    // What was claimed in an event, and the event's id.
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
    [Carries<int>] UpdateEvoInfoNtf, // the kind of soldier that has grown
    OnRefreshEvoRedPt, UpdateProduceInfo, SlgCampProduceAck, SlgCampProduceAccuAck,
    [Carries<long, long>] SlgCampProduceNumChange, // the reserve now and before
    OfflineRevenueRefresh, UnionGiftInfoAck,
    [Carries<ReceiveGiftAck>] ReceiveGiftAck,
    [Carries<ReceiveBigChestAck>] ReceiveBigChestsAck,

    // Defence and the arena
    [Carries<List<long>>] DefenseBattleFormationNtf,
    [Carries<CampInfo>] DefenseCampInfoNtf,
    ArenaPlayerDataNtf,
    [Carries<int>] ArenaShopBuyAck, // the offer
    ArenaRefreshChallengerAck,
    [Carries<ArenaDefenseFormationAck>] ArenaDefenseFormationAck,
    ArenaBattleOver, ArenaUpdateRedPoint, ArenaDefenseFormation, ArenaRankUpdate, DragonNestGuardRankUpdate,
    PvpInfoAck,

    // Favourites, friends and help
    [Carries<long, List<UnionMessageBoard>>] GetUnionMessageAck, // whose board it is
    [Carries<CoordsFavoritesAck>] CoordsFavoritesAck, // each answer holds the whole list
    [Carries<CoordsFavoritesMarkAck>] CoordsFavoritesMarkAck,
    [Carries<CoordsFavoritesDelAck>] CoordsFavoritesDelAck,
    [Carries<PlayerSummary>] FriendsSearchRefresh,
    FriendsListRefresh, FriendApplyListRefresh, FriendBlackListRefresh,
    [Carries<FriendVisitNtf>] FriendVisitNtf,
    CostSpeedUpPointAck,
    [Carries<bool>] UnionHelpApplyAck, // whether neighbours have been asked
    UnionHelpAck, UnionHelpListAck,
    UnionHelpNtf, UnionHelpDelNtf, UnionHelpStateChange, UnionHelpCountAck,

    // The throne war
    ThroneWarUpdateInfo, ThroneWarUpdateKingInfo, ThroneWarKingHistoryInfo, ThroneWarUpdateSelectRole, ThroneWarUpdateSelectRoleSearch,
    ThroneWarDamageRankUpdate, ThroneWarLeftGiftCountUpdate, ThroneWarDistributeGiftUpdate, ThroneWarGiftListUpdate,
    [Carries<int>] ThroneWarPositionUpdate, // the position; 0 for all

    // Seasons, research and the camp
    ResetLayer, UpdateCoinCount, SeasonAchievementAck, NewSeasonShopNtf, UpdateEnemySpriteCount, UpdateSelfSpriteCount,
    [Carries<RandomSoliderAck, int>] RandomSoliderAck, // the luck before
    [Carries<RandomSoliderGetLuckAck>] RandomSoliderGetLuckAck,
    UpdateAllTechList,
    [Carries<int>] UpdateTech, // its type
    [Carries<ResearchCityTechAccuAck>] ResearchCityTechAccuAck,
    [Carries<int>] TechTimeOver, // its type
    TechInviteAck,
    [Carries<int>] QuestTurnInAck, // the quest's row
    [Carries<int>] TechLappingActive, // the technology
    LevelHangUpNtf,
    [Carries<int, int>] LevelSoliderMergeSuccess, // the cell, the new soldier
    [Carries<List<int>>] EnableSoliderIdleFocus, // their cells
    DisableSoliderIdleFocus,
    [Carries<GetTroopHerosPropsAck>] GetTroopHerosPropsAck,
    None,
    [Carries<CampTies>] OnCampTieChange,
    OnCampTieRewardChange, OnCampTieRewardClaim, OnCampGuideTrigger, WorldSituationRefresh, WorldSituationNewRankTipsChange,
    [Carries<PlayerProgressData>] PlayerProgress,
    PlayerProgress3TimeCheck, PlayerProgress5TimeCheck, MarchOrdered, BoardTouched, StageInfoReceived, PlayEnding, FieldOfferChanged,

    /// <summary>The player has pressed the back key, and no window was there to close.</summary>
    BackKeyFree,

    /// <summary>Another hero or letter stands open, or none: its row in the list beside it is marked.</summary>
    OpenEntryChanged,

    /// <summary>The server has told what has happened while the player was away.</summary>
    PastNewsReceived,

    /// <summary>The server has told how many soldiers the player has drawn, and his luck, after a broken connection.</summary>
    SoldierDrawsTold,

    /// <summary>What counts by the day starts anew.</summary>
    DayBegun,

    /// <summary>The guide's hand has begun to point at something.</summary>
    [Carries<SceneObject>] GuideTargetShown,

    /// <summary>Instead of a click on what the guide points at, the player has begun to drag it.</summary>
    [Carries<Vector2>] GuideTargetDragged, // where he pressed, on the screen

    /// <summary>The player has seen what is new on the board of his alliance.</summary>
    UnionBoardRead,
}
