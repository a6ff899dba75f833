namespace Testing;

/// <summary>The feed in the chat window, as a player uses it.</summary>
public sealed class FeedTests
{
    const string Tabs = "animation/left/skeln_tab_group/tabs/", Middle = "animation/middle/",
        Feed = Middle + "FeedCanvas/scroll_rect/content/";
    const string Input = Middle + "cont_input/inputRoot/row/lab_describe", Send = Middle + "cont_input/btn_send";

    static IReadOnlyList<cspb.Post> Hot => LFeedPostMgr.I.GetAllPostsSendByGS(PostListTypeHot);
    static IReadOnlyList<cspb.Post> Followed => LFeedPostMgr.I.GetAllPostsSendByGS(PostListTypeFollow);

    [Fact]
    public void Neighbours_like_and_answer_a_post_and_the_notices_say_so() => Play.AtStage(16, game =>
    {
        OpenFeed(game);
        Tour.Add("feed-hot");

        const string noNotice = Middle + "NoticeCanvas/layoutRoot/row3/canvas/NoMessage";
        game.Click(Tabs + "tab2");
        game.Within(3, () => game.IsShown(noNotice));
        Tour.Add("feed-no-notices");
        game.Click(Tabs + "tab5");

        game.Type(Input, "My first post");
        game.Click(Send);
        game.Within(10, () => Hot[^1].creatorID == LPlayer.I.PlayerID);
        game.Within(400, () => Hot[^1] is { likeCount: > 0, lastComment: not null });
        game.Seconds(1);
        Tour.Add("feed-liked");

        game.Click(Tabs + "tab2");
        game.Within(10, () => LFeedNoticeMgr.I.GetAllNotices() is [_, _, ..]);
        game.Seconds(1.5f);
        Tour.Add("feed-notices");
        Assert.False(game.IsShown(noNotice));
    }, window: true);

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_post_sent_as_the_connection_breaks_appears_once(bool arrives) => Play.AtStage(16, game =>
    {
        OpenFeed(game);
        game.Type(Input, "My first post");
        if (arrives)
            game.Script.CutBefore<cspb.CreatePostAck>();
        else
            game.Script.CutBefore<cspb.CreatePostReq>();
        game.Click(Send);
        game.Box(within: 10);

        game.Click("ButtonGroup/BtnBlueM1");
        game.Restart();
        OpenFeed(game);

        Assert.Single(Hot, post => post.creatorID == LPlayer.I.PlayerID);
    });

    [Fact]
    public void A_photo_and_a_voice_message_can_be_posted() => Play.AtStage(16, game =>
    {
        OpenFeed(game);
        using (new Photo(1600, 900)) game.Click(Middle + "cont_input/btn_capture");
        game.Within(10, () => game.IsShown(Middle + "cont_input/inputRoot/Share"));
        game.Click(Middle + "cont_input/btn_send");
        game.Within(20, () => Hot[^1].creatorID == LPlayer.I.PlayerID);
        long photo = Hot[^1].postID;

        Microphone.Stand = samples => samples.AsSpan().Fill(.01f);
        try
        {
            // A short click records nothing, so nothing is posted.
            game.Click(Middle + "cont_input/btn_voice");
            game.Seconds(2);
            Assert.Equal(photo, Hot[^1].postID);

            game.Press(Middle + "cont_input/btn_voice");
            game.Seconds(1);
            Tour.Add("feed-recording");
            game.Release();
        }
        finally
        {
            Microphone.Stand = null;
        }

        game.Within(20, () => Hot[^1].creatorID == LPlayer.I.PlayerID && Hot[^1].postID != photo);
        Assert.Contains("audio", Hot[^1].content);
        game.Seconds(1.5f);
        Tour.Add("feed-picture");
        game.Click(game.All("contentTypes/audioContent/btnMore")[^1]);
        game.Within(10, () => AudioRecorder.AudioSource.IsPlaying);
        game.Click(game.All("contentTypes/imageContent/image")[^1]);
        game.Seconds(1);
        Tour.Add("feed-picture-large");
    }, window: true);

    [Fact]
    public void Closing_the_chat_while_recording_closes_the_microphone() => Play.AtStage(16, game =>
    {
        OpenFeed(game);
        Microphone.Stand = samples => samples.AsSpan().Fill(.01f);
        try
        {
            game.Press(Middle + "cont_input/btn_voice");
            game.Seconds(1);
            Assert.True(AudioRecorder.IsRecording);
            Assert.True(game.IsShown("recordingTip"));

            // The recording has reached its maximum length, and the rest would be lost.
            game.Seconds(AudioRecorder.MaxRecordTime);
            Assert.False(game.IsShown("recordingTip"));

            game.Back();
            game.Within(3, () => !WndMgr.IsUIShow<UIChat>());
            game.Release();
        }
        finally
        {
            Microphone.Stand = null;
        }

        Assert.False(AudioRecorder.IsRecording);
        game.Click("Root/ChatButton/Button");
        game.Within(3, () => WndMgr.IsUIShow<UIChat>());
        Assert.False(game.IsShown("recordingTip"));
    });

