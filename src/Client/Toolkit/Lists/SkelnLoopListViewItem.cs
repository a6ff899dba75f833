namespace Skeln.UI;

/// <summary>The root of one row of a <see cref="SkelnLoopListView"/>. It shows other indexes as the list scrolls.</summary>
public class SkelnLoopListViewItem : Component
{
    public int ItemIndex { get; internal set; } = -1;

    /// <summary>Changes each time the row is handed out.</summary>
    public int ItemId { get; internal set; } = -1;

    public SkelnLoopListView ParentListView { get; internal set; } = null!;

    public string ItemTemplateName { get; internal set; } = "";

    /// <summary>The gap after the row.</summary>
    public float Padding { get; set; }

    /// <summary>Its place across the list.</summary>
    public float StartPosOffset { get; set; }

    /// <summary>How far the content must move to put the row on the snap point.</summary>
    public float DistanceWithViewPortSnapCenter { get; internal set; }

    /// <summary>For the window, like the user data below: its one-time set-up of this row has run.</summary>
    public bool IsInitHandlerCalled { get; set; }

    public object? UserObjectData { get; set; }

    public int UserIntData1 { get; set; }

    public int UserIntData2 { get; set; }

    public string? UserStringData1 { get; set; }

    public string? UserStringData2 { get; set; }

    public RectTransform CachedRectTransform => RectTransform;

    public float ItemSize => ParentListView.IsVertList ? RectTransform.Size.Y : RectTransform.Size.X;

    public float ItemSizeWithPadding => ItemSize + Padding;

    /// <summary>The edges in the content's space.</summary>
    public float TopY => Edges.Max.Y;

    public float BottomY => Edges.Min.Y;

    public float LeftX => Edges.Min.X;

    public float RightX => Edges.Max.X;

    internal int ItemCreatedCheckFrameCount { get; set; }

    /// <summary>The distance from the start of the content, whichever way the list runs.</summary>
    internal float Start
    {
        get => Vector2.Dot(RectTransform.AnchoredPosition, ParentListView.Forward);
        set => RectTransform.AnchoredPosition = ParentListView.Forward * value + ParentListView.Across * StartPosOffset;
    }

    internal float End => Start + ItemSize;

    Rect Edges => RectTransform.Rect with
    {
        X = RectTransform.Rect.X + RectTransform.AnchoredPosition.X,
        Y = RectTransform.Rect.Y + RectTransform.AnchoredPosition.Y,
    };

    public void forceRefeshSize() => RectTransform.LayoutNow();
}

/// <summary>One kind of row. Code asks for it by the name of its prototype.</summary>
public sealed class ItemTemplateConfData
{
    public SceneObject? mItemTemplate;

    /// <summary>The gap after each row.</summary>
    public float mPadding;

    public int mInitCreateCount;

    /// <summary>The place of the rows across the list.</summary>
    public float mStartPosOffset;
}

/// <summary>The rows of one kind. One that leaves and one that comes in the same frame share an object that stays active.</summary>
sealed class ItemPool
{
    static int curItemIdCount;

    readonly SkelnLoopListView list;
    readonly Stack<SkelnLoopListViewItem> tmpPooledItemList = [], pooledItemList = [];

    public ItemPool(ItemTemplateConfData kind, SkelnLoopListView list)
    {
        Kind = kind;
        this.list = list;
        kind.mItemTemplate!.Active = false;
        for (int i = 0; i < kind.mInitCreateCount; i++) pooledItemList.Push(CreateItem());
    }

    public ItemTemplateConfData Kind { get; }

    public SkelnLoopListViewItem GetItem()
    {
        if (!tmpPooledItemList.TryPop(out var item) && !pooledItemList.TryPop(out item)) item = CreateItem();

        item.SceneObject.Active = true;
        item.Padding = Kind.mPadding;
        item.ItemId = ++curItemIdCount;
        return item;
    }

    public void RecycleItem(SkelnLoopListViewItem item) => tmpPooledItemList.Push(item);

    public void ClearTmpRecycledItem()
    {
        while (tmpPooledItemList.TryPop(out var item))
        {
            item.SceneObject.Active = false;
            pooledItemList.Push(item);
        }
    }

    public void DestroyAllItem()
    {
        ClearTmpRecycledItem();
        while (pooledItemList.TryPop(out var item)) item.SceneObject.DestroyNow();
    }

    SkelnLoopListViewItem CreateItem()
    {
        var item = Kind.mItemTemplate!.Clone(list.ContainerTrans.SceneObject).GetOrAdd<SkelnLoopListViewItem>();
        item.ParentListView = list;
        item.ItemTemplateName = Kind.mItemTemplate.Name;
        item.StartPosOffset = Kind.mStartPosOffset;
        return item;
    }
}
