using Game.Level;

namespace UI;

/// <summary>Takes the player to the place where a task can be done. If the feature is still locked, a toast says so.</summary>
public static partial class TaskUtils
{
    const string SuppliesKey = "Unlock_Chest_Show", HeroesKey = "Hero_System_OpenLevel";

    public enum HeroToDO { None, LevelUp, StarUp }

    /// <summary>What <see cref="JumpToWorld"/> lets the player search for on the map.</summary>
    public static class MapSearch
    {
        public const int None = -1, Monsters = 0, Resources = 1, RallyTargets = 2;
    }

    public static void GoTo(CChapterQuest? taskData)
    {
        if (taskData != null) GoTo(taskData.QuestType);
    }

    public static void GoTo(int taskTypeId, IReadOnlyList<int>? parms = null)
    {
        PopupManager.I.ClosePopup<UIActivityMain>();
        if (RouteOf(taskTypeId) is { } route)
            route();
        else
            D.Error($"There is no destination for tasks of type {taskTypeId}.");
    }

    /// <summary>How to unlock the supplies or heroes if the task needs them and they are still locked; otherwise null.</summary>
    public static string? GetLockReason(CChapterQuest task) => (Deed)task.QuestType switch
    {
        Deed.IdleRewards => MenuOepnUtils.GetLockReason(SuppliesKey),
        Deed.HeroLevels => MenuOepnUtils.GetLockReason(HeroesKey),
        _ => null,
    };

    /// <summary>Goes to the battle's tab. If the player is already there, opens the battle.</summary>
    public static void JumpToCity() => MainTabs.GoTo(TRAIN);

    /// <summary>Closes all popups. From another tab, also hides all other windows and returns to the battle's tab.</summary>
    public static void ShowChapter() => FieldVisit.I.RunAfterLeaving(() =>
    {
        PopupManager.I.ClearAllDeepUI();

        // Selecting the tab again would open the battle.
        if (MainTabs.Current is "" or TRAIN) return;

        WndMgr.HideAll(typeof(UIMainPopup));
        MainTabs.Switch(TRAIN);
    });

    /// <summary>Opens the chest by the roadside.</summary>
    public static void JumpToSupplies()
    {
        if (!IsOpen(SuppliesKey)) return;

        FieldVisit.I.RunAfterLeaving(() =>
        {
            ShowChapter();
            WndMgr.Show<UIFakeWarReward>(new UIFakeWarRewardPopData());
        });
    }

    public static void JumpToMainCity() => MainTabs.Switch(CITY);

    public static void JumpToAlliance()
    {
        if (IsOpen("UnlockUnionBtn")) LeaveBoardFor(ALLIANCE);
    }

    /// <summary>Goes to the heroes. For <see cref="HeroToDO.StarUp"/>, also opens the star page of the highest-level one.</summary>
    public static void JumpToHero(HeroToDO heroToDO = HeroToDO.None)
    {
        if (!IsOpen(HeroesKey)) return;

        LeaveBoardFor(HERO);
        if (heroToDO == HeroToDO.StarUp && HeroGameData.I.GetAllHeroDataList(HeroSortType.QUALITY) is [var best, ..])
            PopupManager.I.ShowLayer<UIHeroMainPop>(new UIHeroMainData { heroUniqueId = best.HeroId, tabIndex = ShowTabIndex.TAB_4 });
    }

    /// <summary>Points at the first kind of soldier that can evolve now; if none can, at the archers.</summary>
    public static void JumpToEvo() => RunInCity(() =>
    {
        if (!IsOpen("City_Barrack")) return;

        SkillTypeEnum[] order = [SkillTypeEnum.ARCHER, SkillTypeEnum.ICE_MAGE, SkillTypeEnum.FIRE_MAGE, SkillTypeEnum.TOX];
        var type = order.FirstOrDefault(CanEvolve, SkillTypeEnum.ARCHER);

        // The number of a kind is also the name of its card.
        var step = new UIGuidItem { UIName = nameof(UIEvo), UIItem = $"Root/SoldierGrid/{(int)type}/UpgradeBtn", delayFinger = .5f };
        ShowAndPoint<UIEvo>(new EvoOpenData { OpenTab = UIEvo.eEvoType.Evo }, step);

        static bool CanEvolve(SkillTypeEnum type) => LEvolution.I.GetEvolutionData((int)type) is { CanToUp: true, CostEnoughToUpgrade: "" };
    });

    public static void JumpToDragonSkill(bool isOpenSkillUI = true) => RunInCity(() =>
    {
        if (isOpenSkillUI && IsOpen("Drangon_open_chapter"))
            ShowAndPoint<UIDragon>(null, new() { UIName = nameof(UIDragon), UIItem = "Root/btn_upgrade", delayFinger = .5f });
    });

