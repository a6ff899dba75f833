/*
 * Prepares a feed of 500 picture posts for the scrolling measurements of the base class. Prepare
 * first caches the pictures under the names that the posts use, then opens the window and, once it
 * has loaded, delivers the posts as a server's answer would arrive. After thirty more frames it
 * stores the list view in the inherited list.
 */
using Common;
using cspb;
using Logic;
using Skeln.Social;
using Skeln.UI;
using Testing;
using UI;

namespace Benchmarks;

/// <summary>The feed with hundreds of posts with pictures.</summary>
public class FeedScrollBenchmarks : ScrollBenchmarks
{
    const int Posts = 500, Pictures = 25;

    protected override void Prepare()
    {
        LPlayer.I.PlayerID = 1;
        LFeed.I.Init();
        byte[] picture = new Texture(800, 450).Encode();
        // Names run from 0 to 24, matching the remainder by which posts choose theirs: post 26
        // shows "picture 1".
        for (int i = 0; i < Pictures; i++) LFeed.I.CacheCDNData($"picture {i}", picture);

        var window = WndMgr.Show<UIChat>(new UIChatData { CurrChatTab = ChatTabs.Hot });
        while (window.IsLoading) Stage.Step();
        Stage.Step();
        MessageMgr.Notify(typeof(PullPostListAck), new PullPostListAck
        {
            type = PostListTypeHot,
            postList = [.. Enumerable.Range(1, Posts).Reverse().Select(number => new Post
            {
                postID = number,
                createTime = number,
                creatorID = 2,
                likeCount = number % 9,
                content = PostContentHelper.CreatePostContent(
                    PostContentHelper.CreateImageContent($"picture {number % Pictures}", $"Post {number}"), null),
            })],
        });
        for (int i = 0; i < 30; i++) Stage.Step();
        list = window.sceneObject.Get<SkelnLoopListView>("animation/middle/FeedCanvas/scroll_rect");
        // Stops the run if rows are missing, since scrolling a short or empty list would give
        // meaningless times.
        if (list.ItemTotalCount < Posts || list.ShownItemCount < 2)
            throw new InvalidOperationException($"The list shows {list.ShownItemCount} of {list.ItemTotalCount} rows.");
    }
}