    [Fact]
    public void Pictures_load_once_the_file_service_is_back() => Play.AtStage(16, game =>
    {
        var author = game.Feature<FeedFeature>();
        game.UntilHud();
        var upload = Plorn.SDKFileServer.UploadFile(new Texture(40, 20).Encode());
        game.Within(10, () => upload.IsCompleted);
        string address = upload.Result.Address!;
        string path = address[game.Server.Addresses.Web.Length..];
        game.Script.ReplaceWeb(path, new WebAnswer(503), times: 1000);
        var picture = Skeln.Social.PostContentHelper.CreateImageContent(address, null);
        author.Write(game.Player, new() { content = Skeln.Social.PostContentHelper.CreatePostContent(picture, null) });
        OpenFeed(game);
        game.Within(10, () => game.Toast == LocalizationMgr.Get("Chat_no_download"));
        Tour.Add("feed-no-service");
        var frame = game.All("contentTypes/imageContent/image")[^1].Get<RawImage>();
        Assert.True(frame.Texture == null);

        game.Script.Clear();
        game.Within(20, () => frame.Texture != null);
    }, window: true);

    [Fact]
    public void A_like_is_kept_when_the_window_reopens_and_a_followed_player_has_a_page() => Play.AtStage(16, game =>
    {
        OpenFeed(game);
        var post = Hot[^1];
        int likes = post.likeCount;

        game.Click(game.All("cont_post_left(Clone)/cont/cont_qipao/sp_qipao/bottomButtons/btnLike/touch")[^1]);
        game.Within(10, () => Hot[^1].isLiked);
        Assert.Equal(likes + 1, Hot[^1].likeCount);

        game.Click("animation/btn_close");
        game.Seconds(1);
        game.Click("Root/ChatButton/Button");
        game.Seconds(1);
        game.Click(Tabs + "tab5");
        game.Seconds(2);
        Assert.Equal(post.postID, Hot[^1].postID);
        Assert.True(Hot[^1].isLiked);

        game.Click(game.All("cont_post_left(Clone)/cont/cont_qipao/sp_qipao/bottomButtons/btnMore")[^1]);
        game.Seconds(.5f);
        Tour.Add("feed-menu");
        game.Click("ButtonSlot3/BtnGreenL1");
        game.Within(10, () => game.IsShown("btnFollow"));
        game.Seconds(1);
        game.Click("btnFollow");
        game.Within(10, () => game.IsShown("btnUnFollow"));
        game.Seconds(.5f);
        Tour.Add("feed-profile");
        game.Click("animation/BtnReturn");
        game.Seconds(.5f);
        game.Click(Tabs + "tab6");
        game.Within(10, () => Followed is [_, ..]);

        game.Seconds(1);
        game.Click(game.All("cont_post_left(Clone)/cont/cont_qipao/sp_qipao/bottomButtons/btnMore")[^1]);
        game.Seconds(.5f);
        game.Click("ButtonSlot3/BtnGreenL1");
        game.Within(10, () => game.IsShown("btnUnFollow"));
        game.Seconds(1);
        game.Click("btnUnFollow");
        game.Within(10, () => Followed is []);

        game.Click("btnFollow");
        game.Within(10, () => Followed is [_, ..]);
    }, window: true);

    [Fact]
    public void New_comments_are_added_to_those_already_loaded() => Play.AtStage(16, game =>
    {
        OpenFeed(game);
        var post = Hot[^1];
        LFeedCommentMgr.I.Comment(post.postID, post.postID, "Well said");
        game.Within(10, () => LFeedCommentMgr.I.GetAllComments(post.postID) is [_, ..]);

        var words = Skeln.Social.PostContentHelper.CreateTextContent("So it is");
        var later = game.Feature<FeedFeature>().Answer(game.Player, new()
        {
            mainPostID = post.postID,
            commentPostID = post.postID,
            content = Skeln.Social.PostContentHelper.CreatePostContent(words, null),
        });
        game.Click(Tabs + "tab2");
        game.Seconds(1);
        game.Click(Tabs + "tab5");

        game.Within(10, () => LFeedCommentMgr.I.GetAllComments(post.postID)[0].commentID == later.comment!.commentID);
    });

    [Fact]
    public void A_comment_being_written_survives_an_update_of_the_feed() => Play.AtStage(16, game =>
    {
        OpenFeed(game);
        var field = game.All("bottomButtons/btnComment")[^1];
        game.Type(field, "Well said");

        var words = Skeln.Social.PostContentHelper.CreateTextContent("Good morning");
        game.Feature<FeedFeature>()
            .Write(game.Player, new() { content = Skeln.Social.PostContentHelper.CreatePostContent(words, null) });
        game.Player.Send(new cspb.LiveFeedDingDongNtf());
        game.Seconds(2);
        Assert.Equal("Well said", field.Get<InputField>().Value);

        game.Type(" indeed\n");
        game.Within(10, () =>
            Hot.SelectMany(post => LFeedCommentMgr.I.GetAllComments(post.postID)).Any(answer => answer.content.Contains("indeed")));
        game.Player.Send(new cspb.LiveFeedDingDongNtf());
        game.Within(10, () => Hot[^1].content.Contains("Good morning"));
    });

