namespace Client.Tests;

public class SubShopTests
{
    [Theory]
    [InlineData(150, .7f, 105)]
    [InlineData(155, .3f, 46)]
    [InlineData(99, 1f, 99)]
    public void A_discount_drops_the_fraction(int price, float factor, int expected) =>
        Assert.Equal(expected, TableSet.Discounted(price, factor));

    [Fact]
    public void Shelves_hold_each_item_once_and_are_grouped_by_type() => WindowStage.Run(_ =>
    {
        TableSet.Current = TestTables.Of(
            new CUnionStoreShelf { Id = 1, Type = 1 }, new CUnionStoreShelf { Id = 2, Type = 1, Condition = 101 },
            new CUnionStoreItem { Id = 7, Limit = 5 },
            new CUnionStoreItem { Id = 3, Limit = 5 });
        var shop = AllianceShopGameData.I;

        foreach (var (shelf, goods, left) in new[] { (2, 7, 1), (1, 7, 5), (1, 3, 4), (1, 7, 2), (99, 3, 1) })
            shop.UpdateAllianceShopData(shelf, goods, 1, left);
        shop.UpdateCount(3, 0);

        var shelves = shop.allianceShopShowData[UnionShopType.Day];
        Assert.Equal([2, 1], shelves.Select(shelf => shelf.storage));
        Assert.Equal([false, true], shelves.Select(shelf => shelf.isUnLock));
        Assert.Equal(["<color=#FE334B>0</color>/5", "2/5"], shelves[1].shopDataList.Select(goods => goods.GetShowCount()));
    });

    [Fact]
    public void A_shelf_opens_as_soon_as_the_alliance_has_its_technology() => WindowStage.Run(_ =>
    {
        TableSet.Current = TestTables.Of(
            new CUnionStoreShelf { Id = 1, Type = 1, Condition = 101 }, new CUnionStoreItem { Id = 7, Limit = 5 },
            new CUnionTech { Id = 101, GroupId = 3, Level = 2 }, new CUnionTechList { Id = 3 });
        AllianceTechGameData.I.ClearTechData();
        AllianceShopGameData.I.UpdateAllianceShopData(1, 7, 1, 5);
        var shelf = Assert.Single(AllianceShopGameData.I.allianceShopShowData[UnionShopType.Day]);
        Assert.False(shelf.isUnLock);

        AllianceTechGameData.I.UpdateTechData(new() { groupId = 3, level = 2 });

        Assert.True(shelf.isUnLock);
    });

    [Fact]
    public void Benefits_that_are_new_to_a_vip_level_come_first() => WindowStage.Run(_ =>
    {
        TableSet.Current = TestTables.Of(
            new CVipInfo { Id = 1, Level = 0, Property = [1] }, new CVipInfo { Id = 2, Level = 1, Exp = 10, Property = [1, 2] },
            new CVipProperty { Id = 1, Desc = "old" }, new CVipProperty { Id = 2, BuffPropertyId = 9, Value = 500, Desc = @"one\ntwo" },
            new CBuffProperty { Id = 9, ValueType = 1 });
        VipGameData.I.InitData();

        var lines = VipGameData.I.GetVipDataBuyLevel(1)!.propList;

        Assert.Equal([true, true, false], lines.Select(line => line.isNew));
        Assert.Equal(["+5%", "+5%", ""], lines.Select(line => line.value));
    });

    [Fact]
    public void A_reconnect_keeps_the_vip_level_and_its_shop() => WindowStage.Run(_ =>
    {
        TableSet.Current = TestTables.Of(new CVipInfo { Id = 1, Level = 0 }, new CVipStore { Id = 7, Level = 0, Limit = 5, Show = 1 });
        VipGameData.I.InitData();
        VipGameData.I.UpdateVipData(new() { level = 0, exp = 3, isReward = true });
        VipGameData.I.UpdateVipStoreData(7, 2);

        VipGameData.I.InitData();

        Assert.True(VipGameData.I.GetSelfVipInfo()!.isGetFree);
        Assert.Equal("3/5", VipGameData.I.GetVipStoreDatas(0)!.storeListDatas[0].GetCountShow());
    });
}