    /// <param name="worldShowType">One of <see cref="MapSearch"/>.</param>
    /// <param name="selectIndex">The kind to select; -1 keeps the one from the last search.</param>
    public static void JumpToWorld(int worldShowType = MapSearch.Monsters, int selectIndex = -1)
    {
        if (!IsOpen("UnlockWorldBtn") || MainTabs.Current == "") return;

        MainTabs.GoTo(WORLD, () =>
        {
            if (worldShowType is < MapSearch.Monsters or > MapSearch.RallyTargets) return;

            var target = SearchTargetType.ST_Monster + worldShowType;
            PopupManager.I.ShowPanel<UISearchPopup>(new UISearchData { SearchType = target, SearchIndex = selectIndex });
        });
    }

    /// <summary>Does nothing until the server has sent the player's stage.</summary>
    public static void JumpShop(ShopTabEnum type = ShopTabEnum.Treasure, bool isScrollEnd = true)
    {
        if (!Guide.GuideMgr.I.IsGuideDone || !IsOpen("Unlock_Shop_1")) return;

        MainTabs.ReturnToBattleTab();
        ShopMgr.I.OpenShopPanel(type, isScrollEnd);
    }

    public static void JumpToEra(UIEra.eEraWidgetType page = UIEra.eEraWidgetType.Era) =>
        PopupManager.I.ShowLayer<UIEra>(new UIEraData { OpenPage = page });

    /// <summary>Opens a window and, if that succeeds, points a finger at one of its elements.</summary>
    public static void ShowAndPoint<T>(object? data, UIGuidItem step) where T : BasePopup
    {
        PopupManager.I.ShowLayer<T>(data, onComplete: Point);

        void Point(bool isShown)
        {
            if (isShown) HudGuides.StartGuide(step with { slide = true });
        }
    }

    static Action? RouteOf(int taskType) => (Deed)taskType switch
    {
        Deed.StagesWon or Deed.Draws or Deed.Merges => ReturnToBoard,
        Deed.IdleRewards => JumpToSupplies,
        Deed.HeroLevels => () => JumpToHero(HeroToDO.LevelUp),
        Deed.PowerGained => () => JumpToHero(),
        Deed.HeroDraws => () => Recruit(HeroPool.Ready),
        Deed.DragonSteps => () => JumpToDragonSkill(),
        Deed.Research => () => JumpToTree(Deed.Research),
        Deed.SpeedUps => JumpToSpeedUps,
        Deed.Trainings => () => OpenInCity<UIEvo>("City_Castle"),
        Deed.Monsters or Deed.Marches => () => JumpToWorld(),
        Deed.GatheringMinutes => () => JumpToWorld(MapSearch.Resources),
        Deed.Rallies => () => JumpToWorld(MapSearch.RallyTargets),
        Deed.Helps => () => RunInAlliance(() => PopupManager.I.ShowPanel<UIUnionHelpPanel>()),
        Deed.Gifts => () => RunInAlliance(AllianceNavigation.OpenGifts),
        Deed.HelpAsked => () => RunInAlliance(() => PopupManager.I.ShowPanel<UIUnionHelpSpeedUpPanel>()),
        Deed.Donations => () => RunInAlliance(AllianceNavigation.OpenTech),
        Deed.DepotsEmptied => JumpToDepots,
        _ => OtherRouteOf(taskType),
    };

    /// <summary>Routes for task types that aren't counted as deeds.</summary>
    static Action? OtherRouteOf(int taskType) => taskType switch
    {
        102 or 403 or 404 or 408 or 702 => ReturnToBoard,
        2001 or 2003 or 2004 or 2007 => JumpToCity,
        202 or 209 or 804 => () => JumpToHero(HeroToDO.LevelUp),
        203 or 204 or 208 or 211 => () => JumpToHero(HeroToDO.StarUp),
        207 => () => Recruit(HeroPool.Normal),
        206 => () => Recruit(HeroPool.Advanced),
        302 or 303 or 717 or 805 => () => JumpToDragonSkill(),
        9999 => () => JumpToDragonSkill(isOpenSkillUI: false),
        710 or 712 or 801 or 802 or 803 => JumpToCastle,
        405 or 711 => JumpToEvo,
        407 or 2009 => () => OpenInCity<UIEvo>("City_Castle", new EvoOpenData { OpenTab = UIEvo.eEvoType.Evo }),
        2008 => () => OpenInCity<UIEvo>("City_Castle"),
        603 => () => OpenInCity<UIArenaMain>("Unlock_Arena"),
        716 => () => OpenInCity<UIHeroEquipCompoundMain>("City_Smithy"),
        502 or 701 or 2002 => () => JumpToWorld(),
        704 or 705 => () => JumpToWorld(MapSearch.RallyTargets),
        >= 505 and <= 508 => () => JumpToWorld(MapSearch.Resources, taskType - 505),
        510 => () => JumpToWorld(MapSearch.Resources, 0),
        601 or 708 => () => JumpToWorld(MapSearch.None),
        706 => () => ActivityMgr.ShowFirstOpen(ActivityID.SignIn),
        709 => JumpToRename,
        713 => () => JumpShop(ShopTabEnum.ItemStore),
        714 => () => JumpShop(ShopTabEnum.CommonGift),
        2005 => () => JumpShop(),
        _ => null,
    };

