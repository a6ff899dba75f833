namespace Skeln.UI;

public enum ListItemArrangeType { TopToBottom, BottomToTop, LeftToRight, RightToLeft }

public enum ItemCornerEnum { LeftBottom, LeftTop, RightTop, RightBottom }

/// <summary>Gets a row from <see cref="SkelnLoopListView.NewListViewItem"/> and fills it for an index. Null ends the list there.</summary>
public delegate SkelnLoopListViewItem? ItemFactory(SkelnLoopListView list, int index);

/// <summary>Distances at which rows are created and removed, and settings for snapping.</summary>
public sealed record LoopListViewInitParam
{
    /// <summary>Distances before the start and after the end of the viewport within which rows are created.</summary>
    public float mDistanceForNew0 = 200, mDistanceForNew1 = 200;

    /// <summary>Distances before the start and after the end of the viewport beyond which rows are removed.</summary>
    public float mDistanceForRecycle0 = 300, mDistanceForRecycle1 = 300;

    /// <summary>Higher values make a snapping movement end more gently.</summary>
    public float mSmoothDumpRate = .3f;

    /// <summary>In design units. A snapping movement ends when it is this close to its target.</summary>
    public float mSnapFinishThreshold = .01f;

    /// <summary>In design units per second. The list only snaps once it moves no faster than this.</summary>
    public float mSnapVecThreshold = 145;

    /// <summary>Assumed length of each row until it is measured, unless the first prototype is longer. Includes the gap.</summary>
    public float mItemDefaultWithPaddingSize = 20;

    public static LoopListViewInitParam CopyDefaultInitParam() => new();
}

/// <summary>A list of any length that only creates the rows near the viewport. Rows can differ in kind and size.</summary>
public sealed partial class SkelnLoopListView : Component, IDragHandler, ITemplateAware, IRowList
{
    public List<ItemTemplateConfData> mItemTemplateDataList = [];
    public ListItemArrangeType mArrangeType;

    /// <summary>Keeps the sizes of all rows, so that the content is as long as the whole list.</summary>
    public bool mSupportScrollBar = true;

    /// <summary>If false, rows that have left the view are kept.</summary>
    public bool IsRecycle = true;

    public Action? mOnBeginDragAction, mOnDragingAction, mOnEndDragAction;

    readonly Dictionary<string, ItemPool> itemPoolDict = [];
    readonly List<SkelnLoopListViewItem> itemList = [];
    LoopListViewInitParam settings = new() { mSnapFinishThreshold = .1f };
    ItemFactory onGetItemByIndex = null!;
    ItemPosMgr itemPosMgr = null!;

    public bool ResetsOnNextFill { private get; set; }

    public bool ListViewInited { get; private set; }

    /// <summary>If negative, the list ends, on either side, where the factory returns null.</summary>
    public int ItemTotalCount { get; private set; }

    /// <summary>The rows that exist now, with consecutive indexes.</summary>
    public IReadOnlyList<SkelnLoopListViewItem> ItemList => itemList;

    public int ShownItemCount => itemList.Count;

    public IReadOnlyList<ItemTemplateConfData> ItemTemplateDataList => mItemTemplateDataList;

    public ListItemArrangeType ArrangeType { get => mArrangeType; set => mArrangeType = value; }

    public bool SupportScrollBar { get => mSupportScrollBar; set => mSupportScrollBar = value; }

    public bool IsVertList => mArrangeType is ListItemArrangeType.TopToBottom or ListItemArrangeType.BottomToTop;

    public bool IsDraging { get; private set; }

    public ScrollArea ScrollRect => field = field.Alive ?? SceneObject.Get<ScrollArea>();

    public RectTransform ContainerTrans => ScrollRect.Content;

    public float ViewPortWidth => ViewPort.Size.X;

    public float ViewPortHeight => ViewPort.Size.Y;

    /// <summary>0 if the nodes around the list leave no room for it.</summary>
    public float ViewPortSize => Math.Max(0, IsVertList ? ViewPortHeight : ViewPortWidth);

    RectTransform ViewPort => ScrollRect.Viewport.Alive ?? RectTransform;

