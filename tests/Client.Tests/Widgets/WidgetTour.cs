using static Client.Tests.Goods;

namespace Client.Tests;

public class WidgetTour
{
    const string LongName = "The Worshipful Company of Lamplighters and Bellfounders";

    static readonly Dictionary<string, Action<WindowStage>> Stops = new()
    {
        ["parts"] = stage => ShowParts(stage),
        ["parts-chinese"] = stage =>
        {
            LocalizationMgr.CurrentLanguage = "cn";
            ShowParts(stage);
        },
        ["right-to-left"] = _ =>
        {
            LocalizationMgr.CurrentLanguage = "ar";
            string words = $"{LocalizationMgr.Format("Level_HeroMax", 3)}\n{LocalizationMgr.Format("Open_hq", 12)}";
            UIHelper.OpenConfirmPop(null, null, LocalizationMgr.Get("MENU_server_disconnected_title"), words);
        },
        ["bubble"] = stage => UIBubbleTipsMgr.I.ShowTip(new()
        {
            title = LongName,
            desc = "It holds what a company needs for a long winter, and a little more for those who come late.",
            Quality = 3,
            itemsServerData = [Of("vm", Gold, 1_250_000), Of("item", GoldPack, 3)],
            jumpType = "send_mail",
            pos = UIHelper.CenterOf(ShowParts(stage).Child("Head").Transform),
        }),
        ["consolation"] = _ => UIBubbleTipsMgr.I.ShowFightFailedGetGoldTips(new(-4, 3, 0)),
        ["rewards"] = stage => stage.OpenPanel<UIGetRewardList>(new UIGetRewardListData
        {
            rewards = [Of("vm", Gold, 987_654_321), Of("hero_reward", Lamplighter), Of("formasoldier", Archer + 6, 2), .. Items(3)],
            keyItemCount = 12,
        }),
        ["rewards-many"] =
            stage => stage.OpenPanel<UIGetRewardList>(new UIGetRewardListData { rewards = Items(19), isMergeReward = false }),
        ["rewards-board"] = _ => UIRewardsShow.ShowRewards([Of("vm", Diamonds, 12_345), .. Items(6)]),
        ["deal"] = stage =>
            stage.OpenWindow<UIResBox>(new UIResBoxData { Desc = "Send 14 soldiers home for this?", ResId = Gold, NumRes = 12_480 }),
        ["tiers"] = stage => stage.OpenPanel<UIRewardPop>(new UIRewardPopData
        {
            title = "Rewards by rank",
            rewardsDatas = [.. new[] { (1, 1), (2, 2), (3, 3), (4, 10), (101, 1000) }.Select(tier =>
                new RewardItemPopData { minRank = tier.Item1, maxRank = tier.Item2, rewards = Items(tier.Item1 < 3 ? 8 : 3) })],
        }),
        ["ranking"] = stage => stage.OpenPanel<UIRankPop>(new UIRankPopData
        {
            title = "Alliances",
            rankDatas = [.. Enumerable.Range(1, 12).Select(rank => new RankItemPopData
            {
                rank = rank, type = RankPopTypeEnum.Alliance, allianceNickName = "LAMP", allianceName = rank == 2 ? LongName : "灯火同盟",
                score = "987,654,321",
            })],
        }),
        ["ranking-empty"] =
            stage => stage.OpenPanel<UIRankPop>(new UIRankPopData { title = "Alliances", noneStr = "No alliance has scored yet." }),
        ["flags"] = stage => stage.OpenDialog<UIFlagPop>(RewardTests.Flags(7)),
    };

    public static TheoryData<string> Names => [.. Stops.Keys];

    [Theory]
    [MemberData(nameof(Names))]
    public void Tour(string name) => WindowStage.Picture("widgets-" + name, stage =>
    {
        Stops[name](stage);
        stage.Seconds(1.2f);
    });

    static SceneObject ShowParts(WindowStage stage)
    {
        Own(Of("vm", Gold, 1_987_654_321), Of("vm", Diamonds, 120), Of("item", GoldPack, 2));
        var window = stage.OpenTemplate(Parts);
        var root = window.Child("Root");
        new TopResourceWidget(window.Child("TopResource")).SetData();
        ShowCells(root);
        ShowHeroes(root);
        ShowButtons(root);
        return root;
    }

    static void ShowCells(SceneObject root)
    {
        TypIDVal[] rewards =
        [
            Of("vm", Gold, 987_654_321), Of("item", 1003, 99_999), Of("formasoldier", Archer + 2), Of("formasoldier", Archer + 11),
            Of("hero_reward", Lamplighter), Of("item", 404), Of("vm", Diamonds, 5), Of("item", 1032, 2),
        ];
        foreach (var reward in rewards)
            UIItemNewUtils.SetData(root.Get<UIGrid>("Items").AddItem(), reward, needName: true);
        new ItemNewWidget(root.Get<UIGrid>("Items").AddItem()).SetData(5, 77, "12");

        TypIDVal[] needs = [Of("vm", Gold, 500), Of("vm", Diamonds, 999_999_999), Of("item", GoldPack, 3), Of("dragonexp", 0, 30)];
        root.Get<UIGrid>("Needs").AddItems(needs.Select(need => new CommonItem.ItemData(need)));
        UIItemUtils.SetSingleReward(root.Child("Older"), Of("item", 1012, 12_300));
        new ItemScrollWidget(root.Child("Row")).SetData(Items(12));
    }

    static void ShowHeroes(SceneObject root)
    {
        var hero = HeroGameData.I.GenVirtualHeroData(CH<CR8Hero>.RawList()[^1].Id, 48);
        UIHeroNewUtils.SetHeroItemData(root.Child("Hero"), hero);
        UIHeroNewUtils.SetData(root.Child("Card"), hero, count: 3, lineupId: 2, power: 2_500_000);
        UIHeroNewUtils.SetData(root.Child("Place"), HeroEmptyEnum.Lock);
        UIItemUtils.SetArmy(root.Child("Soldier"), Archer + 3, lvUpActive: true);
        UIHelper.SetHeadFrame(root.Child("Head"), 3, 2);
    }

    static void ShowButtons(SceneObject root)
    {
        new BtnCostWidget(root.Child("Cost")).SetData(new VMData(Gold, 1_234_567_890), useCounter: false);
        new BtnCostWidget(root.Child("Dear")).SetData(new VMData(Diamonds, 12_500));
        root.Get<BtnUpgrade>("Upgrade").InitData(LocalizationMgr.Get("Common_draw_again"), BtnColor.Yellow, null);
        new BtnGetGoWidget(root.Child("Task")).SetData(QuestStateFinish, null);
        new TimeTextWidget(root.Child("Time")).SetData(GameTime.Time + 12L * 86_400_000 + 93_784_000);
        new SliderBarWidget(root.Child("Bar")).SetData(.7f, "8,400,000 / 12,000,000");
        new BaseBtnWidget(root.Child("Plain")).SetButtonScale(false);
        new RedWidget(root.Child("Task/ButtonYe/Red")).SetData(128);
        new UITabWidget(root).SetRedData(2);
    }
}
