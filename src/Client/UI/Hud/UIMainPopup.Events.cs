/*
 * Connects game events and server messages to the refresh methods of the whole screen.
 * RegisterEventOnUIMainFlush is the single entry and hands over to one Hear method per area: menu,
 * era, alliance and sidebar. Handlers mostly ignore what the event carries and read the current
 * game data again, so a repeated event does no harm beyond the extra work. Where one event touches
 * several areas, a handler below calls their refreshes in turn.
 */
using UI.Utils;
using static Common.TEventType;
using static UI.MainMenuConst;

namespace UI;

// What the screen refreshes when something has happened.
public sealed partial class UIMainPopup
{
    void RegisterEventOnUIMainFlush()
    {
        On([MainCitySkillLevelUp, GoldChange, PlayerChangeAvatar, PlayerChangeName, PlayerPowerChange], SetFlushData);
        On(RefreshAssetAck, OnRefreshAssetAck);
        On(TEventType.GameLevelChange, OnGameLevelChange);
        On([HeroLevelUpComplete, RefreshHeroData, PlayerUnlockMaxHeroLevelChange], OnNumHeroRedPointRefresh);
        // The message itself is dropped; the counters are redrawn as a whole.
        MessageMgr.RegisterMsg<AssetNtf>(this, _ => RefreshRssInfo());
        MessageMgr.RegisterMsg<cspb.DepotInfoNtf>(this, OnDepotInfoNtf);

        HearMenuRequests();
        HearEra();
        HearAlliance();
        HearSidebar();
    }

    /// <summary>
    /// Lets other windows switch tabs without holding this screen; the requested tab is fixed by
    /// the event.
    /// </summary>
    void HearMenuRequests()
    {
        On(FightBtnClick, () => OnSwtich(TRAIN));
        On(DoSwitchCityMainUI, () => TrySwitch(CITY));
        On(DoSwitchChapterMainUI, () => TrySwitch(TRAIN));
        On(DoSwitchWorldMainUI, () => TrySwitch(WORLD));
        On(OpenWorldAndTech, OnOpenWorldAndTech);
        On(OnCloseAllDeepUI, PopupManager.I.ClearAllDeepUI);
        // Both events share a handler, because the bool in their arguments says whether to show or
        // hide.
        RegisterEvent(ShowMainMenu, OnFlushMainMenu);
        RegisterEvent(CloseMainMenu, OnFlushMainMenu);
    }

    void HearEra()
    {
        On(TEventType.EraLevelUpAck, OnEraLevelUp);
        On(TEventType.QuestChangeNtf, OnQuestChanged);
        // Wrapped in a lambda because the handler takes an argument.
        On([TEventType.ChapterQuestInfo, TEventType.EraGetGiftAck], () => OnRefreshChapterTaskNode(false));
        On(TEventType.HideMainUIChapterTaskNode, HideMainUIChapterTaskNode);
        On(TEventType.ShowMainUIChapterTaskNode, ShowMainUIChapterTaskNode);
        On(TEventType.EraBuyGiftNtf, SetIceBtnShow);
    }

    void HearAlliance()
    {
        On([TEventType.GetUnionMessageAck, TEventType.UnionTechNtf, TEventType.UnionGiftInfoAck], OnTaskRedPointRefresh);
        On([TEventType.UnionAltarAck, TEventType.UnionAltarCollectAck], OnTaskRedPointRefresh);
        On([UpdateDailyQuestProgress, TEventType.ChestChangeNtf], OnTaskRedPointRefresh);
        // Chest progress moves the points as well as the dots, hence the refresh of the whole tab.
        On(UpdateDailyQuestChestProgress, RefreshAllianceTab);
        On(AllianceJoining, OnAllianceJoining);
        On(AllianceExitSuccess, OnAllianceExitSuccess);
        // The int is a ChatState. The opposite direction, from the tab to the chat, uses
        // ChangeChatTypeByMainMenu.
        EventMgr.RegisterEvent<int>(ChangeChatTypeByChatMenu, ChangeAllianceState, this);
        RegisterEvent(AllianceWarAreaIconActivity, OnUpdateAllianceShowMapIcon);
        RegisterEventOnUnionHelp();
    }

    void HearSidebar()
    {
        On(RefreshMainUIRightSidebar, OnUpdateRightSidebarBtnsShow);
        On(NumMailUnreadChanged, OnNumMailRedPointRefresh);
        On(TEventType.ActvListNtf, OnActvListNtf);
        On(RefreshActvRedPoint, RefreshActivtyRedNum);
        On(PlayerAttackAlert, OnFlushProtectAttack);
        On([ShopRed, OnNestGuardDailyTreauseTimesNtf], RefreshRedData);
        RegisterEvent(ShopModuleRefresh, OnShopModuleRefresh);
    }

    /// <summary>
    /// An asset answer can alter counters, power, head and treasures alike, so each of them is
    /// redrawn.
    /// </summary>
    void OnRefreshAssetAck()
    {
        RefreshRssInfo();
        RefreshWorldPower();
        SetFlushData();
        TreasureMgr.I.SyncRedInfo();
        OnNumHeroRedPointRefresh();
    }

    void OnGameLevelChange()
    {
        // Tests for equality, so the unlock motion belongs to the one level that opens the feature
        // and does not repeat on later ones.
        if (CurrentLevel == MenuOepnUtils.GetFuncOpenGameLevel("OpenWorldAndTech")) menurootUnlockAni.Play();

        SwitchOpenClose();
        // Also brings the gift buttons up to date, since it ends in SetIceBtnShow.
        RefreshSomeNodeVis();
        OnUpdateRightSidebarBtnsShow();
        SetFlushData();
        OnNumHeroRedPointRefresh();
        FlushAdShopRedPoint();
        FlushVipInfo();
    }

    void OnEraLevelUp()
    {
        UpdateFormationNum();
        SwitchOpenClose();
        OnRefreshChapterTaskNode(false);
        OnUpdateRightSidebarBtnsShow();
        // The era gift button depends on the gifts of the current era.
        SetIceBtnShow();
    }

    void OnQuestChanged()
    {
        OnTaskRedPointRefresh();
        OnRefreshChapterTaskNode(false);
    }

    void OnFlushMainMenu(object[]? args)
    {
        // Null, empty or differently typed arguments match nothing and leave the menu as it is.
        if (args is [bool isShown, ..]) SetGVActivity(MenuRootGroup, isShown);
    }
}
