namespace Logic;

/// <summary>A post or a comment, as far as lists need it.</summary>
public interface IPullableItem
{
    long TimeStamp { get; }
    long ItemID { get; }

    /// <summary>Whether it ends a run of held items, below which some may be missing.</summary>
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
/// Items with the newest first, which knows its gaps: pages of the newest go in front, and older pages into the gap for which they were
/// asked. No item stands there twice.
/// </summary>
public sealed class LFeedPullItemList
{
    readonly List<IPullableItem> items = [];

    /// <summary>The newest gap on top.</summary>
    readonly Stack<PullPoint> gaps = [];

    public IReadOnlyList<IPullableItem> ItemList => items;

    /// <summary>The time before which the next older page begins, in ticks.</summary>
    public long GetPullBackTimeStamp() => gaps.TryPeek(out var gap) ? gap.TimeStamp : GameTime.UtcTicks;

    /// <summary>Takes a page of the newest items, and says how many of them are new.</summary>
    public int OnPullLatestItems(IReadOnlyList<IPullableItem>? page, long nextPullTimeStamp) => Insert(page, 0, nextPullTimeStamp);

    /// <summary>Takes an older page for the newest gap, and says how many of its items are new.</summary>
    public int OnPullHistoryItems(IReadOnlyList<IPullableItem>? page, long nextPullTimeStamp)
    {
        if (page is null or []) return 0;
        if (!gaps.TryPop(out var gap)) return Insert(page, items.Count, nextPullTimeStamp);

        gap.Item.IsPullPoint = false;
        return Insert(page, items.IndexOf(gap.Item) + 1, nextPullTimeStamp);
    }

    /// <summary>Removes all that is from one player. A gap below one of his items moves up to the next one.</summary>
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

    /// <summary>A page that ends before it reaches the next held item leaves a gap.</summary>
    int Insert(IReadOnlyList<IPullableItem>? page, int place, long nextPullTimeStamp)
    {
        if (page is null or []) return 0;

        var next = items.ElementAtOrDefault(place);
        var taken = page.TakeWhile(StandsBeforeNext).ToArray();
        items.InsertRange(place, taken);
        if (taken.Length < page.Count) return taken.Length;

        taken[^1].IsPullPoint = true;
        gaps.Push(new(nextPullTimeStamp, taken[^1]));
        return taken.Length;

        bool StandsBeforeNext(IPullableItem item) =>
            next == null || (item.ItemID != next.ItemID && item.TimeStamp >= next.TimeStamp);
    }

    sealed record PullPoint(long TimeStamp, IPullableItem Item);
}
