namespace Skeln.UI;

/// <summary>One section of a list: its own row, followed by its children while it is expanded.</summary>
public sealed class TreeViewItemCountData
{
    public int mTreeItemIndex { get; internal set; }

    public int mChildCount { get; internal set; }

    public bool mIsExpand { get; internal set; }

    /// <summary>The list index of the section's own row.</summary>
    public int mBeginIndex { get; internal set; }

    public int mEndIndex => mBeginIndex + (mIsExpand ? mChildCount : 0);

    public bool IsChild(int totalIndex) => totalIndex != mBeginIndex;

    /// <summary>-1 for the section's own row.</summary>
    public int GetChildIndex(int totalIndex) => totalIndex - mBeginIndex - 1;
}

/// <summary>Maps the flat row indexes of a list to collapsible sections. An invalid section index changes nothing.</summary>
public sealed class TreeViewItemCountMgr
{
    readonly List<TreeViewItemCountData> treeItemDataList = [];
    bool isDirty;

    public int TreeViewItemCount => treeItemDataList.Count;

    public void AddTreeItem(int count, bool isExpand)
    {
        treeItemDataList.Add(new() { mTreeItemIndex = TreeViewItemCount, mChildCount = count, mIsExpand = isExpand });
        isDirty = true;
    }

    public void Clear() => treeItemDataList.Clear();

    public TreeViewItemCountData? GetTreeItem(int treeIndex) => treeItemDataList.ElementAtOrDefault(treeIndex);

    public bool IsTreeItemExpand(int treeIndex) => GetTreeItem(treeIndex)?.mIsExpand == true;

    public void SetItemChildCount(int treeIndex, int count) => Edit(treeIndex)?.mChildCount = count;

    public void SetItemExpand(int treeIndex, bool isExpand) => Edit(treeIndex)?.mIsExpand = isExpand;

    /// <summary>Expands or collapses a section, and returns the list index of its own row.</summary>
    public int ToggleItemExpand(int treeIndex)
    {
        UpdateAllTreeItemDataIndex();
        SetItemExpand(treeIndex, !IsTreeItemExpand(treeIndex));
        return GetTreeItem(treeIndex)?.mBeginIndex ?? 0;
    }

    /// <summary>The number of rows that the list needs.</summary>
    public int GetTotalItemAndChildCount()
    {
        UpdateAllTreeItemDataIndex();
        return treeItemDataList is [.., var last] ? last.mEndIndex + 1 : 0;
    }

    /// <summary>The section that a row belongs to.</summary>
    public TreeViewItemCountData? QueryTreeItemByTotalIndex(int totalIndex)
    {
        UpdateAllTreeItemDataIndex();
        int found = Spans.Find(
            treeItemDataList, TreeViewItemCount - 1, totalIndex, static (all, i) => (all[i].mBeginIndex, all[i].mEndIndex));
        return GetTreeItem(found);
    }

    TreeViewItemCountData? Edit(int treeIndex)
    {
        isDirty = true;
        return GetTreeItem(treeIndex);
    }

    void UpdateAllTreeItemDataIndex()
    {
        if (!isDirty) return;

        isDirty = false;
        int next = 0;
        foreach (var section in treeItemDataList)
        {
            section.mBeginIndex = next;
            next = section.mEndIndex + 1;
        }
    }
}
