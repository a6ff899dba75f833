using Game.Level;
using static Client.Tests.Goods;

namespace Client.Tests;

public class EffectTests
{
    internal static long GoldIcon => PlayerAssetsCfgHelper.GetItemDisplayKey("vm", Gold);

    internal static long DiamondIcon => PlayerAssetsCfgHelper.GetItemDisplayKey("vm", Diamonds);

    static void AssertNear(Vector2 expected, Vector3 place, float within = .05f) =>
        Assert.True(Vector2.Distance(expected, place.XY) <= within, $"{place} is not at {expected}");

    [Fact]
    public void A_burst_of_icons_reuses_idle_ones_and_an_oversized_pool_is_trimmed() => WindowStage.Run(stage =>
    {
        List<int> kept = [];
        foreach (int icons in new[] { 3, 8, 51, 2 })
        {
            UIIconEffectMgr.CreateIconEffect(GoldIcon, icons, Vector3.Zero, new(0, -8, 0));
            stage.Frames(2);
            Assert.Equal(icons, stage.All("centre/sp_icon").Length);

            stage.Seconds(1.2f);
            Assert.Empty(stage.All("centre/sp_icon"));
            kept.Add(UIMgr.UIRoot2.Children.Count);
        }

        Assert.Equal([3, 8, 51, 2], kept);
    });

    [Fact]
    public void Flying_items_arrive_even_if_their_window_was_hidden() => WindowStage.Run(stage =>
    {
        var sheet = stage.OpenTemplate("Samples/Loot");
        List<string> arrived = [];
        UIHelper.Fly(sheet.Child("Amount"), sheet.Transform, default, new(3, 3, 0), 10, lastItemReachCallBack: () => arrived.Add("icons"));
        sheet.Get<TreasureChestInfo>("Chest").InitHurtInfo(default, _ => arrived.Add("chest"));

        stage.Seconds(.1f);
        sheet.Active = false;
        stage.Seconds(3);
        sheet.Active = true;

        Assert.Equal(["chest", "icons"], arrived.Order());
        Assert.DoesNotContain(sheet.Children, thing => thing.Name == "Amount(Clone)" && thing.Active);
    });

    [Fact]
    public void A_flying_light_is_halfway_after_half_its_time() => WindowStage.Run(stage =>
    {
        UIIconEffectMgr.CreateUIParticleEffect(new(-4, -4, 0), new(4, 8, 0));
        var light = Assert.Single(UIMgr.UIRoot2.Children).Child("reward_light_01");

        stage.Seconds(.25f);
        AssertNear(new(0, 2), light.Transform.Position, within: .6f);
        stage.Seconds(.3f);
        Assert.False(stage.IsShown(light));
    });

    [Fact]
    public void A_collect_note_lasts_a_second_and_the_next_one_shows_its_own_lines() => WindowStage.Run(stage =>
    {
        UIIconEffectMgr.CreateIconTxtEffect([GoldIcon, DiamondIcon], ["+40", "+2"], new(1, 2));
        stage.Seconds(.9f);
        Assert.Equal(["+40", "+2"], stage.All("Txt1").Select(line => stage.Text(line)));
        AssertNear(new(1, 2), stage.Node("Animation").Transform.Position);
        stage.Seconds(.2f);
        Assert.Empty(stage.All("Txt1"));

        UIIconEffectMgr.CreateIconTxtEffect([GoldIcon, 0], ["+7", ""], Vector2.Zero);
        stage.Seconds(.5f);

        Assert.Equal(["+7"], stage.All("Txt1").Select(line => stage.Text(line)));
        Assert.Single(UIMgr.UIRoot2.Children);
    });

    [Fact]
    public void Each_call_flies_one_copy_and_the_window_closes_with_the_last() => WindowStage.Run(stage =>
    {
        var model = stage.OpenTemplate("Samples/Loot").Child("Chest");
        var flight = new UICommonFlyData { template = model, startpos = new(-3, -3, 0), endpos = new(3, 6, 0) };

        var window = WndMgr.Show<UICommonFly>(flight);
        var copies = window.sceneObject.Child("Root").Children;
        AssertNear(new(-3, -3), Assert.Single(copies).Transform.Position);
        stage.Seconds(.55f);
        AssertNear(new(3, 6), copies[0].Transform.Position, within: 1);
        WndMgr.Show<UICommonFly>(flight);
        stage.Seconds(.3f);
        Assert.True(window.IsShow);
        Assert.Single(copies);
        stage.Seconds(.5f);

        Assert.False(window.IsShow);
        Assert.Empty(copies);
    });