    /// <summary>Covers the needs of most windows: sets up the list if necessary, sets the count and refills the rows.</summary>
    public void SetItems(int count, ItemFactory factory, bool resetPos = true)
    {
        if (!ListViewInited) InitListView(0, factory);

        onGetItemByIndex = factory;
        resetPos |= ResetsOnNextFill;
        ResetsOnNextFill = false;
        bool jumps = resetPos || itemList.Count == 0 || itemList[^1].ItemIndex >= count;
        if (count != ItemTotalCount)
            SetListItemCount(count, resetPos);
        else if (jumps)
            MovePanelToItemIndex(0);
        if (!jumps) RefreshAllShownItem();
    }

    /// <summary>Sets up and fills a list with one kind of row.</summary>
    /// <inheritdoc/>
    public void SetRows(int count, Action<SceneObject, int> fill, bool resetPos = true) => SetItems(count, (_, index) =>
    {
        var item = NewListViewItem(mItemTemplateDataList[0].mItemTemplate!.Name)!;
        fill(item.SceneObject, index);
        return item;
    }, resetPos);

    /// <summary>Fills rows that have a widget, which is created once per row object and then refilled.</summary>
    public void SetRows<TRow>(int count, Func<SceneObject, TRow> create, Action<TRow, int> fill, bool resetPos = true) where TRow : class =>
        SetRows(count, (row, index) =>
        {
            var item = row.Get<SkelnLoopListViewItem>();
            item.UserObjectData ??= create(row);
            fill((TRow)item.UserObjectData, index);
        }, resetPos);

    /// <summary>Shows a row with a widget for each item.</summary>
    public void SetRows<T, TRow>(IReadOnlyList<T> items, Func<SceneObject, TRow> create, Action<TRow, T> fill, bool resetPos = true)
        where TRow : class => SetRows(items.Count, create, (row, index) => fill(row, items[index]), resetPos);

    /// <summary>Sets up the list. Logs an error if it is already set up. The rows appear with the next update.</summary>
    public void InitListView(int itemTotalCount, ItemFactory onGetItemByIndex, LoopListViewInitParam? initParam = null)
    {
        settings = initParam ?? settings;
        if (SceneObject.Find<ScrollArea>() == null)
        {
            Log.Error("ListView Init Failed! ScrollRect component not found!");
            return;
        }

        if (settings.mDistanceForRecycle0 <= settings.mDistanceForNew0)
            Log.Error("mDistanceForRecycle0 should be bigger than mDistanceForNew0");
        if (settings.mDistanceForRecycle1 <= settings.mDistanceForNew1)
            Log.Error("mDistanceForRecycle1 should be bigger than mDistanceForNew1");
        if (ListViewInited) Log.Error("SkelnLoopListView.InitListView method can be called only once.");
        ResetAllCache(itemTotalCount, onGetItemByIndex);
    }

    /// <summary>Sets up the list again from scratch, reusing the rows created so far.</summary>
    public void ResetAllCache(int itemTotalCount, ItemFactory onGetItemByIndex)
    {
        Clear();
        ScrollRect.Vertical = IsVertList;
        ScrollRect.Horizontal = !IsVertList;
        if (itemPoolDict.Count == 0)
        {
            HookScrollBar();
            AdjustAnchor(ContainerTrans);
            AdjustPivot(ContainerTrans);
        }

        InitItemPool();
        this.onGetItemByIndex = onGetItemByIndex;
        itemPosMgr = new(Math.Max(settings.mItemDefaultWithPaddingSize, GetPrototypeLength()));
        ListViewInited = true;
        ResetListView();
        SetCount(itemTotalCount);
        ResetEnds();
        UpdateContentSize();
    }

    /// <summary>Makes the next <see cref="SetItems"/> set up the list again.</summary>
    public void ResetViewInit() => ListViewInited = false;

    public void ResetListView(bool resetPos = true)
    {
        if (resetPos) Scroll = 0;
        ForceSnapUpdateCheck();
    }

    /// <summary>
    /// Does nothing if the count is the same. If the list keeps its position and no existing row has to go, the rows aren't refilled.
    /// </summary>
    public void SetListItemCount(int itemCount, bool resetPos = true)
    {
        if (itemCount == ItemTotalCount) return;

        SetCount(itemCount);
        if (itemCount == 0)
        {
            Clear();
            ResetEnds();
            UpdateContentSize();
        }
        else if (resetPos || itemList.Count == 0)
        {
            MovePanelToItemIndex(0);
        }
        else if (itemCount > 0 && itemList[^1].ItemIndex >= itemCount)
        {
            RebuildAtCurrentRow();
        }
        else
        {
            UpdateContentSize();
            UpdateAllShownItemsPos();
        }
    }

