using Way = UI.UIComplementPopItemEnum;

namespace Game.Data;

// Rows of the "get more" popup that lead to other parts of the game.
public sealed partial class HeroGameData
{
    const string ActivitiesKey = "FuncActivityOpenLV";

    static readonly int[] kingTreasureActivities = [ActivityID.KingsRoad, 1100006, 1100007, 1100008];

    /// <summary>Adds the row for one source, unless it is unknown or all its VIP gifts have been bought.</summary>
    public void GetComplementPopDataByTypeId(string typeId, ref List<ComplementPopData> popDatas)
    {
        var row = (int.TryParse(typeId, out int id) ? id : 0) switch
        {
            1 => Row(Way.HeroRecruit, GoToTavern, "City_Tavern"),
            2 => VipGiftRow(Way.VipGift1, firstLevel: 0, lastLevel: 3),
            3 => VipGiftRow(Way.VipGift2, firstLevel: 10, lastLevel: 13),
            4 => Row(Way.AllianceShop, GoToAllianceShop, "UnlockUnionBtn"),
            5 => Row(Way.ArenaShop, GoToArenaShop, "Unlock_Arena"),
            6 => Row(Way.EraGift, GoToEraGift),
            7 => Row(Way.KingTreasure, GoToKingTreasure, ActivitiesKey),
            8 => Row(Way.KingLord, () => GoToActivity(ActivityID.Commander), ActivitiesKey),
            9 => Row(Way.KingPower, () => GoToActivity(ActivityID.StageRanking), ActivitiesKey),
            10 => Row(Way.BossAtelierTest, () => GoToActivity(ActivityID.Summoning), ActivitiesKey),
            11 => Row(Way.DragonNestGuard, ShowNestGuard, "City_Era"),
            12 => Row(Way.ArenaSeasonReward, ShowSeasonPrizes, "Unlock_Arena"),
            13 => VipGiftRow(Way.VipGift3, firstLevel: 4, lastLevel: 9),
            14 => Row(Way.VipShop, GoToVipStore, "Unlock_vip"),
            15 => Row(Way.WorldTrend, GoToChronicle, "City_Era"),
            16 => Row(Way.LuckyWheel, () => GoToActivity(ActivityID.LuckyWheel), ActivitiesKey),
            _ => null,
        };
        if (row != null) popDatas.Add(row);
    }

    /// <summary>Adds the arena's shop, as long as the player can still buy that item there.</summary>
    public void AddArenaShop(int itemId, List<ComplementPopData> ways)
    {
        const string arenaShop = "5";
        if (ArenaGameData.I.CanStillBuy(itemId)) GetComplementPopDataByTypeId(arenaShop, ref ways);
    }

    /// <summary>A row that leads to an event in the activity centre, with the event's name and picture.</summary>
    public static ComplementPopData CreateEventRow(int activity)
    {
        var brief = ActivityMgr.I.GetActivityByCfgId(activity)!.Brief;
        return Row((Way)brief.TitleIcon, () => GoToActivity(activity), ActivitiesKey) with { Name = brief.Name };
    }

    /// <summary>Shows the rewards for places in the arena at the end of the season.</summary>
    public static void ShowSeasonPrizes() => GoToArena(() => PopupManager.I.ShowPanel<UIArenaRank>(
        new UIArenaRank.UIArenaRandData { OpenTab = (int)UIArenaRank.TAB_TYPE.SEASON_REWARD }));

    static ComplementPopData Row(Way way, Action click, string? unlockKey = null) =>
        new(way, ShopBtnTypeEnum.Desc, click) { UnlockKey = unlockKey };

    /// <summary>Leads to the first gift among these VIP levels that hasn't been bought.</summary>
    static ComplementPopData? VipGiftRow(Way way, int firstLevel, int lastLevel)
    {
        var vip = VipGameData.I;
        var gifts = GiftGameData.I;
        for (int level = firstLevel; level <= lastLevel; level++)
        {
            if (vip.GetVipDataBuyLevel(level)?.vipInfoCfg is not { Gift: > 0 } row || gifts.CheckIsBuyHistory(row.Gift))
                continue;

            bool canBuy = vip.curVipLevel >= level;
            return Row(way, () => GoToVipGift(row.Gift, level, canBuy));
        }

        return null;
    }