    [Theory]
    [InlineData(WorldTypeEnum.CITY, MapLandStatusType.OPEN)]
    [InlineData(WorldTypeEnum.WORLD, MapLandStatusType.LOCK)]
    public void A_tower_unlocks_when_its_icon_lands_and_no_icon_flies_on_the_map(WorldTypeEnum view, MapLandStatusType state) =>
        WindowStage.Run(stage =>
    {
        var window = stage.OpenWindow<FlyTowerPanel>();
        var towers = MapGameData.I.MapTowerInfo.TowerList;
        var place = new SceneObject("Tower", new SceneObject("Land")).Parent!;
        var land = new MapLandInfo(MapLandType.LAND_TOWER, 0, place.Transform) { landStatusType = MapLandStatusType.LOCK };
        towers.Add(land);
        UnLockGameData.I.Opened = new(Towers: [1], MergeSlotCount: 0, NewTower: land);

        WorldSwitchMgr.I.ShowWorldType = view;
        window.FlyTower(Vector3.Zero);
        WorldSwitchMgr.I.ShowWorldType = WorldTypeEnum.NONE;
        stage.Seconds(.7f);
        var underWay = land.landStatusType;
        stage.Seconds(.4f);
        towers.Clear();
        UnLockGameData.I.Opened = null;

        Assert.Equal((MapLandStatusType.LOCK, state), (underWay, land.landStatusType));
        Assert.Empty(window.sceneObject.Child("Root/Active").AllBelow<TowerFlyInfo>());
    });

    [Fact]
    public void An_item_won_on_the_map_is_shown_there_and_flies_to_the_bag() => WindowStage.Run(stage =>
    {
        GameLevelDrop.OnSkillDrop(GoldPack, default);
        Assert.Empty(Flying());

        WorldSwitchMgr.I.ShowWorldType = WorldTypeEnum.WORLD;
        GameLevelDrop.OnSkillDrop(GoldPack, default);
        var icon = Assert.Single(Flying());
        Assert.Single(icon.qualityBg, light => light.Active);
        stage.Seconds(1);
        Assert.Single(Flying());
        stage.Seconds(1.5f);
        Assert.Empty(Flying());

        static IEnumerable<BattleWinGetTechInfo> Flying() =>
            WndMgr.Get<BattleWinGetTechFly>()?.sceneObject.Child("Root/Active").AllBelow<BattleWinGetTechInfo>() ?? [];
    });

    [Fact]
    public void A_chest_lies_still_for_a_second_then_flies_and_its_amount_follows() => WindowStage.Run(stage =>
    {
        var sheet = stage.OpenTemplate("Samples/Loot");
        var chest = sheet.Get<TreasureChestInfo>("Chest");
        var amount = sheet.Get<TreasureChestTextInfo>("Amount");
        List<string> ended = [];
        chest.InitHurtInfo(new(-200, -300), thing => ended.Add(thing.Name));
        amount.InitMoneyInfo(3, thing => ended.Add(thing.Name));

        stage.Seconds(.9f);
        AssertNear(new(-200, -300), chest.Transform.LocalPosition);
        stage.Seconds(.9f);
        AssertNear(chest._endPos, chest.Transform.LocalPosition);
        Assert.Equal(("Chest", ""), (Assert.Single(ended), amount.moneyText.Value));
        stage.Seconds(1.6f);
        Assert.Equal("+3", stage.Text("Amount"));
        AssertNear(amount._endPos - new Vector2(0, 50), amount.Transform.LocalPosition);
        stage.Seconds(2);

        Assert.Equal(["Chest", "Amount"], ended);
    });

    [Theory]
    [InlineData(1, 1)]
    [InlineData(3, 3)]
    [InlineData(6, 4)]
    public void A_draw_shows_at_most_four_rewards_and_fades_out(int rewards, int slots) => WindowStage.Run(stage =>
    {
        UIShowRewardMgr.I.Init();
        UIShowRewardMgr.I.ShowReward(Items(4));
        UIShowRewardMgr.I.ShowReward(Items(rewards));

        stage.Seconds(1);
        Assert.Equal(slots, stage.All("sp_icon_item").Length);
        stage.Seconds(1.2f);
        Assert.Empty(stage.All("sp_icon_item"));
        UIShowRewardMgr.I.DeInit();
    });

    [Fact]
    public void The_back_key_ignores_effect_windows() => WindowStage.Run(stage =>
    {
        var notice = stage.OpenWindow<UINotice>(new UINoticeData());
        UIBase[] sheets = [stage.OpenWindow<FlyTowerPanel>(), stage.OpenWindow<GoldFly>(), stage.OpenWindow<HurtFlyText>()];
        WndMgr.AddProxy<UIObjectFly>();

        stage.Back();

        Assert.False(notice.IsShow);
        Assert.All(sheets, sheet => Assert.True(sheet.IsShow));
    });
}
