using Game.Config;

namespace LocalServer;

/// <summary>Friends and friend requests. Neighbours answer after a while, and one of them also sends the player a request.</summary>
sealed class FriendFeature(World world, PeopleFeature people, NeighbourFeature neighbours)
{
    /// <summary>In seconds: how long it takes a neighbour to answer.</summary>
    const double MinAnswerDelay = 10, MaxAnswerDelay = 50;

    /// <summary>In seconds: time from the player's welcome in the chat until a neighbour's request.</summary>
    const double FirstRequestDelay = 120;

    /// <summary>Share of neighbours who accept.</summary>
    const double AcceptChance = 2 / 3.0;

    public FriendsListAck List(Player player, FriendsListReq request)
    {
        var ids = player.Friendships.Friends.Keys.Where(id => !player.HasBlocked(id));
        return new() { friendList = [.. ids.Select(id => ToFriend(player, id)).OfType<Friend>()] };
    }

    public FriendApplyListAck List(Player player, FriendApplyListReq request)
    {
        var requests = player.Friendships.Requests.Where(entry => !player.HasBlocked(entry.Key));
        return new() { apply = [.. requests.Select(entry => ToApply(entry.Key, entry.Value)).OfType<FriendApply>()] };
    }

    [OpensWith("OpenConnects")]
    public FriendApplyAck Apply(Player player, FriendApplyReq request)
    {
        long id = request.targetId;
        if (CheckApply(player, id).Fails(out var err)) return err;

        player.Friendships.Asked.Add(id);
        if (player.Friendships.Requests.ContainsKey(id))
            Befriend(player, id);
        else if (neighbours.Has(id))
            player.Schedule(new NeighbourDecides(id), player.Now.AddSeconds(RandomAnswerDelay()));
        else
            Ask(world.FindPlayer(id)!, player.Id);
        return new();

        double RandomAnswerDelay() => MinAnswerDelay + world.Random.NextDouble() * (MaxAnswerDelay - MinAnswerDelay);
    }

    public FriendApplyOptAck Answer(Player player, FriendApplyOptReq request)
    {
        if (!player.Friendships.Requests.ContainsKey(request.targetId)) return ErrCodeFriendApplyNotFound;

        if (request.opt == RelationOpt.ApplyAccept)
        {
            if (IsFull(player)) return ErrCodeFriendMax;
            if (IsFull(world.TryFindPlayer(request.targetId))) return ErrCodeTargetFriendMax;

            Befriend(player, request.targetId);
        }
        else
        {
            player.Friendships.Requests.Remove(request.targetId);
            if (world.TryFindPlayer(request.targetId) is { } other && other.Friendships.Asked.Remove(player.Id))
                SendRefusal(other, player.Id);
        }

        return new();
    }

    public FriendRemoveAck Remove(Player player, FriendRemoveReq request)
    {
        if (!player.Friendships.Friends.ContainsKey(request.targetId))
            return new() { err = ErrCodeNotFriend, targetId = request.targetId };

        Unfriend(player, request.targetId);
        if (world.TryFindPlayer(request.targetId) is { } other) Unfriend(other, player.Id);
        return new() { targetId = request.targetId };
    }

    public FriendUpdateContactAck Contact(Player player, FriendUpdateContactReq request)
    {
        if (!player.Friendships.Friends.TryGetValue(request.targetId, out var friendship))
            return new() { err = ErrCodeNotFriend, targetId = request.targetId };

        friendship.Contact = player.NowMilliseconds;
        return new() { targetId = request.targetId, timestamp = friendship.Contact };
    }

    public void Visit(Player player, FriendVisitReq request)
    {
        bool isFriend = player.Friendships.Friends.ContainsKey(request.targetId);
        if (isFriend) player.Send(new FriendVisitNtf { targetId = request.targetId });
        player.Send(new FriendVisitAck { err = isFriend ? ErrCodeSuccess : ErrCodeNotFriend });
    }

    /// <summary>Shows friends the player's new name and pictures in their lists.</summary>
    public void OnLooksChanged(Player player, LooksChanged _)
    {
        foreach (long id in player.Friendships.Friends.Keys)
        {
            if (world.TryFindPlayer(id) is { Session: not null } friend)
                friend.Send(List(friend, new FriendsListReq()));
        }
    }

    public void OnNeighbourDecides(Player player, NeighbourDecides decision)
    {
        long id = decision.NeighbourId;
        if (!player.Friendships.Asked.Remove(id)) return;

        bool canAccept = !player.HasBlocked(id) && !IsFull(player) && !HasGrudge(id, player);
        if (canAccept && neighbours.Find(id)!.Dice("friendship", player.Id) < AcceptChance)
            Befriend(player, id);
        else
            SendRefusal(player, id);
    }

