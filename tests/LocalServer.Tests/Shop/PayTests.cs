/*
 * Checks how packs are bought with suns, the shop's daily currency, through the web calls a client
 * would make. A purchase takes three calls: Order creates an order for a pack, Take pays it and
 * gets a receipt, and Confirm hands that receipt back, which is when the diamonds arrive. Buy
 * joins the first two. The tests then break this chain at different points, with repeated,
 * altered, cancelled or late calls, and move the game clock with Pass and Restart to cross
 * midnights.
 */
using System.Text.Json.Nodes;
using Cfg;

namespace LocalServer.Tests;

public class PayTests
{
    const string Pay = "/plorn/Pay", Store = Pay + "/store";
    /// <summary>
    /// Daily is a pack that can be bought once a day. Cheapest costs one sun, as the five suns of a
    /// first day pay for exactly five of it.
    /// </summary>
    const int Cheapest = 101001, Daily = 102001;

    /// <summary>A saved game with a credit of 2.02 and a pack that is paid but not delivered yet.</summary>
    static string EarlierSaveFolder => Path.Combine(Repo.Root, "tests", "LocalServer.Tests", "Saves", "2026-12-store");

    [Fact]
    public void A_purchase_is_delivered_once_despite_repeated_receipts_and_a_restart()
    {
        var player = TestPlayer.New();
        long before = player.Player.Assets.Diamonds;
        var receipt = Buy(player, Cheapest)!;
        // Paying alone adds no diamonds; they come with the confirmation below.
        Assert.Equal(before, player.Player.Assets.Diamonds);

        Assert.True(Confirm(player, receipt));
        long bought = player.Player.Assets.Diamonds - before;
        // The var pattern only gives the table row a name within the expression. It matches
        // whatever Get returns, so the 0 is not reached.
        Assert.Equal(player.Player.Tables.Get<CR8Gift>(Cheapest) is var pack ? pack.Diamond + pack.FirstGift : 0, bought);

        player.Restart();
        // A receipt that was already used is still answered with true, so the unchanged diamonds
        // on the next line are what proves the single delivery.
        Assert.True(Confirm(player, receipt));
        Assert.Equal(before + bought, player.Player.Assets.Diamonds);
    }

    [Fact]
    public void An_altered_receipt_or_that_of_another_character_delivers_nothing()
    {
        var player = TestPlayer.New();
        var thief = player.Another().LogIn();
        var receipt = Buy(player, Cheapest)!;
        long before = thief.Player.Assets.Diamonds;
        // The thief now has a paid purchase too, so the refusals below can't come from having
        // none. Paying adds no diamonds, so the count taken before it stays valid.
        Buy(thief, Cheapest);

        Assert.False(Confirm(thief, receipt));
        // The copy swaps the owner's ID for the thief's in the data but keeps the old signature,
        // which no longer fits. Cloning leaves the first receipt as it was.
        var altered = receipt.DeepClone();
        altered["iap_data"] = $"{receipt["iap_data"]}".Replace($"{player.Id}", $"{thief.Id}");
        Assert.False(Confirm(thief, altered));
        Assert.Equal(before, thief.Player.Assets.Diamonds);
    }

    [Fact]
    public void The_store_refuses_a_purchase_without_enough_suns_and_the_next_day_brings_more()
    {
        var player = TestPlayer.New();
        for (int i = 0; i < 5; i++) Assert.NotNull(Buy(player, Cheapest));
        Assert.Null(Buy(player, Cheapest));

        player.Pass(TimeSpan.SecondsPerDay);
        Assert.NotNull(Buy(player, Cheapest));
    }

    /// <summary>
    /// Suns that are not spent are kept: 5 on the first day and 5 after each of two midnights make
    /// 15.
    /// </summary>
    [Fact]
    public void The_suns_of_each_day_add_up_from_the_first_day_on()
    {
        var player = TestPlayer.New();
        player.Pass(2 * TimeSpan.SecondsPerDay);

        Assert.Equal(15, player.Player.Suns.Left);
    }

    /// <summary>
    /// With 5 suns a day, waiting for one midnight means a price of 6 to 10 suns, and waiting for
    /// three means 16 to 20.
    /// </summary>
    [Theory]
    [InlineData(Cheapest, 0)]
    [InlineData(Cheapest + 3, 1)]
    [InlineData(Cheapest + 5, 3)]
    public void The_store_tells_when_the_player_will_have_enough_suns(int pack, int midnights)
    {
        var player = TestPlayer.New();
        // The offer is asked for an order that stays unpaid. Its enough_at is in Unix milliseconds
        // and is compared by calendar date, so the hour at which the test starts doesn't matter.
        var offer = player.Web("POST", $"{Store}/offer", $"product_id={PriceOf(player, pack)}&order_id={Order(player, pack)}");
        var enough = DateTimeOffset.FromUnixTimeMilliseconds((long)offer["enough_at"]!);
        Assert.Equal(midnights, (enough.Date - player.Player.Now.Date).Days);

        if (midnights > 0)
        {
            // Stops one second before the announced time, where buying must still fail. The next
            // second then has to be enough, which pins the time down from both sides.
            player.Pass((enough - player.Player.Now).TotalSeconds - 1);
            Assert.Null(Buy(player, pack));
            player.Pass(1);
        }

        Assert.NotNull(Buy(player, pack));
    }

