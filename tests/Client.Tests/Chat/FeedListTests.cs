namespace Client.Tests;

public sealed class FeedListTests
{
    readonly LFeedPullItemList list = new();

    static PullablePost[] Page(string names) =>
        [.. names.Select(name => new PullablePost(new Post { postID = name, createTime = 10 * (name - 'A' + 1), creatorID = name % 2 }))];

    string Held => string.Concat(list.ItemList.Select(item => $"{(char)item.ItemID}{(item.IsPullPoint ? "|" : "")}"));

    [Fact]
    public void New_pages_fill_the_gaps_between_loaded_posts()
    {
        Assert.Equal(3, list.OnPullLatestItems(Page("CBA"), 5));
        Assert.Equal(2, list.OnPullLatestItems(Page("EDC"), 25));
        Assert.Equal("EDCBA|", Held);

        Assert.Equal(2, list.OnPullLatestItems(Page("HG"), 65));
        Assert.Equal("HG|EDCBA|", Held);
        Assert.Equal(65, list.GetPullBackTimeStamp());

        Assert.Equal(1, list.OnPullHistoryItems(Page("FED"), 35));
        Assert.Equal("HGFEDCBA|", Held);
        Assert.Equal(5, list.GetPullBackTimeStamp());
    }

    [Fact]
    public void Removing_the_posts_of_one_owner_keeps_the_gap_below_them()
    {
        list.OnPullLatestItems(Page("DCBA"), 5);

        list.RemoveItemsBelongsToOwner('A' % 2);

        Assert.Equal("DB|", Held);
        Assert.Equal(20, list.GetPullBackTimeStamp());
    }
}
