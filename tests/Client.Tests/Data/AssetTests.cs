using static Client.Tests.TestClient;
using static Testing.GrowthTables;

namespace Client.Tests;

public class AssetTests
{
    static void Notice(params (string Typ, int Id, long Val)[] assets) =>
        Hear(new AssetNtf { assets = [.. assets.Select(asset => new Asset { typ = asset.Typ, ID = asset.Id, val = asset.Val })] });

    static CValTypId_isi Cost(string typ, int id, int val) => new() { Typ = typ, Id = id, Val = val };

    [Fact]
    public void Incremental_counts_after_a_notice_match_a_full_recount_of_the_bag() => Run(_ =>
    {
        var dice = new Random(1);
        Dictionary<int, long> sent = [];
        Dictionary<int, (long Count, bool IsNew)> expected = [];
        for (int round = 0; round < 500; round++)
        {
            var assets = Enumerable.Range(0, 3).Select(_ => ("item", Id: 1001 + dice.Next(3), Val: (long)dice.Next(-1, 3))).ToArray();
            foreach (var asset in assets)
            {
                sent[asset.Id] = asset.Val;
                foreach (var (id, val) in sent)
                {
                    if (val == 0) expected.Remove(id);
                    else if (expected.TryGetValue(id, out var known)) expected[id] = (val, known.IsNew);
                    else if (val > 0) expected[id] = (val, true);
                }
            }

            Notice(assets);

            Assert.Equal(
                expected, Bag.GetItemListByClass("item_new_asset").ToDictionary(item => item.ConfigID, item => (item.Count, item.IsNew)));
            Assert.Equal(sent.Select(each => (each.Key, each.Value)), Bag.GetAssetListByTyp("item").Select(asset => (asset.ID, asset.val)));
            if (round % 4 > 0) continue;

            Bag.ClearAllItemIsNewFlag();
            expected = expected.ToDictionary(each => each.Key, each => (each.Value.Count, false));
        }
    });

    [Fact]
    public void Each_asset_type_in_a_notice_is_announced_once_and_gold_keeps_its_last_change() => Run(_ =>
    {
        List<TEventType> fired = [];
        foreach (var type in new[] { TEventType.RefreshAssetAck, TEventType.RefreshVMAck, TEventType.RefreshRssAck })
            EventMgr.RegisterEvent(type, () => fired.Add(type), fired);

        Notice(("rss", 1, 5), ("vm", CfgConst.GoldId, 50), ("rss", 2, 5), ("other", 1, 1));

        Assert.Equal([TEventType.RefreshRssAck, TEventType.RefreshVMAck, TEventType.RefreshAssetAck], fired);
        Assert.True(Bag.GetRssGoldAddInfo(out long before));
        Assert.Equal(40, before);
    });

    [Fact]
    public void Costs_are_checked_against_the_bag_and_deducted_from_copies() => Run(_ =>
    {
        Notice(("rss", 1, 30), ("item", Sword, 1));
        List<CValTypId_isi> cost = [Cost("rss", 1, 100), Cost("item", Sword, 1), Cost("vm", CfgConst.GoldId, 30)];
        Bag.GetCurAssetAndItem(out var items, out var currencies);

        Bag.CalAssets(cost, items, currencies);

        Assert.Equal(("", "item", "vm"), (
            Bag.HaveAssets(cost), Bag.HaveAssets(cost, items, currencies), Bag.HaveAssets(cost[2..], items, currencies)));
        Assert.False(Bag.CheckCostRss(cost, out var missing, out var whole));
        Assert.Equal((70, 100), (missing.Single().Val, whole.Single().Val));
    });

    [Fact]
    public void A_refusal_clears_the_pending_item_use() => Run(game =>
    {
        Bag.UseItem(new ItemData(GoldPack, 2));
        Assert.Equal(2, Bag.PendingUse!.Count);
        game.Ask(new UseItemReq { items = [new() { CfgID = GoldPack, count = 2 }] });
        Assert.Null(Bag.PendingUse);
    });