    static void GoToVipGift(int giftId, int level, bool canBuy)
    {
        if (GiftGameData.I.GetPeriodGiftData(giftId, GiftTypeEnum.Vip) is not { } gift)
        {
            FloatTips.FloatKey("Vip_gift_tip_2");
            return;
        }

        ReturnToRoad();
        PopupManager.I.ShowLayer<UIVip>(new UIVipData { gotoVipLv = level });
        CommonGiftMgr.I.OpenCommonGiftDetail(gift, canBuy);
    }

    static void GoToTavern() => GoToCity("City_Tavern", () => PopupManager.I.ShowLayer<UIHero_Upgrade_RecruitHero>());

    static void GoToVipStore() => GoToCity("Unlock_vip", () => VipManager.I.OpenVipStore());

    static void GoToChronicle() => GoToCity("City_Era", () => PopupManager.I.ShowLayer<UIMainWorldSituationPopup>());

    static void GoToArenaShop() => GoToArena(() => PopupManager.I.ShowLayer<UIArenaShop>());

    static void GoToAllianceShop()
    {
        if (LPlayer.I.IsPlayerInUnion())
        {
            PopupManager.I.ClearAllDeepUI();
            AllianceShopMgr.I.OpenAllianceShop();
        }
        else if (IsOpen("UnlockUnionBtn"))
        {
            PopupManager.I.ClearAllDeepUI();
            MainTabs.ShowAlliance();
        }
    }

    static void GoToEraGift()
    {
        if (TaskGameData.I.EraTaskData is not { curID: > 0 })
        {
            FloatTips.FloatKey("ChapterQuest_Text6");
            return;
        }

        ReturnToRoad();
        PopupManager.I.ShowLayer<UIEra>(new UIEraData { OpenPage = UIEra.eEraWidgetType.Gift });
    }

    static void GoToKingTreasure()
    {
        if (!IsOpen(ActivitiesKey)) return;

        int[] running = [.. kingTreasureActivities.Where(ActivityMgr.IsRunning)];
        ReturnToRoad();
        ActivityMgr.I.OpenKingTreasureSecondDayPageMark = running is not [];
        ActivityMgr.ShowFirstOpen(running);
    }

    static void GoToActivity(int activity)
    {
        if (!IsOpen(ActivitiesKey)) return;

        bool isRunning = ActivityMgr.IsRunning(activity);
        if (isRunning) ReturnToRoad();
        ActivityMgr.ShowFirstOpen(isRunning ? [activity] : []);
    }

    /// <summary>Opens the chronicle at the chapter that leads to the guards, and points at them.</summary>
    public static void ShowNestGuard() => GoToCity("City_Era", () =>
    {
        if (WorldSituationMgr.I.Chapters.FirstOrDefault(each => each.Event != null) is not { Row.Id: var chapter })
        {
            PopupManager.I.ShowLayer<UIMainWorldSituationPopup>();
            return;
        }

        TaskUtils.ShowAndPoint<UIMainWorldSituationPopup>(new UIWorldSituationData { tagetChapterID = chapter }, new()
        {
            UIName = nameof(UIMainWorldSituationPopup),
            UIItem = WorldSituationMgr.MonsterPathOf(chapter),
            HideBGMask = true,
        });
    });

    static void GoToArena(Action next) => GoToCity("Unlock_Arena", () => PopupManager.I.ShowLayer<UIArenaMain>(onComplete: shown =>
    {
        if (shown) next();
    }));

    static void GoToCity(string unlockKey, Action show)
    {
        if (IsOpen(unlockKey)) MainTabs.GoTo(CITY, show, leaving: PopupManager.I.ClearAllDeepUI);
    }

    static void ReturnToRoad()
    {
        PopupManager.I.ClearAllDeepUI();
        MainTabs.ReturnToBattleTab();
    }

    static bool IsOpen(string unlockKey) => MenuOepnUtils.CheckFuncOpenState(unlockKey, isShowFalseTips: true);
}
