using Game.Fight.Skill;
using Game.Sprite;
using static Game.Data.GMGameData.GMBuildFortType;

namespace Game.Data;

// Commands offered by the console. Except for the names of skins, the titles aren't in the text tables, but written here in two languages.
public sealed partial class GMGameData
{
    /// <param name="IsQuick">Whether the command also has a button on the console's page of frequently used ones.</param>
    /// <param name="OpensWindow">Whether the console closes after the command, usually because that opens a window.</param>
    public sealed record GMItem(string title, Action callBack, bool IsQuick = false, bool OpensWindow = false);

    /// <summary>Row of the technology that "Open the pages" shows.</summary>
    const int BasicTechRow = 2001;

    const int Gold = CfgConst.GoldId;
    const int Diamonds = CfgConst.DiamondId;
    const int AllianceCoins = CfgConst.AllianceCoinId;
    const int Stamina = RecoverType.Stamina;

    /// <summary>Offers of the board. Those missing from the tables are left out of the console.</summary>
    static readonly (string English, string Chinese, int Id)[] offers =
    [
        ("Hold the field", "守卫战场", 105001),
        ("Change the scene", "更换场景", 107001),
        ("Skip the stage", "立即跳关", 104001),
        ("Gain an item", "获得道具", 108001),
        ("Summon a gold monster", "召唤金币怪", 102001),
        ("Summon a hero", "召唤英雄", 103001),
        ("Double speed", "关卡加速2倍", 106001),
        ("Triple speed", "关卡加速3倍", 106002),
    ];

    /// <summary>The commands by heading, in display order.</summary>
    public OrderedDictionary<string, List<GMItem>> gmInfo => Catalogue();

    static int Stage => LevelGameData.I.CurrGameLevel;

    /// <summary>Runs a typed line, which consists of the command and its arguments, separated by single spaces.</summary>
    public static void RunLine(string line)
    {
        if (line.Split(' ') is not [{ Length: > 0 } command, .. var args]) return;

        if (Helper.LocalGM.GMMap.TryGetValue(command, out var local))
            local(args);
        else
            SendPlayerGmCmd(command, [.. args]);
    }

