using System.Text.Json;

namespace LocalServer.Tests;

public sealed class FeedTests
{
    const int FeedStage = 16;

    const string Words = """{"contentTypeInString":"text","textContent":{"content":"Good morning"}}""";

    readonly TestPlayer player = TestPlayer.New();
    long lastRequest;

    public FeedTests()
    {
        player.Player.Progress.Stage = FeedStage;
        player.Restart();
    }

    Post Write(TestPlayer? author = null) => (author ?? player).Ask(new CreatePostReq { content = Words, clientID = ++lastRequest }).post;

    PullPostListAck Page(PostListType list = PostListTypeHot, long point = long.MaxValue, TestPlayer? reader = null) =>
        (reader ?? player).Ask(new PullPostListReq { type = list, timestamp = point, numOfPosts = 8 });

    List<NtfUnion> Notices() => player.Ask(new PullNtfListReq { timestamp = long.MaxValue, numOfNtf = 20 }).ntfs;

    [Fact]
    public void Pages_of_posts_follow_each_other_without_gaps_or_duplicates()
    {
        var own = Write();

        List<Post> all = [];
        for (long point = long.MaxValue; Page(point: point) is { postList: [_, ..] page } answer; point = answer.nextPullPoint)
            all.AddRange(page);

        Assert.Equal(own.postID, all[0].postID);

        // Six to ten posts a day for two weeks, today's still incomplete, plus the player's own.
        Assert.InRange(all.Count, 13 * 6, 14 * 10 + 1);
        Assert.Equal(
            all.OrderByDescending(post => post.createTime).Select(post => post.postID).Distinct(), all.Select(post => post.postID));
        Assert.True(all.Select(post => post.likeCount).Distinct().Count() > 3);
    }

    [Fact]
    public void A_post_or_comment_sent_twice_is_stored_once()
    {
        var post = new CreatePostReq { content = Words, clientID = 1 };
        long id = player.Ask(post).post.postID;
        Assert.Equal(id, player.Ask(post).post.postID);

        var answer = new CreateCommentReq { mainPostID = id, commentPostID = id, content = Words, clientID = 2 };
        player.Send(answer);
        player.Send(answer);

        Assert.Equal((1, 1), (Page().postList.Count(each => each.creatorID == player.Id), Page().postList[0].commentCount));
    }

    [Fact]
    public void A_players_post_gradually_gets_likes_a_reply_and_a_follower()
    {
        long id = Write().postID;
        Assert.Equal(0, Page().postList[0].likeCount);

        player.Pass(5 * 60);
        int soon = Page().postList[0].likeCount;
        player.Pass(60 * 60);
        Assert.Contains(player.Received, message => message is LiveFeedDingDongNtf);
        var post = Page().postList.Find(post => post.postID == id)!;

        Assert.InRange(soon, 1, post.likeCount - 1);
        Assert.InRange(post.likeCount, 3, 12);
        Assert.InRange(post.commentCount, 1, 2);
        Assert.Contains(Notices(), notice => notice.ntfLike?.likeCount == post.likeCount);
        Assert.Contains(Notices(), notice => notice.ntfComment?.postID == id);
        Assert.Single(Notices(), notice => notice.ntfFollow != null);
        Assert.Equal((post.likeCount, 1), (ProfileOf(player.Id).likeCount, ProfileOf(player.Id).followerCount));
    }

    [Fact]
    public void A_like_is_kept_and_counts_once()
    {
        var other = player.Another().LogIn();
        long id = Write(other).postID;

        player.Send(new LikeReq { postID = id, mainPostID = id });
        player.Send(new LikeReq { postID = id, mainPostID = id });
        player.Restart();
        Assert.Equal(1, Page().postList[0].likeCount);
        Assert.True(Page().postList[0].isLiked);

        player.Send(new LikeCancelReq { postID = id, mainPostID = id });
        Assert.Equal(0, Page().postList[0].likeCount);
        Assert.False(Page().postList[0].isLiked);
    }

    [Fact]
    public void Comments_appear_below_their_post_and_notify_the_player_they_reply_to()
    {
        var post = Page().postList.First(post => post.commentCount > 0);
        var other = player.Another().LogIn();
        var first = player.Ask(new CreateCommentReq { mainPostID = post.postID, commentPostID = post.postID, content = Words }).comment;
        other.Send(new CreateCommentReq { mainPostID = post.postID, commentPostID = first.commentID, content = Words });

        var answers = player.Ask(new PullCommentsReq { mainPostID = post.postID, timestamp = long.MaxValue, numOfComments = 2 });
        var older = player.Ask(new PullCommentsReq { mainPostID = post.postID, timestamp = answers.nextPullTimeStamp, numOfComments = 5 });

        Assert.Equal([other.Id, player.Id], answers.comments.Select(comment => comment.creatorID));
        Assert.Equal(post.commentCount, older.comments.Count);
        Assert.Equal(other.Id, Assert.Single(Notices(), notice => notice.ntfComment != null).ntfComment.playerID);
    }

    [Fact]
    public void The_author_of_a_post_is_notified_of_replies_to_other_comments()
    {
        var (other, third) = (player.Another().LogIn(), player.Another("third device").LogIn());
        long id = Write().postID;
        var answer = other.Ask(new CreateCommentReq { mainPostID = id, commentPostID = id, content = Words }).comment;
        player.Received.Clear();

        third.Send(new CreateCommentReq { mainPostID = id, commentPostID = answer.commentID, content = Words });

        Assert.All([player, other], concerned => Assert.Single(concerned.Received.OfType<LiveFeedDingDongNtf>()));
    }