    /// <summary>
    /// The credit of 2.02 is rounded up to 3 suns. A day that passes while the server is down adds
    /// the usual 5, which makes 8.
    /// </summary>
    [Fact]
    public void The_remaining_credit_of_an_earlier_game_is_converted_into_whole_suns()
    {
        var player = TestPlayer.Of(EarlierSaveFolder);
        Assert.Equal(3, player.Player.Suns.Left);

        player.Restart(secondsDown: TimeSpan.SecondsPerDay);
        Assert.Equal(8, player.Player.Suns.Left);
    }

    [Fact]
    public void A_purchase_paid_in_an_earlier_game_is_still_delivered()
    {
        var player = TestPlayer.Of(EarlierSaveFolder);
        long before = player.Player.Assets.Diamonds;

        // The receipt comes from the list of open purchases in the save, not from a new payment.
        // Delivery adds 40 diamonds and leaves the 3 suns alone, since the pack was already paid.
        Assert.True(Confirm(player, player.Web("POST", $"{Store}/purchases", "")["purchases"]![0]!));
        Assert.Equal((before + 40, 3), (player.Player.Assets.Diamonds, player.Player.Suns.Left));
    }

    [Fact]
    public void A_limit_holds_over_a_restart_and_ends_with_the_day()
    {
        var player = TestPlayer.New();
        Assert.True(Confirm(player, Buy(player, Daily)!));

        player.Restart();
        // The limit already stops the creation of the order, so the ID is empty and nothing can be
        // paid.
        Assert.Equal("", Order(player, Daily));
        player.Pass(TimeSpan.SecondsPerDay);
        Assert.NotEqual("", Order(player, Daily));
    }

    [Fact]
    public void A_cancelled_order_can_no_longer_be_paid_and_a_paid_one_no_longer_cancelled()
    {
        var player = TestPlayer.New();
        string order = Order(player, Cheapest);
        player.Web("POST", $"{Pay}/cancel/clientorder", $"order_id={order}");
        // Take gets the cancelled order's own ID. Buy would create a fresh order, and that one
        // could be paid.
        Assert.Null(Take(player, Cheapest, order));

        var receipt = Buy(player, Cheapest)!;
        // The answer to this call is not looked at; that the receipt can still be confirmed shows
        // that the cancellation had no effect.
        player.Web("POST", $"{Pay}/cancel/clientorder", $"order_id={receipt["order_id"]}");
        Assert.True(Confirm(player, receipt));
    }

    [Fact]
    public void An_order_names_the_packs_own_price()
    {
        var player = TestPlayer.New();
        // In these calls product_id carries the price, while the pack is named by ShopProductKey.
        // A price of 1 for a dearer pack must yield no order.
        var answer = player.Web("POST", $"{Pay}/clientorder/create", $"product_id=1&ext_info={{\"ShopProductKey\":\"{Cheapest + 5}\"}}");
        Assert.Equal("", $"{answer["order_id"]}");
    }

    static JsonNode? Buy(TestPlayer player, int pack) => Take(player, pack, Order(player, pack));

    /// <summary>
    /// Gives an empty string when the order is refused, because a missing order_id is formatted as
    /// one.
    /// </summary>
    static string Order(TestPlayer player, int pack) => $"{player.Web(
        "POST", $"{Pay}/clientorder/create",
        $"product_id={PriceOf(player, pack)}&ext_info={{\"ShopProductKey\":\"{pack}\"}}")["order_id"]}";

    /// <summary>
    /// Gives null when the answer has no purchases, which is how a refused payment shows. An empty
    /// list would throw instead.
    /// </summary>
    static JsonNode? Take(TestPlayer player, int pack, string order) =>
        player.Web("POST", $"{Store}/buy", $"product_id={PriceOf(player, pack)}&order_id={order}")["purchases"]?[0];

    static int PriceOf(TestPlayer player, int pack) => player.Player.Tables.Get<CR8Gift>(pack).Price;

    /// <summary>
    /// The receipt's data is escaped because it travels as a form value, where characters such as
    /// &amp; or + would change its meaning.
    /// </summary>
    static bool Confirm(TestPlayer player, JsonNode receipt) => (bool)player.Web(
        "POST", $"{Pay}/order/confirm",
        $"iap_data={Uri.EscapeDataString($"{receipt["iap_data"]}")}&signature={receipt["signature"]}")["confirmed"]!;
}
