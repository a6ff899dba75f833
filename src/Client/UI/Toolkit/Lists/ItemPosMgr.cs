namespace Skeln.UI;

/// <summary>
/// The sizes of all rows of a list, and where each starts. Rows lie in groups of a hundred, so a new size costs the rest
/// of its group and one addition for each group after it.
/// </summary>
public sealed class ItemPosMgr(float itemDefaultSize)
{
    public const int mItemMaxCountPerGroup = 100;

    readonly List<SkelnItemSizeGroup> mItemSizeGroupList = [];
    int mDirtyBeginIndex = int.MaxValue, mMaxNotEmptyGroupIndex;

    public float mTotalSize { get; private set; }

    /// <summary>Rows that stay keep their sizes.</summary>
    public void SetItemMaxCount(int maxCount)
    {
        var groups = mItemSizeGroupList;
        int wanted = (maxCount + mItemMaxCountPerGroup - 1) / mItemMaxCountPerGroup;
        if (groups.Count > wanted)
            groups.RemoveRange(wanted, groups.Count - wanted);
        else
            groups.LastOrDefault()?.ClearOldData();
        while (groups.Count < wanted) groups.Add(new(itemDefaultSize));

        for (int i = 0; i < wanted; i++) groups[i].SetItemCount(Math.Min(mItemMaxCountPerGroup, maxCount - i * mItemMaxCountPerGroup));
        mTotalSize = groups.Sum(group => group.mGroupSize);
        mMaxNotEmptyGroupIndex = Math.Clamp(mMaxNotEmptyGroupIndex, 0, Math.Max(0, wanted - 1));
        mDirtyBeginIndex = 0;
    }

    public void SetItemSize(int itemIndex, float size)
    {
        var (group, slot) = Math.DivRem(itemIndex, mItemMaxCountPerGroup);
        float growth = mItemSizeGroupList[group].SetItemSize(slot, size);
        mTotalSize += growth;
        if (growth != 0) mDirtyBeginIndex = Math.Min(mDirtyBeginIndex, group);
        if (size > 0) mMaxNotEmptyGroupIndex = Math.Max(mMaxNotEmptyGroupIndex, group);
    }

    public float GetItemPos(int itemIndex)
    {
        Update(updateAll: true);
        var (group, slot) = Math.DivRem(itemIndex, mItemMaxCountPerGroup);
        return mItemSizeGroupList[group].GetItemStartPos(slot);
    }

    /// <summary>The row that covers a distance from the start of the list, and where it starts.</summary>
    public bool GetItemIndexAndPosAtGivenPos(float pos, out int index, out float itemPos)
    {
        Update(updateAll: true);
        (index, itemPos) = (0, 0);
        if (mItemSizeGroupList.Count == 0) return true;

        int last = itemDefaultSize != 0 ? mItemSizeGroupList.Count - 1 : mMaxNotEmptyGroupIndex;
        int found = Spans.Find(mItemSizeGroupList, last, pos, static (groups, i) => (groups[i].mGroupStartPos, groups[i].mGroupEndPos));
        if (found < 0) return false;

        var group = mItemSizeGroupList[found];
        int slot = group.GetItemIndexByPos(pos - group.mGroupStartPos);
        if (slot < 0) return false;

        (index, itemPos) = (found * mItemMaxCountPerGroup + slot, group.GetItemStartPos(slot));
        return true;
    }

    /// <summary>Brings the positions up to date: all of them, or those of two groups.</summary>
    public void Update(bool updateAll)
    {
        for (int done = 0; mDirtyBeginIndex < mItemSizeGroupList.Count && (updateAll || done < 2); done++, mDirtyBeginIndex++)
        {
            var group = mItemSizeGroupList[mDirtyBeginIndex];
            group.UpdateAllItemStartPos();
            group.mGroupStartPos = mDirtyBeginIndex == 0 ? 0 : mItemSizeGroupList[mDirtyBeginIndex - 1].mGroupEndPos;
        }
    }
}

/// <summary>The sizes of up to a hundred rows, and their starts within the group.</summary>
sealed class SkelnItemSizeGroup(float itemDefaultSize)
{
    const int Slots = ItemPosMgr.mItemMaxCountPerGroup;

    readonly float[] mItemSizeArray = [.. Enumerable.Repeat(itemDefaultSize, Slots)], mItemStartPosArray = new float[Slots];
    int mItemCount = Slots, mDirtyBeginIndex, mMaxNoZeroIndex;

    public float mGroupSize { get; private set; } = itemDefaultSize * Slots;

    public float mGroupStartPos { get; set; }

    public float mGroupEndPos => mGroupStartPos + mGroupSize;

    /// <summary>Gives by how much the row has grown.</summary>
    public float SetItemSize(int index, float size)
    {
        if (size > 0) mMaxNoZeroIndex = Math.Max(mMaxNoZeroIndex, index);
        float growth = size - mItemSizeArray[index];
        if (growth == 0) return 0;

        mItemSizeArray[index] = size;
        mDirtyBeginIndex = Math.Min(mDirtyBeginIndex, index);
        mGroupSize += growth;
        return growth;
    }

    public void SetItemCount(int count)
    {
        mMaxNoZeroIndex = Math.Min(mMaxNoZeroIndex, count - 1);
        if (count == mItemCount) return;

        mDirtyBeginIndex = Math.Min(mDirtyBeginIndex, count);
        mItemCount = count;
        mGroupSize = mItemSizeArray.Take(count).Sum();
    }

    /// <summary>Rows that come back later count as new ones.</summary>
    public void ClearOldData() => mItemSizeArray.AsSpan(mItemCount).Fill(itemDefaultSize);

    public float GetItemStartPos(int index) => mGroupStartPos + mItemStartPosArray[index];

    public int GetItemIndexByPos(float pos) => Spans.Find(this, itemDefaultSize != 0 ? mItemCount - 1 : mMaxNoZeroIndex, pos,
        static (group, i) => (group.mItemStartPosArray[i], group.mItemStartPosArray[i] + group.mItemSizeArray[i]));

    public void UpdateAllItemStartPos()
    {
        for (int i = Math.Max(mDirtyBeginIndex, 1); i < mItemCount; i++)
            mItemStartPosArray[i] = mItemStartPosArray[i - 1] + mItemSizeArray[i - 1];
        mDirtyBeginIndex = mItemCount;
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
