namespace Skeln.UI;

// Everything here is measured along the list from its start, so that the four arrangements need no separate code.
public sealed partial class SkelnLoopListView
{
    const int MaxStepsPerPass = 9999;

    /// <summary>In design units. Covers rounding errors, which grow with the length of the list.</summary>
    const float Tolerance = .5f;

    readonly ListEnd head = new(-1), tail = new(1);

    /// <summary>The highest index measured so far. The gap after that row isn't part of the content.</summary>
    int lastItemIndex;
    float lastItemPadding;

    /// <summary>Number of the current update pass, used to recognize rows that were created in it.</summary>
    int pass;

    /// <summary>Distances before and after the viewport beyond which rows are removed, and within which they are created.</summary>
    readonly record struct Margins(float RecycleBefore, float RecycleAfter, float CreateBefore, float CreateAfter);

    /// <summary>The direction in which the indexes grow.</summary>
    internal Vector2 Forward => mArrangeType switch
    {
        ListItemArrangeType.TopToBottom => -Vector2.UnitY,
        ListItemArrangeType.BottomToTop => Vector2.UnitY,
        ListItemArrangeType.LeftToRight => Vector2.UnitX,
        _ => -Vector2.UnitX,
    };

    internal Vector2 Across => IsVertList ? Vector2.UnitX : Vector2.UnitY;

    /// <summary>How much of the content lies before the viewport.</summary>
    float Scroll
    {
        get => -Vector2.Dot(ContainerTrans.AnchoredPosition, Forward);
        set
        {
            ContainerTrans.AnchoredPosition = ContainerTrans.AnchoredPosition * Across - Forward * value;

            // Otherwise, a drag in progress would pull the content back to where it was.
            ScrollRect.Refresh();
        }
    }

    /// <summary>Moves the pivot to the edge where the list starts.</summary>
    public void AdjustPivot(RectTransform rect) => rect.Pivot = ProjectToStartEdge(rect.Pivot);

    /// <summary>Anchors to the edge at which the list starts, keeping the size.</summary>
    public void AdjustAnchor(RectTransform rect)
    {
        var size = rect.Size;
        bool stretched = Vector2.Dot(rect.AnchorMax - rect.AnchorMin, Forward) != 0;
        rect.AnchorMin = ProjectToStartEdge(rect.AnchorMin);
        rect.AnchorMax = ProjectToStartEdge(rect.AnchorMax);
        if (stretched) rect.Size = size;
    }

    /// <summary>Returns the length of the content: the whole list or, without scroll bar support, the existing rows.</summary>
    public float GetContentPanelSize()
    {
        if (mSupportScrollBar) return Math.Max(0, itemPosMgr.mTotalSize - lastItemPadding);

        float length = 0;
        foreach (var item in itemList) length += item.ItemSizeWithPadding;
        return itemList.Count == 0 ? 0 : length - itemList[^1].Padding;
    }

    public void UpdateContentSize()
    {
        var size = ContainerTrans.SizeDelta;
        float length = GetContentPanelSize();
        ContainerTrans.SizeDelta = IsVertList ? size with { Y = length } : size with { X = length };
    }

    public void SetItemSize(int itemIndex, float itemSize, float padding)
    {
        itemPosMgr.SetItemSize(itemIndex, itemSize + padding);
        if (itemIndex >= lastItemIndex)
        {
            lastItemIndex = itemIndex;
            lastItemPadding = padding;
        }
    }

    Vector2 ProjectToStartEdge(Vector2 point) => point * Across + Vector2.Max(-Forward, Vector2.Zero);

    float GetPrototypeLength()
    {
        if (mItemTemplateDataList is not [var kind, ..] || kind.mItemTemplate.Alive is not { IsRect: true } prototype)
            return 0;

        prototype.RectTransform.LayoutNow();
        return Math.Abs(Vector2.Dot(prototype.RectTransform.Size, Forward)) + kind.mPadding;
    }

