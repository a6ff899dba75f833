namespace Logic;

/// <summary>The properties of a post or comment that lists need.</summary>
public interface IPullableItem
{
    long TimeStamp { get; }
    long ItemID { get; }

    /// <summary>Whether there may be missing items after this one.</summary>
    bool IsPullPoint { get; set; }

    long OwnerID { get; }
}

public sealed class PullablePost(Post post) : IPullableItem
{
    public Post Post => post;
    public long TimeStamp => post.createTime;
    public long ItemID => post.postID;
    public bool IsPullPoint { get; set; }
    public long OwnerID => post.creatorID;
}

public sealed class PullableComment(Comment comment) : IPullableItem
{
    public Comment Comment => comment;
    public long TimeStamp => comment.createTime;
    public long ItemID => comment.commentID;
    public bool IsPullPoint { get; set; }
    public long OwnerID => comment.creatorID;
}

/// <summary>
/// A list of items, newest first, that keeps track of its gaps. New pages are added at the start, and older pages fill the newest gap.
/// </summary>
public sealed class LFeedPullItemList
{
    readonly List<IPullableItem> items = [];

    /// <summary>The newest gap is on top.</summary>
    readonly Stack<PullPoint> gaps = [];

    public IReadOnlyList<IPullableItem> ItemList => items;

    /// <summary>Returns the time for requesting the next older page.</summary>
    public long GetPullBackTimeStamp() => gaps.TryPeek(out var gap) ? gap.TimeStamp : GameTime.UtcTicks;

    /// <summary>Adds a page of the newest items. Returns the number of new ones.</summary>
    public int OnPullLatestItems(IReadOnlyList<IPullableItem>? page, long nextPullTimeStamp) => Insert(page, 0, nextPullTimeStamp);

    /// <summary>Adds an older page to the newest gap. Returns the number of new items.</summary>
    public int OnPullHistoryItems(IReadOnlyList<IPullableItem>? page, long nextPullTimeStamp)
    {
        if (page is null or []) return 0;
        if (!gaps.TryPop(out var gap)) return Insert(page, items.Count, nextPullTimeStamp);

        gap.Item.IsPullPoint = false;
        return Insert(page, items.IndexOf(gap.Item) + 1, nextPullTimeStamp);
    }

    /// <summary>Removes all items of a player. A gap after such an item moves to the next newer one.</summary>
    public void RemoveItemsBelongsToOwner(long ownerID)
    {
        for (int i = 0; i < items.Count; i++)
        {
            if (items[i].OwnerID != ownerID || !items[i].IsPullPoint) continue;

            int newer = items.FindLastIndex(i, i + 1, item => item.OwnerID != ownerID);
            if (newer >= 0) items[newer].IsPullPoint = true;
        }

        items.RemoveAll(item => item.OwnerID == ownerID);

        gaps.Clear();
        foreach (var item in items.AsEnumerable().Reverse().Where(item => item.IsPullPoint))
            gaps.Push(new(item.TimeStamp, item));
    }

    /// <summary>Inserts a page. If it doesn't reach the next existing item, there is a gap after it.</summary>
    int Insert(IReadOnlyList<IPullableItem>? page, int place, long nextPullTimeStamp)
    {
        if (page is null or []) return 0;

        var next = items.ElementAtOrDefault(place);
        var inserted = page.TakeWhile(IsBeforeNext).ToArray();
        items.InsertRange(place, inserted);
        if (inserted.Length < page.Count) return inserted.Length;

        inserted[^1].IsPullPoint = true;
        gaps.Push(new(nextPullTimeStamp, inserted[^1]));
        return inserted.Length;

        bool IsBeforeNext(IPullableItem item) =>
            next == null || (item.ItemID != next.ItemID && item.TimeStamp >= next.TimeStamp);
    }

    sealed record PullPoint(long TimeStamp, IPullableItem Item);
}