    static OrderedDictionary<string, List<GMItem>> Catalogue() => new()
    {
        [Title("General", "命令行GM")] =
        [
            Opens("Command line", "命令行GM", () => PopupManager.I.ShowPanel<UIGM>()),
            Opens("Map graphics", "地图图形", () => PopupManager.I.ShowPanel<UIDebugGraphic>()),
            Quick("10 stages on", "增加10关", () => SendPlayerGmCmd("stage", Stage + 10)),
            Do("100 stages on", "增加100关", HundredStage),
            Opens("Random place", "获取随机位置", TestRandom),
            Opens("Fly an item", "填写ItemID测试飞", () => WndMgr.Show<UIGMItemFly>(new UIData())),
            Do("Unlock dragons", "龙解锁！", SendAction("tochapter", 10)),
            Quick("Castle level 50", "城堡等级50级", SendAction("newtechLvl", 1, 50)),
            Quick("Next era", "晋升时代", () => MessageMgr.Send(new EraLevelUpReq())),
            Do("Joined alliance 8 days ago", "重置加入联盟的时间到8天前", RequestTasks + SendAction("resetUnionJoinTime")),
            Do("Fake a lost connection", "假断线重连??", () => EventMgr.FireEvent(TEventType.TryReconnect, ReconnectEnum.HeartBeatTimeout)),
        ],
        [Title("Shop", "商城")] =
        [
            .. GrantCommands("Gold", "充值金币", Gold),
            .. GrantCommands("Diamonds", "充值钻石", Diamonds),
            Do("Alliance coins +10000000", "联盟银币10000000", () => AddVMCount(AssetType.Vm, AllianceCoins, 10_000_000)),
            Quick("No gold or diamonds", "清空钻石和金币", RemoveAllAction(Gold) + RemoveAllAction(Diamonds)),
        ],
        [Title("Territory", "=====领地=====")] =
        [
            Do("Remove fort or flag", "删除堡垒或旗帜", DelFort),
            Do("Fort", "建造堡垒(未建造)", () => BuildFort(Type1)),
            Do("Finished fort", "建造堡垒(建造完)", () => BuildFort(Type2)),
            Do("Flag", "建造旗帜(未建造)", () => BuildFort(Type3)),
            Do("Finished flag", "建造旗帜(建造完)", () => BuildFort(Type4)),
            Do("Any alliance: fort", "随机联盟建造堡垒(未建造)", () => BuildFort(Type5)),
            Do("Any alliance: finished fort", "随机联盟建造堡垒(建造完)", () => BuildFort(Type6)),
            Do("Any alliance: flag", "随机联盟建造旗帜(未建造)", () => BuildFort(Type7)),
            Do("Any alliance: finished flag", "随机联盟建造旗帜(建造完)", () => BuildFort(Type8)),
            Do("Is this our land?", "检测领地是否有效", () => BuildFort(Type9)),
            Do("Reset the move reminder", "重置迁城提醒时间", UIChat.ResetAllianceMoveCityTime),
        ],
        [Title("Battle", "戰鬥")] =
        [
            Quick("Next stage", "下一关", AdvanceStage),
            Quick("Previous stage", "上一关", () => SendPlayerGmCmd("stage", Stage - 1)),
            Quick("First stage", "关卡重置", SendAction("stage", 1) + LevelReset),
            Opens("Consolation prize", "PVP安慰奖", ShowConsolation),
            Opens("Fight my own army", "挑战自己的阵容", FightSelf),
            Do("Formation grids", "显示阵型网格", Dizi.FormationGrids.Switch),
            Do($"Log the field's skills ({SkillLog.IsOn})", $"战场技能日志({SkillLog.IsOn})", () => SkillLog.IsOn ^= true),
        ],
        [Title("Ad events", "广告玩法")] =
        [
            .. from offer in offers
               where CH<CEvents>.I(offer.Id) != null
               select Do(offer.English, offer.Chinese, SendAction("adevent", offer.Id)),
        ],
        [Title("Time", "时间")] =
        [
            Quick("6 hours of idle income", "增加6小时离线收益", () => AddLeftMoney(6 * 3600)),
            Do("Server time", "打印当前服务器时间", SendAction("timeget")),
            Do("Reset the server time", "重置当前服务器时间", SendAction("timereset")),
        ],
        [Title("World battles", "外城战斗")] =
        [
            Do("Restore stamina", "行动力恢复", () => AddVMCount("recover", Stamina, 200)),
            Do("No stamina", "清空体力", SendAction("clearap")),
            Do($"Kind strikes kind ({TroopDebug.IsOn})", $"兵种对兵种({TroopDebug.IsOn})", TroopDebug.Switch),
        ],
        [Title("Throne war", "王座之战")] =
        [
            Do("Prepare", "准备", SendAction("throne", 1)),
            Do("The day of the battle", "预热", SendAction("throne", 2)),
            Do("The last hour before it", "战前", SendAction("throne", 3)),
            Quick("Battle", "开战", SendAction("throne", 4)),
            Do("After the battle", "战后", SendAction("throne", 5)),
        ],
        [Title("Chapter", "章节任务")] =
        [
            Quick("Finish the chapter", "一键完成", SendAction("finishall") + ChapterTaskGameData.I.GetChapterQuestInfo),
            Do("First chapter", "直接第一章", SendAction("firstchapter") + ChapterTaskGameData.I.GetChapterQuestInfo),
            Opens("Go to a task type", "填写任务类型ID测试前往", () => WndMgr.Show<UIGMTask>(new UIData())),
        ],
        [Title("Evolution", "科技进化")] =
        [
            Do("Play the evolution", "播放动画", PlayEvolution),
            Do("Soldiers look at the mouse", "士兵朝向鼠标", SoldierDebug.Switch),
        ],
        [Title("Helpers", "辅助")] =
        [
            Do("Clear stored settings", "清除缓存", KeyStore.DeleteAll),
            Opens("Kick me", "踢自己下线", SendAction("kickme")),
            Opens("Delete my character", "删除自己账号(慎用)", SendAction("delme") + (() => LoginMgr.IS_START_GAME_LOGIN = true)),
            Do("Log the memory", "收集一次内存信息", () => FPS.Instance.Alive?.PrintMemery("GMCheck")),
            Opens("Open the reward list", "打开模糊界面", () => PopupManager.I.ShowPanel<UIGetRewardList>(new UIGetRewardListData())),
        ],
        [Title("Technologies", "科技")] =
        [
            Quick("All at their highest", "科技全满", SendAction("getTech")),
            Do("All at full level", "所有科技满级", SendAction("techallfulllvl")),
            Do("Castle at its highest", "城堡120级", SendAction("techunlockall")),
            Quick("All 1 level up", "全科技升1级", SendAction("techLvlAll", 1)),
            Do("All 10 levels up", "全科技升10级", SendAction("techLvlAll", 10)),
            Opens("Open the pages", "打开科技分页", () => MenuOepnUtils.SwitchUI((int)UISwitchType.ST_Level, "1", BasicTechRow)),
        ],
        [Title("Daily tasks", "日常任务")] =
        [
            Do("Finish all", "完成所有任务", SendAction("finishalldaily") + RequestTasks),
            Do("New task", "刷新一个任务", SendAction("createQuest")),
            Do("Next day", "任务跨天", SendAction("movenextday") + RequestTasks),
        ],
        [Title("Mobilization", "联盟总动员")] =
        [
            Do("Finish all", "完成所有任务", SendAction("finishallmobilizequest")),
            Do("New tasks", "刷新所有任务", SendAction("resetmobilizequest") + RequestTasks),
            Do("Settle", "总动员一键结算", SendAction("mobilizesettlement")),
            Do("Score 1000", "强改自己积分1000", SendAction("updateplayerscore", 1000)),
            Do("Admit newcomers", "新加入联盟刷新", RequestTasks + SendAction("resetUnionJoinTime")),
            Do("Refresh the ranking", "排行榜手动请求刷新", RankNewMgr.I.ReqRankData),
            Opens("Open", "打开新联盟总动员！", () => AllianceMobilizeMgr.I.OpenAllianceAction(AllianceActionEnum.Task)),
        ],
        [Title("Events", "活动")] =
        [
            Opens("Open", "打开活动中心", () => UIActivityMain.Open(null)),
            Do("Next day of all events", "所有活动跨天", SendAction("nexteventday")),
            Do("Finish all their tasks", "完成所有活动任务", SendAction("finishalldaily")),
        ],
        [Title("Windows", "测试")] =
        [
            Do("Reset skill cool-downs", "重置技能CD", (() => UIMainPopup.I?.ResetSkillCD()) + SendAction("heroskills")),
            Do($"Only the old hero's skill ({HeroSkillConfig.enableOldHero})", $"只用旧英雄技能({HeroSkillConfig.enableOldHero})", SwitchOldHero),
            Do("Try a hero", "英雄试用", SendAction("heroevent")),
            Opens("Mail", "打开邮件", () => PopupManager.I.ShowLayer<UIMail>()),
            Opens("Grow stronger", "打开变强", () => PopupManager.I.ShowPanel<UIPowerUpgrade>()),
            Opens("Move the city", "打开迁城通用面板", ConfirmMove),
            Do("Marquee", "测试打开跑马灯", () => MarqueeMgr.I.ShowMarquee(true)),
            Opens("All progress notices", "测试所有进度提醒", ShowAllReminders),
            Opens("Shield", "打开city保护罩buff界面", () => PopupManager.I.ShowPanel<UIPlayerCityBuff>()),
            Opens("Attack alert", "打开被攻击提醒界面", () => PopupManager.I.ShowPanel<UIAttackAlert>()),
            Opens("Chest", "测试宝箱界面", ShowReward),
            Opens("Fly diamonds into the open shop", "测试商城界面飞资源", FlyPanelCoin),
            Opens("Unlink Google", "Google Plus V3 解除绑定", () => LAccount.I.AccountUnlinkBind(SDKLoginType.GooglePlusV3)),
            Opens("Unlink Facebook", "Facebook 解除绑定", () => LAccount.I.AccountUnlinkBind(SDKLoginType.Facebook)),
            Opens("Bag in the shop", "跳转商城背包", () => ShopMgr.I.OpenShopPanel(ShopTabEnum.Bag, isScrollEnd: false)),
            Do("Fetch support messages", "获取当前未读客诉信息", () => AIhelpService.Instance.SetUnreadMessageFetchUid()),
            Opens("Alliance war area", "打开联盟战区域显示界面", () => WndMgr.Show<UIAllianceWarArea>()),
            Opens("Alliance buildings", "打开联盟建筑显示界面", () => PopupManager.I.ShowPanel<UIAllianceWarBuilding>()),
            Opens("Login failure", "打开登陆失败弹出枚举界面", () => LoginMgr.ShowLogfailWindow((LoginFailEnum)System.Random.Shared.Next(1, 9))),
        ],
        [Title("Ads", "广告")] =
        [
            Do($"Skip ads ({AdShopMgr.SkipADByGM})", $"自动跳过广告({AdShopMgr.SkipADByGM})", () => AdShopMgr.SkipADByGM ^= true),
        ],
        [Title("Payments", "付费")] =
            [.. from sum in (int[])[50, 100, 1000, 10_000, 100_000] select Do($"Paid +{sum}", $"增加{sum}付费金额", () => AddPayTotal(sum))],
        [Title("Notifications", "消息推送")] =
        [
            Do("Notify in a minute", "1分钟之后显示推送", () => TestLocalMessagePushFromTime(1)),
        ],
        [Title("Support messages", "客服消息测试")] =
        [
            Do("One unread more", "加消息", () => AIhelpService.Instance.UnReadMessageCount++),
            Do("One unread less", "减消息", () => AIhelpService.Instance.UnReadMessageCount--),
        ],
        [Title("Store and skins", "商店测试")] =
        [
            Opens("Review the game", "应用内评价", GradeMgr.I.ShowInAppReview),
            .. from skin in ShopSkinMgr.I.GetSkinDatas(ShopSkinEnum.internalSkin)
               select new GMItem(skin.GetName(), () => ShopSkinMgr.I.SetInternerSkin(skin.id)),
            Opens("Loading failure", "测试加载资源失败", Logo.OnLoadResFailAction),
        ],
    };