    /// <summary>
    /// Creates and removes rows to match the scroll position. Runs every frame, after the scroll area has moved the content.
    /// </summary>
    public void UpdateListView() => UpdateListView(new(
        settings.mDistanceForRecycle0, settings.mDistanceForRecycle1, settings.mDistanceForNew0, settings.mDistanceForNew1));

    void UpdateListView(Margins margins)
    {
        pass++;
        for (int steps = 1; Step(margins); steps++)
        {
            if (steps < MaxStepsPerPass) continue;

            Log.Error(
                $"UpdateListView {(IsVertList ? "Vertical" : " Horizontal")} while loop {MaxStepsPerPass} times! something is wrong!");
            return;
        }
    }

    /// <summary>Adds or removes one row, or starts over after a long jump. Returns false if there is nothing left to do.</summary>
    bool Step(Margins margins)
    {
        if (ItemTotalCount == 0) return false;

        float viewStart = Scroll;
        float viewEnd = viewStart + ViewPortSize;
        if (itemList.Count == 0) return StartAt(Math.Max(viewStart, 0));

        var first = itemList[0];
        var last = itemList[^1];
        if (IsFarFrom(first, last, viewStart) && StartAt(viewStart)) return true;
        if (CanRecycle(first) && viewStart - first.End > margins.RecycleBefore) return Drop(0);
        if (CanRecycle(last) && last.Start - viewEnd > margins.RecycleAfter) return Drop(itemList.Count - 1);
        if (last.End - viewEnd < margins.CreateAfter && AddAfter(last)) return true;
        return viewStart - first.Start < margins.CreateBefore && AddBefore(first);
    }

    /// <summary>Whether the list has jumped so far that filling every row on the way would take too long.</summary>
    bool IsFarFrom(SkelnLoopListViewItem first, SkelnLoopListViewItem last, float viewStart)
    {
        bool mayStartOver = mSupportScrollBar && IsRecycle && !IsDraging;
        if (!mayStartOver || first.ItemCreatedCheckFrameCount >= pass - 1) return false;

        float distance = Math.Max(first.Start - viewStart, viewStart - last.End);
        return distance > 3 * ViewPortSize;
    }

    /// <summary>
    /// Whether the row may be removed. The row below a dragging finger must stay, and one created in this pass would only come back.
    /// </summary>
    bool CanRecycle(SkelnLoopListViewItem item) => IsRecycle && !IsDraging && item.ItemCreatedCheckFrameCount != pass;

    bool StartAt(float scroll)
    {
        if (!mSupportScrollBar) return RestartAt(0, scroll);

        return GetPlusItemIndexAndPosAtGivenPos(Math.Clamp(scroll, 0, GetContentPanelSize()), out int index, out float start)
            && RestartAt(index, start);
    }

    /// <summary>Replaces all rows with a single one.</summary>
    bool RestartAt(int index, float start)
    {
        RecycleAllItem();
        var item = GetNewItemByIndex(index);
        if (item == null) return false;

        item.Start = start;
        itemList.Add(item);
        UpdateContentSize();
        return true;
    }

    void ResetEnds()
    {
        head.KnownIndex = 0;
        tail.KnownIndex = 0;
    }

    bool Drop(int place)
    {
        RecycleAt(place);
        if (!mSupportScrollBar) CheckEnds();
        return true;
    }

    bool AddAfter(SkelnLoopListViewItem last)
    {
        tail.Reach(last.ItemIndex);
        if (tail.IsAt(last.ItemIndex)) return false;

        var item = GetNewItemByIndex(last.ItemIndex + 1);
        if (item != null)
        {
            item.Start = last.End + last.Padding;
            itemList.Add(item);
        }
        else
        {
            tail.Fix(last.ItemIndex);
        }

        CheckEnds();
        return item != null;
    }

