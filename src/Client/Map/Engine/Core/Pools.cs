namespace Skeln.Map;

/// <summary>Lends arrays of exactly the length asked for.</summary>
public sealed class ArrayPool<T>
{
    readonly Dictionary<int, Stack<T[]>> mPools = [];

    public static ArrayPool<T> Create() => new();

    public T[] Rent(int size)
    {
        if (!mPools.TryGetValue(size, out var free)) mPools[size] = free = [];

        return free.TryPop(out var array) ? array : new T[size];
    }

    /// <summary>Keeps only lengths that somebody has asked for.</summary>
    public void Return(T[] array)
    {
        if (mPools.TryGetValue(array.Length, out var free)) free.Push(array);
    }
}

/// <summary>An array without gaps, in no order: the last takes the place of one that goes.</summary>
public sealed class FixedArray<T>(int capacity) where T : notnull
{
    readonly Dictionary<T, int> mSlotMap = [];
    T[] mInstances = new T[Math.Max(1, capacity)];

    /// <summary>Only the first <see cref="size"/> count.</summary>
    public T[] instances => mInstances;

    public int size => mSlotMap.Count;

    /// <exception cref="ArgumentException">It is there already.</exception>
    public void Add(T inst)
    {
        int slot = size;
        mSlotMap.Add(inst, slot);
        if (slot == mInstances.Length) Array.Resize(ref mInstances, 2 * slot);
        mInstances[slot] = inst;
    }

    public void Remove(T inst)
    {
        if (!mSlotMap.Remove(inst, out int slot)) return;

        int last = size;
        if (slot != last)
        {
            mInstances[slot] = mInstances[last];
            mSlotMap[mInstances[slot]] = slot;
        }

        mInstances[last] = default!;
    }
}
