using Cfg.Helper;

namespace Client.Tests;

public class RowTextsTests
{
    [Theory]
    [InlineData("vm", 11151001, "Gold", 11151001)]
    [InlineData("building", 111811, "Castle", 1118111)]
    [InlineData("Vm", 11151001, "", 0)]
    [InlineData("item", 999, "", 0)]
    public void An_asset_is_named_by_its_table(string type, int id, string name, int icon) => WithTables(() =>
        Assert.Equal((name, icon), (CfgAssetHelper.GetAssetName(type, id), CfgAssetHelper.GetAssetIcon(type, id))));

    [Theory]
    [InlineData(15, 2, "Lv.15")]
    [InlineData(0, 1.9f, "Bronze Age")]
    [InlineData(0, 7, "7")]
    [InlineData(0, 0, "")]
    public void A_closed_feature_names_its_city_level_before_its_era(float cityLevel, float era, string expected) => WithTables(
        () => Assert.Equal(expected, CUnlockConfig.GetUnlockStringByKey("Feature")),
        new CUnlockConfig { Id = 9000, Constant = "Feature", Hq = cityLevel, ChapterId = era });

    [Fact]
    public void A_duration_shows_its_largest_units() => WithTables(() =>
    {
        string hour = LocalizationMgr.Get("MENU_time_hour");
        string minute = LocalizationMgr.Get("MENU_time_minute");

        Assert.Equal($"01{hour}02{minute}", CfgQuestHelper.GetTimeString(3_723_000, 2));
        Assert.Equal($"01{minute}", CfgQuestHelper.GetTimeString(60_000, 3));
        Assert.Equal("", CfgQuestHelper.GetTimeString(500, 2));
        Assert.Equal("0", CfgQuestHelper.GetTimeString(0, 2));
    });

    [Fact]
    public void A_building_condition_names_building_and_level() => WithTables(() =>
        Assert.Matches("Castle.*5", new CValTypOpId_issi { Typ = "building", Id = 111811, Val = 5 }.DisplayText));

    [Fact]
    public void A_reward_is_read_from_the_last_three_pieces_of_each_entry()
    {
        var reward = new CReward { Content = ["3-201-5", "2-5", "x-1-2-30", "6-a-"] };

        Assert.Equal([("item", 201, 5L), ("vm", 2, 30L), ("", 0, 0L)], reward.Rewards().Select(each => (each.typ, each.ID, each.val)));
        Assert.Same(reward.Rewards(), reward.Rewards());
    }

    [Theory]
    [InlineData("Assets/q5/Res/Proxy/Icon/11151001.template")]
    [InlineData("Assets/q5/Res/Proxy/Q5_Icon/NewItem/icon/gold.template")]
    [InlineData("Art/hero/ferrywoman.template")]
    public void Pictures_named_by_table_rows_exist_at_the_paths_used_by_the_code(string path) =>
        WithTables(() => Assert.True(Platform.Content.Exists(path)));

    [Fact]
    public void A_card_picture_is_found_in_its_atlas() => WithTables(() =>
    {
        var atlas = Platform.Content.Load<PictureAtlas>("Assets/q5/Q5Dizi/ResourceRoot/UI/Atlas/SoldiersCardAtlas.spriteatlas");

        Assert.True(atlas != null && atlas.Find(CH<CArmy>.I(102006)!.Icon) != null);
    });

    static void WithTables(Action test, params TBaseConfigEx[] rows) => Stage.Run(() =>
    {
        TableSet.Current = new TableSet(new ResourceTableSource()).With(rows);
        test();
    });
}