    bool AddBefore(SkelnLoopListViewItem first)
    {
        head.Reach(first.ItemIndex);
        if (head.IsAt(first.ItemIndex)) return false;

        var item = GetNewItemByIndex(first.ItemIndex - 1);
        if (item == null)
        {
            head.Fix(first.ItemIndex);
            return false;
        }

        item.Start = first.Start - item.ItemSizeWithPadding;
        itemList.Insert(0, item);
        CheckEnds();
        return true;
    }

    SkelnLoopListViewItem? GetNewItemByIndex(int index)
    {
        bool isBeforeStart = index < 0 && ItemTotalCount >= 0;
        bool isBeyondEnd = ItemTotalCount > 0 && index >= ItemTotalCount;
        if (isBeforeStart || isBeyondEnd) return null;

        var item = onGetItemByIndex(this, index);
        if (item == null) return null;

        item.ItemIndex = index;
        item.ItemCreatedCheckFrameCount = pass;
        Measure(item);
        return item;
    }

    void Measure(SkelnLoopListViewItem item)
    {
        item.forceRefeshSize();
        if (mSupportScrollBar) SetItemSize(item.ItemIndex, item.ItemSize, item.Padding);
    }

    /// <summary>Updates the length of the content. If the outermost rows no longer match its ends, places all rows again.</summary>
    void CheckEnds()
    {
        UpdateContentSize();
        if (itemList.Count == 0) return;

        var first = itemList[0];
        var last = itemList[^1];
        bool isFirst = first.ItemIndex == head.KnownIndex;
        bool isLast = tail.IsAt(last.ItemIndex);
        float before = first.Start;
        float after = GetContentPanelSize() - last.End;

        bool isOverAnEnd = before < -Tolerance || after < -Tolerance;
        bool leavesGap = (isFirst && before > Tolerance) || (isLast && after > Tolerance);
        if (isOverAnEnd || leavesGap) UpdateAllShownItemsPos();
    }

    /// <summary>Places the rows according to their sizes, and moves the content so that the first one doesn't move on screen.</summary>
    void UpdateAllShownItemsPos()
    {
        if (itemList.Count == 0) return;

        float start = mSupportScrollBar ? GetItemPos(itemList[0].ItemIndex) : 0;
        float shift = start - itemList[0].Start;
        foreach (var item in itemList)
        {
            item.Start = start;
            start += item.ItemSizeWithPadding;
        }

        if (shift != 0) Scroll += shift;
    }

    /// <summary>
    /// Recreates the rows after the list has become shorter. If it is still long enough, the same row stays at the start of the viewport,
    /// since the removed ones may only have been created in advance, out of sight.
    /// </summary>
    void RebuildAtCurrentRow()
    {
        var first = itemList.Find(row => row.End > Scroll).Alive ?? itemList[^1];
        float hidden = Scroll - first.Start;
        MovePanelToItemIndex(first.ItemIndex);
        if (itemList.Count == 0) return;

        Scroll += hidden;
        AdjustPanelPos();
    }

    /// <summary>Closes a gap that a jump has left at either end.</summary>
    void AdjustPanelPos()
    {
        UpdateAllShownItemsPos();
        Scroll = Math.Max(itemList[0].Start, Math.Min(Scroll, itemList[^1].End - ViewPortSize));
    }

    void FinishLayout()
    {
        UpdateContentSize();
        UpdateAllShownItemsPos();
        ClearAllTmpRecycledItem();
    }

    void RecycleItemTmp(SkelnLoopListViewItem item) => itemPoolDict[item.ItemTemplateName].RecycleItem(item);

    void RecycleAt(int place)
    {
        RecycleItemTmp(itemList[place]);
        itemList.RemoveAt(place);
    }

    /// <summary>Recycles all rows, starting with the last, so that a refresh gives each index the same row again.</summary>
    void RecycleAllItem()
    {
        while (itemList.Count > 0) RecycleAt(itemList.Count - 1);
    }

    void ClearAllTmpRecycledItem()
    {
        foreach (var pool in itemPoolDict.Values) pool.ClearTmpRecycledItem();
    }
}
