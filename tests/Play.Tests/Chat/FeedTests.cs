using LocalServer;
using Logic;
using UI;

namespace Testing.Chat;

/// <summary>The feed, as a player meets it in the chat window.</summary>
public sealed class FeedTests
{
    const string Tabs = "animation/left/skeln_tab_group/tabs/", Middle = "animation/middle/", Feed = Middle + "FeedCanvas/scroll_rect/content/";
    const string Input = Middle + "cont_input/inputRoot/row/lab_describe", Send = Middle + "cont_input/btn_send";

    static IReadOnlyList<cspb.Post> Hot => LFeedPostMgr.I.GetAllPostsSendByGS(cspb.PostListType.PostListTypeHot);

    [Fact]
    public void Neighbours_like_and_answer_a_post_and_the_notices_say_so() => Play.AtStage(16, game =>
    {
        OpenFeed(game);
        Tour.Add("feed-hot");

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
    }, window: true);

    [Fact]
    public void A_like_is_still_there_when_the_window_opens_again_and_who_is_followed_has_a_page() => Play.AtStage(16, game =>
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
        Assert.Equal((post.postID, true), (Hot[^1].postID, Hot[^1].isLiked));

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
        game.Within(10, () => LFeedPostMgr.I.GetAllPostsSendByGS(cspb.PostListType.PostListTypeFollow) is [_, ..]);
    }, window: true);

    static void OpenFeed(PlayDriver game)
    {
        game.UntilHud();
        game.Within(10, () => game.IsShown("Root/ChatButton/Button") && LChatRoomMgr.I.SelfWorldChatRoomID != null);
        game.Click("Root/ChatButton/Button");
        game.Within(10, () => game.IsShown("Root/Content/FreeBtn"));
        game.Type("Root/Content/Input", "Marigold");
        game.Click("Root/Content/FreeBtn");
        game.Within(10, () => LPlayer.I.PlayerName == "Marigold");
        game.Seconds(1);
        game.Click(Tabs + "tab5");
        game.Within(10, () => Hot is [_, ..]);
        game.Seconds(1.5f);
    }
}
