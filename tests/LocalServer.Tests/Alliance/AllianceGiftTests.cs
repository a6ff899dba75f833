namespace LocalServer.Tests;

public sealed class AllianceGiftTests
{
    const int Hour = 3600;

    [Fact]
    public void Members_leave_gifts_and_claiming_all_collects_those_that_havent_expired()
    {
        var player = TestPlayer.InAlliance();
        for (int hour = 0; hour < 30; hour++) player.Pass(Hour);
        var gifts = List(player).unionGifts;
        Assert.Contains(gifts, gift => gift.invalidTime <= player.Player.NowMilliseconds);
        long[] claimable = [.. gifts.Where(gift => gift.invalidTime > player.Player.NowMilliseconds).Select(gift => gift.giftID)];
        Assert.InRange(claimable.Length, 3, 10);

        var answer = Claim(player, gifts);

        Assert.Equal(claimable.Order(), answer.giftIDs.Order());
        Assert.NotEmpty(answer.assets);
        Assert.All(List(player).unionGifts, gift => Assert.Equal(claimable.Contains(gift.giftID), gift.isRewarded));
        Assert.Equal(ErrCodeUnionGiftCantClaim, Claim(player, gifts).err);
    }

    [Fact]
    public void A_full_bar_of_keys_gives_a_big_chest_that_each_player_opens_once()
    {
        var player = TestPlayer.InAlliance();
        for (int hour = 0; hour < 60 && List(player).unionBigChests is []; hour++) player.Pass(Hour);
        long chest = List(player).unionBigChests[0].chestID;

        Assert.NotEmpty(Open().assets);
        Assert.Equal(ErrCodeUnionGiftNotExist, Open().err);
        Assert.DoesNotContain(List(player).unionBigChests, big => big.chestID == chest);

        ReceiveBigChestAck Open() => player.Ask(new ReceiveBigChestReq { chestID = chest });
    }

    [Fact]
    public void Unclaimed_gifts_and_chests_are_sent_to_a_player_who_leaves()
    {
        var player = TestPlayer.InAlliance();
        for (int hour = 0; hour < 60 && List(player).unionBigChests is []; hour++) player.Pass(Hour);
        var alliance = player.Alliance;
        long waiting = List(player).unionGifts.Count(gift => gift.invalidTime > player.Player.NowMilliseconds);
        alliance.Chest.Keys = player.Player.Tables.Get<CUnionChest>(alliance.Chest.Level).Needkey - 1;

        player.Ask(new QuitUnionReq());

        var letter = player.Player.Mailbox.Letters.Single(letter =>
            letter.title.headline.args.Exists(arg => arg.strv == "Alliance_Function_Btn_Gift"));
        Assert.True(letter.haveAttachment);
        Assert.DoesNotContain(alliance.Chest.Waiting, chest => chest.For.Contains(player.Id));
        Assert.Equal(waiting, player.Player.Section<GiftClaims>().Gifts.Count);

        // Gifts from the same period can't be claimed again, neither in that alliance nor in another.
        foreach (long id in new[] { alliance.Id, player.Feature<AllianceBookFeature>().AlliancesWithoutPlayers.First().Id })
        {
            player.Ask(new JoinUnionReq { unionID = id });
            Assert.NotEmpty(List(player).unionGifts);
            Assert.All(List(player).unionGifts, gift => Assert.True(gift.isRewarded));
            player.Ask(new QuitUnionReq());
        }
    }

    [Fact]
    public void A_player_returning_days_after_the_alliance_closed_can_claim_gifts_of_the_next_one()
    {
        var leader = TestPlayer.Founder();
        leader.Ally();
        leader.Ask(new DisbandUnionReq());
        leader.Restart(3 * 24 * Hour);

        leader.Ask(new JoinUnionReq { unionID = leader.Feature<AllianceBookFeature>().AlliancesWithoutPlayers.First().Id });

        Assert.Contains(List(leader).unionGifts, gift => !gift.isRewarded);
    }

    [Fact]
    public void Chests_that_were_full_before_a_player_joined_belong_to_others()
    {
        var player = TestPlayer.InAlliance();
        var alliance = player.Alliance;
        player.Send(new QuitUnionReq());
        player.Pass(7 * 24 * Hour);

        player.Ask(new JoinUnionReq { unionID = alliance.Id });

        Assert.NotEmpty(List(player).unionGifts);
        Assert.Empty(List(player).unionBigChests);
    }

    [Fact]
    public void Members_are_notified_of_a_new_gift_without_asking()
    {
        var player = TestPlayer.InAlliance();
        for (int hour = 0; hour < 12 && !player.Received.OfType<UnionGiftInfoAck>().Any(); hour++)
            player.Pass(Hour);

        var told = player.Got<UnionGiftInfoAck>();

        Assert.Equal(List(player).ToBytes(), told.ToBytes());
    }

    static UnionGiftInfoAck List(TestPlayer player) => player.Ask(new UnionGiftInfoReq());

    static ReceiveGiftAck Claim(TestPlayer player, List<R8UnionGift> gifts) =>
        player.Ask(new ReceiveGiftReq { giftIDs = [.. gifts.Select(gift => gift.giftID)] });
}