    static bool IsOpen(string unlockKey) => MenuOepnUtils.CheckFuncOpenState(unlockKey, isShowFalseTips: true);

    static void ReturnToBoard() => FieldVisit.I.RunAfterLeaving(() =>
    {
        MainTabs.Switch(TRAIN);
        UIMainPopup.I?.Switch(TRAIN, isNeedCheckTime: true, animBreak: true);
    });

    static void LeaveBoardFor(string tab)
    {
        MainTabs.Switch(tab);
        if (MainTabs.Current == tab) MapManager.I.CanDragOnMap(false);
    }

    /// <summary>Shows the city and continues there, provided that there is a main screen.</summary>
    static void RunInCity(Action then) => FieldVisit.I.RunAfterLeaving(() =>
    {
        if (!WndMgr.IsUIShow<UIMainCity>()) WndMgr.Show<UIMainCity>();
        JumpToMainCity();
        if (MainTabs.Current != "") then();
    });

    static void OpenInCity<T>(string unlockKey, object? data = null) where T : BasePopup => MainTabs.GoTo(CITY, () =>
    {
        if (IsOpen(unlockKey)) PopupManager.I.ShowLayer<T>(data);
    });

    static void Recruit(HeroPool pool)
    {
        if (!IsOpen("City_Tavern")) return;

        ShowAndPoint<UIHero_Upgrade_RecruitHero>(
            new UIHero_Upgrade_RecruitHeroData { isGoToHero = false, showsNormal = pool == HeroPool.Normal },
            new()
            {
                UIName = nameof(UIHero_Upgrade_RecruitHero), UIItem = UIHero_Upgrade_RecruitHero.ButtonOf(pool), closeDelay = 5,
            });
    }

    /// <summary>
    /// Goes to research if some is running or can be started, and otherwise to the training of soldiers, unless that is still locked.
    /// </summary>
    static void JumpToSpeedUps()
    {
        bool hasResearch = Research.Techs.GetTechLevelUpInfo(0) != null || Research.Techs.CanUpLevel() != null;
        if (hasResearch || !MenuOepnUtils.CheckFuncOpenState("City_Castle"))
            JumpToTree(Deed.SpeedUps);
        else
            OpenInCity<UIEvo>("City_Castle");
    }

    /// <summary>
    /// Goes to research. Also opens the research to speed up, if that is the task. If the tasks are shown beside the tree, opens a
    /// technology, as the player would otherwise end up at the same task.
    /// </summary>
    static void JumpToTree(Deed deed) => PopupManager.I.ShowLayer<UIEra>(
        new UIEraData { OpenPage = UIEra.eEraWidgetType.Tech }, onComplete: shown =>
        {
            if (shown) ContinueInTree(deed);
        });

    static void ContinueInTree(Deed deed)
    {
        if (deed == Deed.SpeedUps && Research.Techs.GetTechLevelUpInfo(0) is { } running)
        {
            Research.Of(running.techTp).OpenSpeedUp();
            return;
        }

        if (PopupManager.I.FindPopup<UIEra>() is not { ShowsTreeBesideTasks: true }) return;

        // A technology that can't be researched yet at least shows what it requires.
        bool mayWait = deed == Deed.Research;
        var next = Research.Techs.All
            .Where(tech => tech.Type != TechType.Castle && tech.NextRow != null)
            .Where(tech => tech.MeetsConditions || mayWait)
            .MinBy(tech => (!tech.MeetsConditions, tech.IsRunning, tech.CurLevel));
        next?.OpenLevelUp();
    }

    static void JumpToCastle()
    {
        if (IsOpen("Unlock_Main_City")) JumpToEra(UIEra.eEraWidgetType.Castle);
    }

    /// <summary>The window opens when the server has answered.</summary>
    static void JumpToDepots() => RunInCity(() =>
    {
        if (IsOpen("City_Resource_Mine")) MessageMgr.Send(new DepotOpenReq());
    });

    /// <summary>Opens the alliance and continues there. A player without one sees how to join or found an alliance instead.</summary>
    static void RunInAlliance(Action then)
    {
        JumpToAlliance();
        if (LAllianceMgr.I.GetUnionInfo() != null) then();
    }

    static void JumpToRename()
    {
        PopupManager.I.ShowLayer<UIPlayerMain>();
        PopupManager.I.ShowPanel<UIPlayerReName>();
    }
}
