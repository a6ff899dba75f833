namespace Skeln.UI;

/// <summary>
/// Sizes and positions of all rows of a list. Rows are stored in groups of a hundred, so changing a size only updates the rest of its group
/// and the offset of each later group.
/// </summary>
public sealed class ItemPosMgr(float itemDefaultSize)
{
    public const int mItemMaxCountPerGroup = 100;

    readonly List<SkelnItemSizeGroup> itemSizeGroupList = [];

    /// <summary>The first group whose positions aren't up to date.</summary>
    int dirtyBeginIndex = int.MaxValue;

    int maxNotEmptyGroupIndex;

    public float mTotalSize { get; private set; }

    /// <summary>Sets the number of rows. Remaining rows keep their sizes.</summary>
    public void SetItemMaxCount(int maxCount)
    {
        var groups = itemSizeGroupList;
        int groupCount = (maxCount + mItemMaxCountPerGroup - 1) / mItemMaxCountPerGroup;
        if (groups.Count > groupCount)
            groups.RemoveRange(groupCount, groups.Count - groupCount);
        else
            groups.LastOrDefault()?.ClearOldData();
        while (groups.Count < groupCount) groups.Add(new(itemDefaultSize));

        for (int i = 0; i < groupCount; i++)
            groups[i].SetItemCount(Math.Min(mItemMaxCountPerGroup, maxCount - i * mItemMaxCountPerGroup));
        mTotalSize = groups.Sum(group => group.mGroupSize);
        maxNotEmptyGroupIndex = Math.Clamp(maxNotEmptyGroupIndex, 0, Math.Max(0, groupCount - 1));
        dirtyBeginIndex = 0;
    }

    public void SetItemSize(int itemIndex, float size)
    {
        var (group, slot) = Math.DivRem(itemIndex, mItemMaxCountPerGroup);
        float growth = itemSizeGroupList[group].SetItemSize(slot, size);
        mTotalSize += growth;
        if (growth != 0) dirtyBeginIndex = Math.Min(dirtyBeginIndex, group);
        if (size > 0) maxNotEmptyGroupIndex = Math.Max(maxNotEmptyGroupIndex, group);
    }

    public float GetItemPos(int itemIndex)
    {
        Update(updateAll: true);
        var (group, slot) = Math.DivRem(itemIndex, mItemMaxCountPerGroup);
        return itemSizeGroupList[group].GetItemStartPos(slot);
    }

    /// <summary>Finds the row at a distance from the start of the list, and where that row starts.</summary>
    public bool GetItemIndexAndPosAtGivenPos(float pos, out int index, out float itemPos)
    {
        Update(updateAll: true);
        index = 0;
        itemPos = 0;
        if (itemSizeGroupList.Count == 0) return true;

        int last = itemDefaultSize != 0 ? itemSizeGroupList.Count - 1 : maxNotEmptyGroupIndex;
        int found = Spans.Find(itemSizeGroupList, last, pos, static (groups, i) => (groups[i].mGroupStartPos, groups[i].mGroupEndPos));
        if (found < 0) return false;

        var group = itemSizeGroupList[found];
        int slot = group.GetItemIndexByPos(pos - group.mGroupStartPos);
        if (slot < 0) return false;

        index = found * mItemMaxCountPerGroup + slot;
        itemPos = group.GetItemStartPos(slot);
        return true;
    }

    /// <summary>Updates outdated positions, either of all groups or of the next two.</summary>
    public void Update(bool updateAll)
    {
        int maxGroups = updateAll ? int.MaxValue : 2;
        for (int done = 0; done < maxGroups && dirtyBeginIndex < itemSizeGroupList.Count; done++, dirtyBeginIndex++)
        {
            var group = itemSizeGroupList[dirtyBeginIndex];
            group.UpdateAllItemStartPos();
            group.mGroupStartPos = dirtyBeginIndex == 0 ? 0 : itemSizeGroupList[dirtyBeginIndex - 1].mGroupEndPos;
        }
    }
}
