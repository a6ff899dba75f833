namespace Skeln.UI;

/// <summary>The sizes of up to a hundred rows, and their starts within the group.</summary>
sealed class SkelnItemSizeGroup(float itemDefaultSize)
{
    const int Slots = ItemPosMgr.mItemMaxCountPerGroup;

    readonly float[] itemSizeArray = [.. Enumerable.Repeat(itemDefaultSize, Slots)];
    readonly float[] itemStartPosArray = new float[Slots];
    int itemCount = Slots;

    /// <summary>The starts of the rows from this one on may be outdated.</summary>
    int dirtyBeginIndex;

    /// <summary>The highest index that was given a size. Only used if the default size is 0.</summary>
    int maxNoZeroIndex;

    public float mGroupSize { get; private set; } = itemDefaultSize * Slots;

    public float mGroupStartPos { get; set; }

    public float mGroupEndPos => mGroupStartPos + mGroupSize;

    /// <summary>Sets the size of a row and returns by how much it has grown.</summary>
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

    /// <summary>Resets the sizes of removed rows, so that rows added later count as new ones.</summary>
    public void ClearOldData() => itemSizeArray.AsSpan(itemCount).Fill(itemDefaultSize);

    public float GetItemStartPos(int index) => mGroupStartPos + itemStartPosArray[index];

    public int GetItemIndexByPos(float pos)
    {
        int last = itemDefaultSize != 0 ? itemCount - 1 : maxNoZeroIndex;
        return Spans.Find(
            this, last, pos, static (group, i) => (group.itemStartPosArray[i], group.itemStartPosArray[i] + group.itemSizeArray[i]));
    }

    public void UpdateAllItemStartPos()
    {
        for (int i = Math.Max(dirtyBeginIndex, 1); i < itemCount; i++)
            itemStartPosArray[i] = itemStartPosArray[i - 1] + itemSizeArray[i - 1];
        dirtyBeginIndex = itemCount;
    }
}
