namespace Skeln.UI;

/// <summary>
/// The sizes of all rows of a list, and where each starts. Rows lie in groups of a hundred, so a new size costs the rest
/// of its group and one addition for each group after it.
/// </summary>
public sealed class ItemPosMgr(float itemDefaultSize)
{
    public const int mItemMaxCountPerGroup = 100;

    readonly List<SkelnItemSizeGroup> itemSizeGroupList = [];
    int dirtyBeginIndex = int.MaxValue, maxNotEmptyGroupIndex;

    public float mTotalSize { get; private set; }

    /// <summary>Rows that stay keep their sizes.</summary>
    public void SetItemMaxCount(int maxCount)
    {
        var groups = itemSizeGroupList;
        int wanted = (maxCount + mItemMaxCountPerGroup - 1) / mItemMaxCountPerGroup;
        if (groups.Count > wanted)
            groups.RemoveRange(wanted, groups.Count - wanted);
        else
            groups.LastOrDefault()?.ClearOldData();
        while (groups.Count < wanted) groups.Add(new(itemDefaultSize));

        for (int i = 0; i < wanted; i++)
            groups[i].SetItemCount(Math.Min(mItemMaxCountPerGroup, maxCount - i * mItemMaxCountPerGroup));
        mTotalSize = groups.Sum(group => group.mGroupSize);
        maxNotEmptyGroupIndex = Math.Clamp(maxNotEmptyGroupIndex, 0, Math.Max(0, wanted - 1));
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

    /// <summary>The row that covers a distance from the start of the list, and where it starts.</summary>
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

    /// <summary>Brings the positions up to date: all of them, or those of two groups.</summary>
    public void Update(bool updateAll)
    {
        for (int done = 0; dirtyBeginIndex < itemSizeGroupList.Count && (updateAll || done < 2); done++, dirtyBeginIndex++)
        {
            var group = itemSizeGroupList[dirtyBeginIndex];
            group.UpdateAllItemStartPos();
            group.mGroupStartPos = dirtyBeginIndex == 0 ? 0 : itemSizeGroupList[dirtyBeginIndex - 1].mGroupEndPos;
        }
    }
}

/// <summary>The sizes of up to a hundred rows, and their starts within the group.</summary>
sealed class SkelnItemSizeGroup(float itemDefaultSize)
{
    const int Slots = ItemPosMgr.mItemMaxCountPerGroup;

    readonly float[] itemSizeArray = [.. Enumerable.Repeat(itemDefaultSize, Slots)], itemStartPosArray = new float[Slots];
    int itemCount = Slots, dirtyBeginIndex, maxNoZeroIndex;

    public float mGroupSize { get; private set; } = itemDefaultSize * Slots;

    public float mGroupStartPos { get; set; }

    public float mGroupEndPos => mGroupStartPos + mGroupSize;

    /// <summary>Gives by how much the row has grown.</summary>
    public float SetItemSize(int index, float size)
    {
        if (size > 0) maxNoZeroIndex = Math.Max(maxNoZeroIndex, index);
        float growth = size - itemSizeArray[index];
        if (growth == 0) return 0;

        itemSizeArray[index] = size;
        dirtyBeginIndex = Math.Min(dirtyBeginIndex, index);
        mGroupSize += growth;
        return growth;
    }

    public void SetItemCount(int count)
    {
        maxNoZeroIndex = Math.Min(maxNoZeroIndex, count - 1);
        if (count == itemCount) return;

        dirtyBeginIndex = Math.Min(dirtyBeginIndex, count);
        itemCount = count;
        mGroupSize = itemSizeArray.Take(count).Sum();
    }

    /// <summary>Rows that come back later count as new ones.</summary>
    public void ClearOldData() => itemSizeArray.AsSpan(itemCount).Fill(itemDefaultSize);

    public float GetItemStartPos(int index) => mGroupStartPos + itemStartPosArray[index];

    public int GetItemIndexByPos(float pos) => Spans.Find(this, itemDefaultSize != 0 ? itemCount - 1 : maxNoZeroIndex, pos,
        static (group, i) => (group.itemStartPosArray[i], group.itemStartPosArray[i] + group.itemSizeArray[i]));

    public void UpdateAllItemStartPos()
    {
        for (int i = Math.Max(dirtyBeginIndex, 1); i < itemCount; i++)
            itemStartPosArray[i] = itemStartPosArray[i - 1] + itemSizeArray[i - 1];
        dirtyBeginIndex = itemCount;
    }
}

static class Spans
{
    /// <summary>Which of the ascending spans 0 to <paramref name="last"/> holds a value, both ends included; -1 for none.</summary>
    public static int Find<T>(T owner, int last, float value, Func<T, int, (float Start, float End)> spanOf)
    {
        for (int low = 0, high = last; low <= high;)
        {
            int middle = (low + high) / 2;
            var (start, end) = spanOf(owner, middle);
            if (value > end)
                low = middle + 1;
            else if (value < start)
                high = middle - 1;
            else
                return middle;
        }

        return -1;
    }
}