    /// <summary>
    /// Jumps to a position with the row at <paramref name="offset"/> in the viewport, or as near to it as the ends allow.
    /// </summary>
    public void MovePanelToItemIndex(int itemIndex, float offset = 0)
    {
        StopMovement();
        ClearSnapData();
        if (ItemTotalCount == 0 || (ItemTotalCount > 0 && itemIndex < 0)) return;

        // A window that has only just been activated has not been laid out yet.
        RectTransform.LayoutNow();
        float view = ViewPortSize;
        if (ItemTotalCount > 0) itemIndex = Math.Min(itemIndex, ItemTotalCount - 1);
        if (RestartAt(itemIndex, Math.Max(Scroll, 0) + Math.Clamp(offset, 0, view)))
        {
            UpdateListView(new(RecycleBefore: view + 100, RecycleAfter: view + 100, CreateBefore: view, CreateAfter: view));
            AdjustPanelPos();
        }

        ClearAllTmpRecycledItem();
        ForceSnapUpdateCheck();
        UpdateSnapMove(immediate: false, forceSendEvent: true);
    }

    /// <summary>Calls the factory again for every existing row. The list doesn't move.</summary>
    public void RefreshAllShownItem()
    {
        if (itemList.Count > 0) RefreshAllShownItemWithFirstIndex(itemList[0].ItemIndex);
    }

    public void RefreshAllShownItemWithFirstIndex(int firstItemIndex)
    {
        int count = itemList.Count;
        if (count == 0) return;

        if (RestartAt(firstItemIndex, itemList[0].Start))
        {
            while (itemList.Count < count && GetNewItemByIndex(firstItemIndex + itemList.Count).Alive is { } item)
                itemList.Add(item);
        }

        FinishLayout();
    }

    /// <summary>Recreates the rows, starting with one at <paramref name="pos"/> in the content.</summary>
    public void RefreshAllShownItemWithFirstIndexAndPos(int firstItemIndex, Vector2 pos)
    {
        if (RestartAt(firstItemIndex, Vector2.Dot(pos, Forward)))
        {
            UpdateAllShownItemsPos();
            UpdateListView();
        }

        ClearAllTmpRecycledItem();
    }

    public void RefreshItemByItemIndex(int itemIndex)
    {
        var old = GetShownItemByItemIndex(itemIndex);
        if (old == null) return;

        int place = itemList.IndexOf(old);
        float start = old.Start;
        RecycleItemTmp(old);
        var item = GetNewItemByIndex(itemIndex);
        if (item != null)
        {
            itemList[place] = item;
            item.Start = start;
        }
        else
        {
            // The list ends here now.
            while (itemList.Count > place + 1) RecycleAt(itemList.Count - 1);
            itemList.RemoveAt(place);
        }

        FinishLayout();
    }

    /// <summary>Measures a row that has grown or shrunk, and moves the others accordingly.</summary>
    public void OnItemSizeChanged(int itemIndex)
    {
        var item = GetShownItemByItemIndex(itemIndex);
        if (item == null) return;

        Measure(item);
        FinishLayout();
    }

    /// <summary>Recreates the rows of one kind after code has changed their prototype.</summary>
    public void OnItemTemplateChanged(string templateName)
    {
        if (GetItemTemplateConfData(templateName) is not { } kind || !itemPoolDict.TryGetValue(templateName, out var pool))
            return;

        (int Index, Vector2 Place)? first =
            itemList.Count > 0 ? (itemList[0].ItemIndex, itemList[0].RectTransform.AnchoredPosition) : null;
        Clear();
        pool.DestroyAllItem();
        AddPool(kind, kind.mItemTemplate!);
        if (first is var (index, place)) RefreshAllShownItemWithFirstIndexAndPos(index, place);
    }

    /// <summary>Returns a row for the factory, made from the prototype with that name; null if there is no such prototype.</summary>
    public SkelnLoopListViewItem? NewListViewItem(string itemTemplateName)
    {
        if (!itemPoolDict.TryGetValue(itemTemplateName, out var pool)) return null;

        var item = pool.GetItem();
        item.Transform.LocalScale = Vector3.One;
        item.Transform.LocalRotation = Quaternion.Identity;
        return item;
    }

    /// <summary>Removes all rows. The next update creates them again, unless the count is 0.</summary>
    public void Clear()
    {
        RecycleAllItem();
        ClearAllTmpRecycledItem();
    }

