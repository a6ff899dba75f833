/*
 * Checks items whose use has rules of its own: a castle skin on loan, bait that summons a monster,
 * and treasures with a daily limit. With creates a player who holds the item, Use applies it and
 * insists on success, and CreateUseRequest builds the bare request for cases that must be refused.
 * Effects are read from the messages the player receives after the clock has been moved.
 */
using Game.Config;

namespace LocalServer.Tests;

/// <summary>Items that do more than grant assets.</summary>
public class SpecialItemTests
{
    const int Bait = 5000003, LanternOnLoan = 5000011, Lantern = 1014, Treasure = 21113103;

    /// <summary>
    /// One use lends the skin for 3 days and a second use adds to the time left, so two uses give 6
    /// days. The skin is still worn after 5 days of downtime and is gone one day later.
    /// </summary>
    [Fact]
    public void A_borrowed_castle_skin_is_returned_when_its_days_are_over()
    {
        var player = With(LanternOnLoan, 3);
        int own = player.Ask(new GetAllSkinReq()).curOuterSkin;

        Use(player, LanternOnLoan);
        Use(player, LanternOnLoan);
        player.Send(new ChangeSkinReq { cfgID = Lantern });
        var worn = player.Ask(new GetAllSkinReq());
        Assert.Equal(Lantern, worn.curOuterSkin);
        // The exact comparison needs a game clock that stands still between the uses and this
        // line.
        Assert.Equal((player.Player.Now + TimeSpan.FromDays(6)).ToUnixTimeMilliseconds(),
            worn.skinInfo.Single(skin => skin.skinID == Lantern).invalidTime);

        player.Restart(5 * TimeSpan.SecondsPerDay);
        Assert.Equal(Lantern, player.Ask(new GetAllSkinReq()).curOuterSkin);

        player.Pass(TimeSpan.SecondsPerDay);
        Assert.Equal(own, player.Got<SkinNtf>().curOuterSkin);
        player.AssertRefused(new ChangeSkinReq { cfgID = Lantern }, ErrCodeConditionFailed);
    }

    [Fact]
    public void After_a_borrowed_castle_skin_the_bought_one_is_used_again()
    {
        const int frost = 1013;
        var player = With(LanternOnLoan, 1);
        // Puts the skin among the bought ones directly, without a purchase, so that it may be
        // chosen on the next line.
        player.Player.Skins.Bought.Add(frost);
        player.Send(new ChangeSkinReq { cfgID = frost });
        Use(player, LanternOnLoan);
        player.Send(new ChangeSkinReq { cfgID = Lantern });

        player.Pass(3 * TimeSpan.SecondsPerDay);

        Assert.Equal(frost, player.Got<SkinNtf>().curOuterSkin);
    }

    /// <summary>
    /// The era's skin is chosen by request here, just as a bought one would be, yet it must not be
    /// restored once a new era has begun. The player gets the skin of the new era instead.
    /// </summary>
    [Fact]
    public void After_a_borrowed_castle_skin_that_of_an_era_reached_meanwhile_is_used()
    {
        var player = With(LanternOnLoan, 1);
        int former = player.Ask(new GetAllSkinReq()).curOuterSkin;
        player.Send(new ChangeSkinReq { cfgID = former }); // as the client does at the start of each era
        Use(player, LanternOnLoan);
        player.Send(new ChangeSkinReq { cfgID = Lantern });

        // The era is raised before the event, which carries the new value. Setting the number
        // alone would not announce it.
        player.Player.Progress.Era++;
        player.Player.Raise(new EraReached(player.Player.Progress.Era));
        player.Pass(3 * TimeSpan.SecondsPerDay);

        int now = player.Got<SkinNtf>().curOuterSkin;
        // For an era's skin, GetParam in its table row holds the era it belongs to.
        Assert.Equal(player.Player.Progress.Era, TestTables.Shipped().Get<CR8Sence>(now).GetParam);
    }

    [Fact]
    public void A_skin_the_player_already_owns_cant_be_borrowed()
    {
        var player = With(LanternOnLoan, 1);
        player.Player.Skins.Bought.Add(Lantern);

        player.AssertRefused(CreateUseRequest(LanternOnLoan), ErrCodeForeverSkin);
    }

    [Fact]
    public void Bait_summons_one_monster_at_a_time_to_players_who_can_rally()
    {
        var player = With(Bait, 3);
        player.Reach(21).Send(new NewMapCityReq());
        // The player is in no union at either stage, so the two different errors show that
        // progress is checked before membership.
        player.AssertRefused(CreateUseRequest(Bait), ErrCodeConditionFailed);
        player.Reach(30).AssertRefused(CreateUseRequest(Bait), ErrCodePlayerNotInUnion);

        player.Send(new QuickJoinUnionReq());
        Use(player, Bait);
        var place = player.Got<NpcLocationNtf>().result;
        // Both bounds are allowed. The distance is measured from the player's city, which
        // therefore needs a place on the map.
        Assert.InRange(place.coord.DistanceTo(player.Player.City.Place!), 30, 50);

        Assert.Equal(ErrCodeNpcAlreadyExist, player.Ask<UseItemAck>(CreateUseRequest(Bait)).errCode);
        Assert.Equal(place.ID, player.Got<NpcLocationNtf>().result.ID);
        // Takes the monster off the map without a fight, which makes room for the next one.
        player.Feature<WildFeature>().Remove(player.Feature<WildFeature>().Find(place.ID)!);
        Use(player, Bait);
        // Of 3 baits, the two successful uses took one each. The refused ones cost nothing.
        Assert.Equal(1, player.Player.Assets["item", Bait]);
    }

    [Fact]
    public void Guard_treasures_can_only_be_opened_a_limited_number_of_times_a_day()
    {
        int most = (int)MetaConfig.Maximum_Use_Of_Guard_Treasure;
        // The test opens the daily maximum on two days, so 40 treasures are enough for a limit of
        // up to 20.
        var player = With(Treasure, 40);

        Use(player, Treasure, most - 1);
        Assert.Equal(most - 1, player.Got<NestGuardDailyTreauseTimesNtf>().times);
        // One opening is left, and a request for two is refused as a whole. The single one that
        // follows still succeeds, so the refusal used up nothing.
        player.AssertRefused(CreateUseRequest(Treasure, 2), ErrCodeUseItemDaily);
        Use(player, Treasure);

        player.Pass(TimeSpan.SecondsPerDay);
        Assert.Equal(0, player.Got<NestGuardDailyTreauseTimesNtf>().times);
        Use(player, Treasure, most);
    }

    static TestPlayer With(int item, int count)
    {
        var player = TestPlayer.New();
        player.Grant(Amount.Item(item, count));
        return player;
    }

    static UseItemReq CreateUseRequest(int item, int count = 1) => new() { items = [new() { CfgID = item, count = count }] };

    /// <summary>
    /// Fails the test on any error code but success, so a plain call is also a check.
    /// </summary>
    static void Use(TestPlayer player, int item, int count = 1) =>
        Assert.Equal(ErrCodeSuccess, player.Ask<UseItemAck>(CreateUseRequest(item, count)).errCode);
}