    static string Title(string english, string chinese) => LocalizationMgr.CurrentLanguage is "cn" or "zh" ? chinese : english;
    static GMItem Do(string english, string chinese, Action action) => new(Title(english, chinese), action);
    static GMItem Quick(string english, string chinese, Action action) => new(Title(english, chinese), action, IsQuick: true);
    static GMItem Opens(string english, string chinese, Action action) => new(Title(english, chinese), action, OpensWindow: true);

    static IEnumerable<GMItem> GrantCommands(string english, string chinese, int currency) =>
        from count in (long[])[100, 1000, 1_000_000_000]
        select new GMItem(
            Title($"{english} +{count}", $"{chinese}{count}"), () => AddVMCount(AssetType.Vm, currency, count), IsQuick: count > 100);

    static Action SendAction(string command, params object[] arguments) => () => SendPlayerGmCmd(command, arguments);
    static Action RemoveAllAction(int currency) => () => AddVMCount(AssetType.Vm, currency, -PlayerAssetsMgr.I.GetVMCount(currency));
    static TypIDVal Reward(string type, int id, long count) => new() { typ = type, ID = id, val = count };

    static void RequestTasks() => TaskMgr.I.QuestInfoReq();

    static void AdvanceStage()
    {
        SendPlayerGmCmd("stage", Stage + 1);
        GrouthFundMgr.I.GetGrowthGundInfo();
    }

