namespace LocalServer.Tests;

public sealed class AllianceShopTests
{
    const int Day = 24 * 3600, AllianceCoin = Cfg.CfgConst.AllianceCoinId;

    [Fact]
    public void Items_cost_the_listed_price_until_they_are_sold_out_and_are_restocked()
    {
        var player = TestPlayer.InAlliance();
        player.Grant(new Amount("vm", AllianceCoin, 100_000));
        var shop = Visit(player);
        var goods = shop.itemData.First(goods => goods is { groupId: 1, discount: < 1 });
        var row = player.Player.Tables.Get<CUnionStoreItem>(goods.itemId);
        long coins = player.Player.Assets["vm", AllianceCoin];
        long owned = player.Player.Assets["item", row.Good];

        var answer = Buy(player, goods.itemId, goods.itemNowNum);

        Assert.Equal((ErrCodeSuccess, 0), (answer.err, answer.itemNum));
        Assert.Equal(coins - TableSet.Discounted(row.Price[0].Val, goods.discount) * row.Limit, player.Player.Assets["vm", AllianceCoin]);
        Assert.Equal(owned + row.Limit, player.Player.Assets["item", row.Good]);
        Assert.Equal(ErrCodeShopBuyLimitErr, Buy(player, goods.itemId, 1).err);

        player = player.Restart(secondsDown: Day);
        var next = Visit(player);
        Assert.All(next.itemData.Where(goods => goods.groupId == 1), goods =>
            Assert.Equal(player.Player.Tables.Get<CUnionStoreItem>(goods.itemId).Limit, goods.itemNowNum));
        Assert.Equal(shop.daliyEndTime + Day * 1000L, next.daliyEndTime);
    }

    [Fact]
    public void A_shelf_sells_only_once_the_alliance_has_its_technology()
    {
        var player = TestPlayer.InAlliance();
        player.Grant(new Amount("vm", AllianceCoin, 100_000));
        int goods = Visit(player).itemData.First(goods => goods.groupId == 2).itemId;

        Assert.Equal(ErrCodeShopBuyItemNoExist, Buy(player, goods, 1).err);
        player.Feature<AllianceBookFeature>().Open(player.Alliance.Id)!.Techs[1].Level = 6;

        Assert.Equal(ErrCodeSuccess, Buy(player, goods, 1).err);
    }

    [Fact]
    public void A_diligent_member_can_afford_something_on_the_first_day_and_the_best_goods_within_a_week()
    {
        const int days = 7, half = Day / 2, visit = 4, tenMinutes = 600;
        var player = TestPlayer.InAlliance();
        player.Grant(Amount.Gold(1_000_000));
        player.Player.Assets["vm", AllianceCoin] = 0;
        List<long> earned = [0];
        for (int day = 0; day < days; day++)
        {
            foreach (bool isEvening in (bool[])[false, true])
            {
                for (int round = 0; round < visit; round++)
                {
                    player.Ask(new UnionHelpReq { IDs = [.. player.Ask(new UnionHelpListReq()).infos.Select(ask => ask.ID)] });
                    player.Pass(tenMinutes);
                }

                while (player.Ask(new UnionTechReq()).techs.Exists(tech => Donate(tech.groupId))) { }
                if (isEvening) CompleteTasks();
                player = player.Restart(secondsDown: half - visit * tenMinutes);
            }

            earned.Add(player.Player.Assets["vm", AllianceCoin]);
        }

        var prices = player.Player.Tables.All<CUnionStoreItem>().Select(goods => goods.Price[0].Val).ToArray();
        Assert.InRange(earned[1], prices.Min(), prices.Max());
        Assert.True(earned[7] >= prices.Max());
        Assert.InRange(earned[^1] / days, 300, 450);

        bool Donate(int group) => player.Ask(new UnionTechDonateR8Req { groupId = group }).err == ErrCodeSuccess;

        void CompleteTasks()
        {
            foreach (var task in player.Player.Tables.All<CNewQuestCommon>())
            {
                player.Player.Raise(new DeedDone((Deed)task.QuestType, task.Count));
                player.Ask(new DailyQuestRewardReq { cfgID = task.Id });
            }

            foreach (var chest in player.Player.Tables.All<CNewQuestChest>())
                player.Ask(new ChestRewardReq { cfgID = chest.Id });
        }
    }

    static NewUnionShopNtf Visit(TestPlayer player)
    {
        player.Ask(new GetShopInfoReq { shopType = ShopType.SHOP_UNION });
        return player.Got<NewUnionShopNtf>();
    }

    static NewShopBuyAck Buy(TestPlayer player, int goods, int count) =>
        player.Ask(new NewShopBuyReq { shopType = ShopType.SHOP_UNION, itemId = goods, itemNum = count });
}