    [Fact]
    public void An_unconfirmed_or_refused_biography_is_reset_to_the_saved_one() => Play.AtStage(16, game =>
    {
        OpenFeed(game);
        game.Click(Tabs + "tab2");
        game.Seconds(1);
        game.Script.Change<cspb.ChangeBiographyAck>(answer => answer.errCode = ErrCodeServerData);

        foreach (var answer in (Action[])[game.Back, () => game.Click("animation/btnYes")])
        {
            game.Type("row1/Biography", "I keep cattle.");
            game.Tap(new(Screen.Width / 2, Screen.Height / 2));
            game.Within(3, () => game.IsShown("animation/btnYes"));
            game.Seconds(1);
            answer();

            game.Within(5, () => game.Node("row1/Biography").Get<InputField>().Value == "");
        }
    });

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_comments_of_a_blocked_player_disappear_wherever_they_were_blocked(bool isBlockedHere) => Play.AtStage(16, game =>
    {
        OpenFeed(game);
        game.Type(Input, "My first post");
        game.Click(Send);
        game.Within(400, () => Hot[^1] is { commentCount: 1, lastComment: not null });
        long author = Hot[^1].lastComment.creatorID;
        LFeedNoticeMgr.I.PullLatestNotice();
        game.Within(10, () => HasNoticeOf(author));
        game.Seconds(1);

        if (isBlockedHere)
        {
            game.Click(game.All("cont_comment(Clone)/Head").Last(face => face.IsActiveInScene));
            game.Within(10, () => game.IsShown("btnBlock"));
            game.Seconds(1);
            game.Click("btnBlock");
        }
        else
        {
            LFriend.I.MutePlayerReq(author);
        }

        game.Within(10, () => Hot[^1].lastComment == null);
        game.Seconds(1);

        Assert.Equal(0, Hot[^1].commentCount);
        Assert.False(game.All("cont_post_left(Clone)")[^1].Child("cont_btn/btnMoreComment").Active);
        Assert.False(HasNoticeOf(author));

        static bool HasNoticeOf(long person) => LFeedNoticeMgr.I.GetAllNotices().Any(notice => notice.ntfComment?.playerID == person);
    });

    [Fact]
    public void Switching_away_while_older_posts_load_still_shows_the_newest_on_return() => Play.AtStage(16, game =>
    {
        OpenFeed(game);
        long newest = Hot[^1].postID;
        game.Script.Delay<cspb.PullPostListAck>(2, times: 3);
        for (int pulls = 0; pulls < 20 && !game.Script.HasDelayedMessages; pulls++)
            game.Drag(Middle + "FeedCanvas", by: new(0, -600));

        game.Click(Tabs + "tab6");
        game.Click(Tabs + "tab5");
        game.Seconds(1);
        game.Within(10, () => !game.Script.HasDelayedMessages);
        game.Seconds(1);

        Assert.Equal(newest, Hot[^1].postID);
        Assert.Equal(Hot.Count, Hot.DistinctBy(post => post.postID).Count());
    }, window: true);

    [Fact]
    public void A_page_that_never_arrives_isnt_requested_again_automatically() => Play.AtStage(16, game =>
    {
        OpenFeed(game);
        game.Script.Drop<cspb.PullPostListAck>(times: int.MaxValue);
        game.Recorder.Clear();
        for (int pulls = 0; pulls < 30 && game.Recorder.All<cspb.PullPostListReq>() is []; pulls++)
            game.Drag(Middle + "FeedCanvas", by: new(0, -600));

        game.Seconds(35);

        Assert.Single(game.Recorder.All<cspb.PullPostListReq>());
    }, window: true);

    [Fact]
    public void A_post_that_arrives_while_a_page_is_loading_is_shown_too() => Play.AtStage(16, game =>
    {
        OpenFeed(game);
        game.Script.Delay<cspb.PullPostListAck>(1);
        Write("First");
        game.Seconds(.3f);
        Write("Second");

        game.Within(5, () => Hot[^1].content.Contains("Second"));

        void Write(string text)
        {
            var words = Skeln.Social.PostContentHelper.CreateTextContent(text);
            game.Feature<FeedFeature>()
                .Write(game.Player, new() { content = Skeln.Social.PostContentHelper.CreatePostContent(words, null) });
            game.Player.Send(new cspb.LiveFeedDingDongNtf());
        }
    });

    static void OpenFeed(PlayDriver game)
    {
        game.UntilHud();
        game.Within(10, () => game.IsShown("Root/ChatButton/Button") && LChatRoomMgr.I.SelfWorldChatRoomID != null);
        game.ChooseName();
        game.Click("Root/ChatButton/Button");
        game.Seconds(1);
        game.Click(Tabs + "tab5");
        game.Within(10, () => Hot is [_, ..]);
        game.Seconds(1.5f);
    }
}