    static void PlayEvolution()
    {
        SpriteDisplayManager.I.ShowDisplayType.AddRange([1, 2, 3, 4]);
        SpriteDisplayManager.I.PlayEvoUpEffect();
    }

    static void FightSelf()
    {
        if (!ArenaEntry.EnsureBoardFree()) return;

        // Other tabs may cover the board.
        if (MainTabs.Current != CITY) MainTabs.Switch(CITY);
        ArenaGameData.I.ChallengeSelf();
        ArenaEntry.EnterFight();
    }

    static void SwitchOldHero()
    {
        HeroSkillConfig.enableOldHero ^= true;
        UIMainPopup.I?.HeroSkills.Refresh();
    }

    static void ShowConsolation() => PopupManager.I.ShowDialog<UIMsgRewardBox>(new UIMsgRewardBoxData
    {
        tittle = LocalizationMgr.Get("MAIL_PVP_Fstfail_award_title"),
        content = LocalizationMgr.Get("MAIL_PVP_Fstfail_award_content"),
        rewards = [Reward(AssetType.Vm, Gold, 200_000), Reward(AssetType.Vm, Diamonds, 1_000_000)],
    });

    /// <summary>Shows a notice of each kind.</summary>
    static void ShowAllReminders()
    {
        foreach (var row in CH<CReminderTips>.RawList())
            PlayerProgressMgr.CreateDataSate1(row.Id, LocalizationMgr.Format(row.Dec, LPlayer.I.PlayerName), num: 3);
    }

    static void ShowReward() => UIHelper.ShowReward(
        [
            Reward(AssetType.Vm, Gold, 7500), Reward(AssetType.Item, CfgConst.NormalTicketId, 3),
            Reward(AssetType.Item, CfgConst.AdvancedTicketId, 2),
        ], 3);

    static void FlyPanelCoin()
    {
        if (PopupManager.I.FindPopup<UIShopPop>()?.Purse is not { } purse) return;

        var diamond = GameCurrencyEnum.CURRENCY_DIAMOND;
        var start = purse.GetFlyRoot()!;
        var end = purse.GetFlyEndPos(diamond)!;
        UIHelper.Fly(purse.GetFlyObj(diamond), start, start.Position, end.Position, flyCount: 10, vmData: new VMData(Diamonds, 10));
    }

    static void ConfirmMove() => PopupManager.I.ShowPanel<UIMsgPop>(new UIMsgPopData
    {
        Title = "111111111",
        Content = "22222222",
        BtnData = new VMData(Gold, 100),
        BtnClickCallBack = () => Log.Info("迁城确认，GOGOGO！"),
    });
}
