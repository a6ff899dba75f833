using Game.Config;

namespace LocalServer.Tests;

public sealed class FriendTests
{
    readonly TestPlayer player = TestPlayer.AtAllianceStage();

    static List<long> FriendsOf(TestPlayer someone) =>
        [.. someone.Ask(new FriendsListReq()).friendList.Select(friend => friend.summary.playerId)];

    [Fact]
    public void Two_players_become_friends_when_one_asks_and_the_other_agrees()
    {
        var other = player.Another().LogIn().ReachAllianceStage();
        Assert.Equal(ErrCodeSuccess, player.Ask(new FriendApplyReq { targetId = other.Id }).err);
        Assert.Equal(ErrCodeFriendApplyDuplicate, player.Ask(new FriendApplyReq { targetId = other.Id }).err);
        Assert.Equal(player.Id, other.Got<FriendNewApplyNtf>().apply.summary.playerId);
        Assert.Empty(FriendsOf(player));

        other.Send(new FriendApplyOptReq { targetId = player.Id, opt = RelationOpt.ApplyAccept });

        Assert.Equal(other.Id, player.Got<FriendNewAddNtf>().friend.summary.playerId);
        Assert.Equal([other.Id], FriendsOf(player));
        Assert.Equal([player.Id], FriendsOf(other));

        player.Send(new FriendRemoveReq { targetId = other.Id });
        Assert.Empty(FriendsOf(player));
        Assert.Empty(FriendsOf(other));
    }

    [Fact]
    public void A_refused_player_is_told_and_may_ask_again()
    {
        var other = player.Another().LogIn().ReachAllianceStage();
        player.Send(new FriendApplyReq { targetId = other.Id });

        other.Send(new FriendApplyOptReq { targetId = player.Id, opt = RelationOpt.ApplyRefuse });

        Assert.Equal(other.Id, player.Got<FriendApplyOptNtf>().targetId);
        Assert.Equal(ErrCodeSuccess, player.Ask(new FriendApplyReq { targetId = other.Id }).err);
    }

    [Fact]
    public void Nobody_becomes_a_friend_without_a_request()
    {
        var other = player.Another().LogIn().ReachAllianceStage();

        Assert.Equal(ErrCodeFriendApplyNotFound, player.Ask(new FriendApplyOptReq { targetId = other.Id }).err);
        Assert.Empty(FriendsOf(player));
    }

    [Fact]
    public void A_blocked_friend_is_hidden_cannot_send_requests_and_returns_after_unblocking()
    {
        var other = player.Another().LogIn().ReachAllianceStage();
        player.Send(new FriendApplyReq { targetId = other.Id });
        other.Send(new FriendApplyReq { targetId = player.Id });
        Assert.Equal([other.Id], FriendsOf(player));

        player.Send(new PlayerChatBlockReq { targetId = other.Id, action = ChatBlockAction.ChatBlockAdd });
        Assert.Empty(FriendsOf(player));
        Assert.Equal(other.Id, Assert.Single(player.Ask(new PlayerChatBlockInfoListReq()).players).summary.playerId);

        player.Send(new PlayerChatBlockReq { targetId = other.Id, action = ChatBlockAction.ChatBlockRm });
        Assert.Equal([other.Id], FriendsOf(player));
    }

    [Fact]
    public void Blocking_a_player_cancels_their_friend_request()
    {
        var other = player.Another().LogIn().ReachAllianceStage();
        other.Send(new FriendApplyReq { targetId = player.Id });
        Assert.Single(player.Ask(new FriendApplyListReq()).apply);

        player.Send(new PlayerChatBlockReq { targetId = other.Id, action = ChatBlockAction.ChatBlockAdd });

        Assert.Empty(player.Ask(new FriendApplyListReq()).apply);
    }

    [Fact]
    public void The_number_of_friends_is_limited_to_the_size_of_the_list()
    {
        var other = player.Another().LogIn().ReachAllianceStage();
        player.Send(new FriendApplyReq { targetId = other.Id });
        for (int i = 0; i < 30; i++)
            player.Send(new FriendApplyReq { targetId = NeighbourFeature.FirstId + i });

        var friends = player.Player.Friendships.Friends;
        for (int i = 0; i < MetaConfig.FriendMaxNum; i++) friends[NeighbourFeature.FirstId + 100 + i] = new();
        player.Pass(60);

        Assert.Equal(
            ErrCodeTargetFriendMax,
            other.Ask(new FriendApplyOptReq { targetId = player.Id, opt = RelationOpt.ApplyAccept }).err);
        Assert.Equal((int)MetaConfig.FriendMaxNum, friends.Count);
    }

    [Fact]
    public void Two_of_three_neighbours_accept_within_a_minute()
    {
        for (int i = 0; i < 30; i++)
            player.Send(new FriendApplyReq { targetId = NeighbourFeature.FirstId + i });

        player.Pass(5);
        Assert.Empty(FriendsOf(player));
        player.Pass(55);
        int refused = player.Names.Count(name => name == nameof(FriendApplyOptNtf));
        Assert.InRange(refused, 3, 18);
        Assert.Equal(30 - refused, FriendsOf(player).Count);
    }
}