    /// <summary>Makes a neighbour at a similar stage send the player a friend request after a while.</summary>
    public void OnEnteredChat(Player player, EnteredChat _) =>
        player.Schedule(new NeighbourAsks(), player.Now.AddSeconds(FirstRequestDelay));

    public void OnNeighbourAsks(Player player, NeighbourAsks _)
    {
        var own = player.Friendships;
        var now = player.Time;
        var equal = neighbours.All
            .Where(neighbour => !own.Friends.ContainsKey(neighbour.Id) && !own.Asked.Contains(neighbour.Id))
            .Where(neighbour => !player.HasBlocked(neighbour.Id) && !HasGrudge(neighbour.Id, player))
            .MinBy(neighbour => Math.Abs(neighbour.StageAt(now) - player.Progress.Stage));
        if (equal != null) Ask(player, equal.Id);
    }

    ErrCode CheckApply(Player player, long id)
    {
        var own = player.Friendships;
        if (id == player.Id) return ErrCodeFriendSelfLimit;
        if (people.FindPerson(id) is not { } other) return ErrCodePlayerNotFound;
        if (own.Friends.ContainsKey(id)) return ErrCodeFriendAlready;
        if (IsFull(player)) return ErrCodeFriendMax;
        if (own.Asked.Contains(id)) return ErrCodeFriendApplyDuplicate;
        if (player.HasBlocked(id) || other.Player?.HasBlocked(player.Id) == true) return ErrCodeFriendInBlackList;
        if (IsFull(other.Player)) return ErrCodeTargetFriendMax;
        return ErrCodeSuccess;
    }

    /// <summary>Whether the player has recently attacked this neighbour.</summary>
    bool HasGrudge(long neighbourId, Player player) =>
        world.Alliances.Peek<WarRecords>().HasGrudge(neighbourId, player.Id, player.NowMilliseconds);

    /// <summary>Whether a person can't have any more friends. Null stands for a neighbour, whose list is never full.</summary>
    static bool IsFull(Player? player) => player?.Friendships.Friends.Count >= MetaConfig.FriendMaxNum;

    void Ask(Player target, long asking)
    {
        target.Friendships.Requests[asking] = world.Moment;
        target.Send(new FriendNewApplyNtf { apply = ToApply(asking, world.Moment) });
    }

    static void SendRefusal(Player asking, long id) => asking.Send(new FriendApplyOptNtf { targetId = id });

    void Befriend(Player player, long id)
    {
        Join(player, id);
        if (world.TryFindPlayer(id) is { } other) Join(other, player.Id);
    }

    void Join(Player player, long id)
    {
        var own = player.Friendships;
        own.Requests.Remove(id);
        own.Asked.Remove(id);
        own.Friends[id] = new Friendship { Since = world.Moment };
        player.Send(new FriendNewAddNtf { friend = ToFriend(player, id) });
    }

    static void Unfriend(Player player, long id)
    {
        player.Friendships.Friends.Remove(id);
        player.Send(new FriendRemoveNtf { targetId = id });
    }

    Friend? ToFriend(Player player, long id)
    {
        var friendship = player.Friendships.Friends[id];
        return people.FindPerson(id) is { } person
            ? new() { summary = person.Summary, timestamp = friendship.Since, contactTime = friendship.Contact }
            : null;
    }

    FriendApply? ToApply(long asking, long time) =>
        people.FindPerson(asking) is { } person ? new() { summary = person.Summary, timestamp = time } : null;
}

/// <summary>A neighbour has decided on the player's friend request.</summary>
sealed record NeighbourDecides(long NeighbourId) : PlayerEvent;

/// <summary>A neighbour sends the player a friend request.</summary>
sealed record NeighbourAsks : PlayerEvent;

/// <summary>Times are in milliseconds.</summary>
sealed class Friendship
{
    public long Since { get; set; }

    /// <summary>When the player last wrote to this friend; 0 for never.</summary>
    public long Contact { get; set; }
}

sealed class Friendships
{
    public Dictionary<long, Friendship> Friends { get; } = [];

    /// <summary>People who have sent the player a friend request, and when.</summary>
    public Dictionary<long, long> Requests { get; } = [];

    /// <summary>People who haven't answered the player's friend request yet.</summary>
    public HashSet<long> Asked { get; } = [];
}

static class FriendSection
{
    extension(Player player)
    {
        public Friendships Friendships => player.Section<Friendships>();
    }
}