    [Fact]
    public void Followers_are_told_of_new_posts_and_posts_of_a_blocked_player_disappear()
    {
        var other = player.Another().LogIn();
        player.Send(new FollowReq { followPlayerID = other.Id });

        long id = Write(other).postID;
        Assert.Equal(id, player.Got<LiveFeedNewPostNtf>().post.postID);
        Assert.Equal([id], Page(PostListTypeFollow).postList.Select(post => post.postID));
        Assert.Single(Notices(), notice => notice.ntfNewPost?.postID == id);

        player.Send(new MutePlayerReq { mutePlayerID = other.Id });
        Assert.DoesNotContain(Page().postList, post => post.creatorID == other.Id);
        Assert.Empty(Notices());
    }

    [Fact]
    public void A_returning_player_is_told_once_of_what_others_did_meanwhile()
    {
        Write();
        player.Restart(secondsDown: 2 * 60 * 60);
        player.Pass(1);
        int told = player.Received.OfType<LiveFeedDingDongNtf>().Count();
        Assert.Equal(Notices().Count, told);

        var other = player.Another().LogIn();
        player.Pass(60);
        Write(other);
        player.Pass(60);
        player.Send(new FollowReq { followPlayerID = other.Id });
        player.Player.Session!.Close();
        player.Pass(60);
        long id = Write(other).postID;
        other.Send(new FollowReq { followPlayerID = player.Id });
        player.Reconnect(secondsAway: 1);
        player.Pass(1);
        Assert.Equal(id, player.Got<LiveFeedNewPostNtf>().post.postID);
        player.Got<LiveFeedDingDongNtf>();

        other.Send(new UnFollowReq { unFollowPlayerID = player.Id });
        player.Received.Clear();
        other.Send(new FollowReq { followPlayerID = player.Id });
        player.Got<LiveFeedDingDongNtf>();
        player.Reconnect(secondsAway: 1);
        player.Pass(1);
        Assert.DoesNotContain(player.Received, message => message is LiveFeedDingDongNtf or LiveFeedNewPostNtf);
    }

    [Fact]
    public void A_deeply_nested_post_is_refused_before_it_overflows_the_stack()
    {
        string content = "[]";
        for (int i = 0; i < 10; i++) content = JsonSerializer.Serialize(new[] { content });

        var answer = player.Ask(new CreatePostReq { content = $$"""{"contentTypeInString":"text","textContent":{{content}}}""" });

        Assert.Equal(ErrCodeFeedIllegalParams, answer.errCode);
    }

    [Fact]
    public void Pictures_and_portraits_are_still_found_after_the_server_address_changes()
    {
        const string door = "http://127.0.0.1:4000/access_key=1a2b", otherDoor = "http://127.0.0.1:5000/access_key=3c4d";
        player.World.Addresses = new(door, "", "");
        string address = player.Upload(new Texture(1, 1).Encode())!;
        player.Player.Head.customHead = address;
        player.Send(new CreatePostReq { content = $$$"""{"contentTypeInString":"image","imageContent":{"mediaUrl":"{{{address}}}"}}""" });

        player.Restart();
        player.World.Addresses = new(otherDoor, "", "");

        string moved = address.Replace(door, otherDoor);
        Assert.True(player.Feature<FileFeature>().IsStored(moved));
        Assert.Contains(moved, Page().postList[0].content);
        Assert.Equal(moved, player.Player.Describe().unifyInfo.head.customHead);
    }

    [Fact]
    public void A_post_keeps_its_latest_answers()
    {
        long id = Write().postID;
        for (int i = 0; i < 120; i++)
            player.Send(new CreateCommentReq { mainPostID = id, commentPostID = id, content = Words });

        var book = player.Feature<FeedFeature>().Book;
        Assert.Equal(100, book.Answers[id].Count);
        Assert.Equal(player.Got<CreateCommentAck>().comment.commentID, book.Answers[id][^1].Id);
    }

    [Theory]
    [InlineData("")]
    [InlineData("no JSON")]
    [InlineData("[1]")]
    [InlineData("""{"contentTypeInString":"program"}""")]
    // The host of the picture would learn who reads the post.
    [InlineData("""{"contentTypeInString":"image","imageContent":{"mediaUrl":"https://stranger/picture.png"}}""")]
    [InlineData(
        """{"contentTypeInString":"userdefined",""" +
        """ "userDefinedContent":{"data":"{\"head\":{\"customHead\":\"https://stranger/head.png\"}}"}}""")]
    public void Invalid_posts_and_comments_are_refused(string content)
    {
        Assert.Equal(ErrCodeFeedIllegalParams, player.Ask(new CreatePostReq { content = content }).errCode);
        Assert.Equal(ErrCodeFeedIllegalParams, player.Ask(new CreateCommentReq
        {
            mainPostID = Page().postList[0].postID, commentPostID = Page().postList[0].postID, content = content,
        }).errCode);
    }

    [Fact]
    public void A_picture_must_be_stored_on_this_server_to_be_shown()
    {
        string address = player.Upload(new Texture(1, 1).Encode())!;

        var answer = player.Ask(
            new CreatePostReq { content = $$$"""{"contentTypeInString":"image","imageContent":{"mediaUrl":"{{{address}}}"}}""" });

        Assert.Equal(ErrCodeSuccess, answer.errCode);
    }

    Profile ProfileOf(long id) => player.Ask(new GetProfileReq { getPlayer = id }).profile;
}
