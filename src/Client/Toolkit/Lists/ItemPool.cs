namespace Skeln.UI;

/// <summary>Pool of the rows of one kind. Removed rows stay active until <see cref="ClearTmpRecycledItem"/> is called.</summary>
sealed class ItemPool
{
    static int lastItemId;

    readonly SkelnLoopListView list;
    readonly Stack<SkelnLoopListViewItem> pooledItemList = [];

    /// <summary>Removed rows that are still active.</summary>
    readonly Stack<SkelnLoopListViewItem> tmpPooledItemList = [];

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
        item.ItemId = ++lastItemId;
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