    [Theory]
    [InlineData(10, 1, 700, 12, 11_300)]
    [InlineData(40, 5, 400, 45, 200)]
    [InlineData(40, 5, 6000, 50, 0)] // never beyond the limit
    [InlineData(70, 5, 6000, 70, 0)] // but an amount above the limit stays
    public void Amounts_regenerate_up_to_their_limit(long sent, int perStep, int secondsAgo, long shown, long secondsToFull) => Run(_ =>
    {
        var grow = new AssetGrow { durationMs = 300_000, growVal = perStep, growMax = 50, lastGrowTs = GameTime.Time - secondsAgo * 1000 };
        Hear(new AssetNtf
        {
            assets = [.. new[] { 11171002, 11171004 }.Select(id => new Asset { typ = "recover", ID = id, val = sent, grow = grow })],
        });

        Bag.GetShowAction(out long action, out long _);
        Bag.GetShowHelpEnergy(out long help, out long limit);

        Assert.Equal(shown, action);
        Assert.Equal(shown, help);
        Assert.Equal(50, limit);
        Assert.Equal((secondsToFull * 1000, secondsToFull * 1000), (Bag.RestoreActionTotalTime, Bag.RestoreHelpEnergyTotalTime));
    });

    [Fact]
    public void Items_with_equal_sort_keys_sort_without_errors() => Run(_ =>
    {
        List<ItemData> items = [.. Enumerable.Range(0, 200).Select(i => new ItemData(1002 - i % 2, count: 7))];

        PlayerAssetsMgr.SortItemDataListByCount(items);
        ItemData.SortItemDataList(items);

        Assert.Equal((1001, 1002), (items[99].ConfigID, items[100].ConfigID));
        Assert.Equal(("200", "2K"), (items[0].GetEffectParamBuyClass(items[0].Cfg), items[0].GetEffectParamBuyClass(items[100].Cfg)));
    });

    [Fact]
    public void Each_item_has_the_number_that_its_texts_mention() => WindowStage.Run(_ =>
    {
        var silent =
            from row in CH<CItem>.RawList()
            where new[] { row.ShowName, row.ShowDesc, row.NameDisplay }.Any(key => LocalizationMgr.Get(key)?.Contains("{0}") == true)
            where new ItemData(row.Id, count: 1).GetEffectParamBuyClass(row) == ""
            select row.Id;

        Assert.Empty(silent);
    });

    [Theory]
    [InlineData(BuffProperty.bp_troop_load, 100, 20, 1500, 138)]
    [InlineData(BuffProperty.bp_study_speed, 3600, 20, 5000, 2400)]
    [InlineData(BuffProperty.bp_study_speed, 3600, 0, -10000, 3600)]
    [InlineData(BuffProperty.bp_transport_tax, 100, 0, 500, .05)]
    public void Buffs_act_by_the_formula_of_their_property(BuffProperty property, int basis, int plain, int percent, float expected) =>
        Run(_ =>
    {
        TableSet.Current.With(new CBuff { Id = 2, Category = 2 }, new CBuffCategory { Id = 2, ValFormat = new() { Typ = "int" } });
        Hear(new BuffListAck
        {
            BuffMapProperty = [.. new[] { 1, 2, 1 }.Select(id => new BuffCategoryProperty { Category = id, Properties = [(int)property] })],
        });
        Hear(new BuffNtf
        {
            buffs =
            [
                new() { ID = 1, cfgID = 1, value = 1 }, new() { ID = 2, cfgID = 2, value = plain }, new() { ID = 3, cfgID = 1, value = 9 },
            ],
        });
        Hear(new BuffNtf { buffs = [new() { ID = 1, cfgID = 1, value = percent }] });
        Hear(new BuffDeleteNtf { ids = [3, 4] });

        Assert.Equal(expected, BuffMgr.I.GetAttrResult(property, basis), .001);
        Assert.Equal(basis, BuffMgr.I.GetAttrResult(BuffProperty.bp_food, basis));
        Assert.Equal(("12.3%", "25,000"), (BuffMgr.GetBuffNumText(1, 1234), BuffMgr.GetBuffNumText(2, 25000)));
    });

    [Theory]
    [InlineData(-5000, 1)]
    [InlineData(59_999, 30)]
    [InlineData(3_600_001, 30)]
    [InlineData(3_601_000, 60)]
    public void Time_is_charged_in_whole_packs_rounded_up(long milliseconds, int price) => Run(_ =>
    {
        TableSet.Current.With(new CR8QuickBuy { Id = 99, ItemId = Cost("vm", TableSet.SpeedUpId, 60), Cost = 30 });

        Assert.Equal(price, SpeedUpHelper.CalcTimeCost(milliseconds));
    });
}