    public void StopMovement() => ScrollRect.Stop();

    public ItemTemplateConfData? GetItemTemplateConfData(string templateName) =>
        mItemTemplateDataList.Find(kind => kind.mItemTemplate.Alive?.Name == templateName);

    /// <summary>Returns null if the row doesn't exist at the moment.</summary>
    public SkelnLoopListViewItem? GetShownItemByItemIndex(int itemIndex) =>
        itemList.Count == 0 ? null : GetShownItemByIndex(itemIndex - itemList[0].ItemIndex);

    public SkelnLoopListViewItem? GetShownItemNearestItemIndex(int itemIndex) =>
        itemList.Count == 0 ? null : itemList[Math.Clamp(itemIndex - itemList[0].ItemIndex, 0, itemList.Count - 1)];

    /// <summary>Returns a row by its position among the existing ones.</summary>
    public SkelnLoopListViewItem? GetShownItemByIndex(int index) => itemList.ElementAtOrDefault(index);

    public SkelnLoopListViewItem GetShownItemByIndexWithoutCheck(int index) => itemList[index];

    public int GetIndexInShownItemList(SkelnLoopListViewItem? item) => item == null ? -1 : itemList.IndexOf(item);

    public void DoActionForEachShownItem(Action<SkelnLoopListViewItem, object?> action, object? param = null) =>
        itemList.ForEach(item => action(item, param));

    public float GetItemPos(int itemIndex) => itemPosMgr.GetItemPos(itemIndex);

    public bool GetPlusItemIndexAndPosAtGivenPos(float pos, out int index, out float itemPos) =>
        itemPosMgr.GetItemIndexAndPosAtGivenPos(pos, out index, out itemPos);

    /// <summary>A corner of a row in the viewport's own space.</summary>
    public Vector3 GetItemCornerPosInViewPort(SkelnLoopListViewItem item, ItemCornerEnum corner = ItemCornerEnum.LeftBottom)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        item.RectTransform.WorldCorners(corners);
        return ViewPort.ToLocal(corners[(int)corner]);
    }

    public void OnBeginDrag(PointerData data)
    {
        IsDraging = true;
        ClearSnapData();
        mOnBeginDragAction?.Invoke();
    }

    public void OnDrag(PointerData data) => mOnDragingAction?.Invoke();

    public void OnEndDrag(PointerData data)
    {
        IsDraging = false;
        mOnEndDragAction?.Invoke();
        ForceSnapUpdateCheck();
    }

    void ITemplateAware.OnTemplateBuilt()
    {
        foreach (var kind in mItemTemplateDataList) kind.mItemTemplate.Alive?.Active = false;
    }

    protected override void OnDisable() => IsDraging = false;

    // Runs late because the scroll area moves the content in the same frame.
    protected override void OnLateUpdate()
    {
        if (!ListViewInited) return;

        if (mSupportScrollBar) itemPosMgr.Update(updateAll: false);
        UpdateSnapMove(immediate: false, forceSendEvent: false);
        UpdateListView();
        ClearAllTmpRecycledItem();
    }

    void InitItemPool()
    {
        foreach (var kind in mItemTemplateDataList)
        {
            var prototype = kind.mItemTemplate;
            if (prototype == null)
                Log.Error("A item template is null ");
            else if (itemPoolDict.TryGetValue(prototype.Name, out var pool) && pool.Kind != kind)
                Log.Error($"A item template with name {prototype.Name} has existed!");
            else if (!prototype.IsRect)
                Log.Error($"RectTransform component is not found in the template {prototype.Name}");
            else if (pool == null)
                AddPool(kind, prototype);
        }
    }

    void AddPool(ItemTemplateConfData kind, SceneObject prototype)
    {
        AdjustAnchor(prototype.RectTransform);
        AdjustPivot(prototype.RectTransform);
        itemPoolDict[prototype.Name] = new(kind, this);
    }

    void SetCount(int count)
    {
        ClearSnapData();
        ForceSnapUpdateCheck();
        ItemTotalCount = count;
        if (count < 0) mSupportScrollBar = false;
        itemPosMgr.SetItemMaxCount(mSupportScrollBar ? count : 0);
        lastItemIndex = Math.Min(lastItemIndex, count - 1);
        if (count > 0) tail.KnownIndex = Math.Min(tail.KnownIndex, count - 1);
        head.IsFixed = false;
        tail.IsFixed = false;
    }
}
