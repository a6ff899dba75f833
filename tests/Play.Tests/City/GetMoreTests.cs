using Way = UI.UIComplementPopItemEnum;

namespace Testing;

public sealed class GetMoreTests
{
    const int Pack = 1011;

    [Fact]
    public void The_quick_buy_button_buys_whole_packs_and_ignores_a_double_tap() => Play.AtStage(6, game =>
    {
        int bought = 0;
        var ways = ((Way[])[Way.HookReward, Way.ChapterFight, Way.EraGift, Way.WorldTrend])
            .Select(way => new ComplementPopData(way, ShopBtnTypeEnum.Desc, () => { }));
        Open(game, UIComplementPopEnum.Item, [Sale(() => bought++), .. ways]);
        Tour.Add("get-more");

        Assert.Equal(["x 9", "60"], [game.Text("Quick/Amount"), game.Text("Quick/Text")]);
        game.Click("Quick");
        game.Click("Quick");

        Assert.Equal(1, bought);
    }, window: true);

    [Fact]
    public void Used_up_hourglasses_are_no_longer_offered() => Play.AtStage(34, game =>
    {
        const int hourOfExperience = 1051;
        game.Grant(Amount.Item(hourOfExperience, 3));
        game.Seconds(1);
        HeroSupply.OnGoHerpExpAccess();
        game.WaitFor<UIComplementPop>();

        game.Click("Quick");
        game.Within(5, () => !game.IsShown("Quick"));
        Assert.Equal(0, game.Player.Assets[Cfg.AssetType.Item, hourOfExperience]);
    });

    [Fact]
    public void Declining_the_price_returns_to_the_window_that_lacked_tickets() => Play.AtStage(34, game =>
    {
        game.Feature<AssetFeature>().Grant(game.Player, Amount.Diamonds(100));
        game.Seconds(1);
        ArenaTickets.Offer();
        game.Click("Item(Clone)/Cost");
        game.WaitFor<UIBuyItemPop>();
        game.Click("Root/BuyBtn");
        game.WaitFor<UIMsgBox>();

        game.Click("ButtonGroup/BtnBlueM1");

        game.Within(2, () => !PopupManager.I.AnyPopup);
    });

    [Fact]
    public void Sold_out_arena_tickets_can_still_be_bought_for_medals() => Play.AtStage(34, game =>
    {
        const int ticketsOfDay = 24, most = 3;
        game.Player.BoughtToday.StoreEntries[ticketsOfDay] = most;
        ItemStoreMgr.I.RequestOffers();
        game.Seconds(1);
        ArenaTickets.Offer();
        game.WaitFor<UIComplementPop>();

        game.Click(game.All("Item/Go").Single(button => button.IsActiveInScene));

        game.WaitFor<UIArenaShop>();
    });

    /// <summary>Follows each of the ways that the counter above the heroes offers.</summary>
    [Fact]
    public void Each_source_of_rebirth_stones_leads_to_a_place_that_has_them() => Play.AtStage(34, game =>
    {
        HeroSupply.OnGoHeroRebornStoneAccess();
        game.WaitFor<UIComplementPop>();
        game.Seconds(.5f);
        Tour.Add("get-more-stones");
        game.Click(game.All("Item/Go").Last(button => button.IsActiveInScene));
        game.WaitFor<UIArenaShop>();
        Assert.Contains(game.Player.Tables.All<CArenaStoreItem>(), good => good.Good.Id == HeroSupply.RebirthStone);

        PopupManager.I.ClearAllDeepUI();
        LookForMonsters(game);
        game.Within(8, () => WndMgr.Get<UIGuid>()?.Target != null);
        game.Seconds(1);
        Tour.Add("get-more-search");
        game.Tap(game.PositionOf(WndMgr.Get<UIGuid>()!.Target!));
        game.WaitFor<UISearchPopup>();
        Assert.Equal(13330001, LSearch.I.CurrItem!.Data.SearchId);
        Assert.Contains(game.Player.Tables.MonsterRow(13330001, 12)!.DropDisplay, drop => drop.Id == HeroSupply.RebirthStone);

        // Once the player has used the button, the guide doesn't point at it again.
        PopupManager.I.ClearAllDeepUI();
        UIMainPopup.I!.TrySwitch("Skill");
        game.Seconds(2);
        LookForMonsters(game);
        game.Within(15, () => WndMgr.IsUIShow<UISearchArrow>());
        Tour.Add("get-more-found");
        Assert.False(UIGuid.HaveWakeGuid());
    }, window: true);

    [Fact]
    public void Seal_stones_are_shown_in_every_event_that_pays_them() => Play.AtStage(34, game =>
    {
        HeroSupply.OnGoHeroSealStoneAccess();
        game.WaitFor<UIComplementPop>();
        game.Seconds(.5f);
        Tour.Add("get-more-seal-stones");
        var names = game.All("Item/Name").Where(name => name.IsActiveInScene);
        Assert.Equal(["Seven gifts", "Battle pass"], names.Select(name => name.Get<Text>().Value));

        game.Click(game.All("Item/Go").Last(button => button.IsActiveInScene));

        game.Within(3, () => game.IsShown("UIActivityBattlePass"));
    }, window: true);

    [Fact]
    public void A_locked_item_source_says_what_unlocks_it() => Play.AtStage(12, game =>
    {
        HeroSupply.OnGoHeroRebornStoneAccess();
        game.WaitFor<UIComplementPop>();
        SceneObject[] ways = [.. game.All("Item/Go").Where(button => button.IsActiveInScene)];
        Assert.Equal([false, true], ways.Select(button => button.Get<Image>().Grey));

        game.Click(ways[1]);

        game.Within(1, () => game.Toast == "Opens after stage 20");
    });

    [Fact]
    public void The_kings_road_as_an_item_source_says_if_it_isnt_running() => Play.AtStage(20, game =>
    {
        List<ComplementPopData> ways = [];
        HeroGameData.I.GetComplementPopDataByTypeId("7", ref ways);

        ways[0].click();

        game.Within(1, () => game.Toast == "This event isn't open right now");
    });

    [Fact]
    public void A_currency_shows_no_missing_amount_or_quick_buy() => Play.AtStage(6, game =>
    {
        Open(game, UIComplementPopEnum.Coin, [Sale(() => { })]);

        Assert.Equal("Get gold", game.Text("Title/TitleText"));
        Assert.True(game.IsShown("Cost"));
        Assert.False(game.IsShown("Quick") || game.IsShown("Prop/Num"));
    });

    static void LookForMonsters(PlayDriver game)
    {
        HeroSupply.OnGoHeroRebornStoneAccess();
        game.WaitFor<UIComplementPop>();
        game.Seconds(.5f);
        game.Click(game.All("Item/Go").First(button => button.IsActiveInScene));
    }

    /// <summary>An offer of three items for 20 diamonds.</summary>
    static ComplementPopItemStoreData Sale(Action buyAll) => new(
        Way.Shop, ShopBtnTypeEnum.Money,
        new ItemStoreItem
        {
            assets = new() { typ = "item", ID = Pack, val = 3 },
            costs = [new() { typ = "vm", ID = Config.ConfigID.VM_Diamond, val = 20 }],
        },
        () => { }, buyAll);

    static void Open(PlayDriver game, UIComplementPopEnum lack, List<ComplementPopData> ways)
    {
        var offer = new UIComplementPopData { popShowEnum = lack, datas = ways, needData = new() { Typ = "item", Id = Pack, Val = 7 } };
        PopupManager.I.ShowPanel<UIComplementPop>(offer);
        game.WaitFor<UIComplementPop>();
    }
}
