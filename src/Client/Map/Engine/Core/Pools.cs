namespace Skeln.Map;

/// <summary>Lends arrays of exactly the length asked for.</summary>
public sealed class ArrayPool<T>
{
    readonly Dictionary<int, Stack<T[]>> pools = [];

    public static ArrayPool<T> Create() => new();

    public T[] Rent(int size)
    {
        var free = pools.GetOrAdd(size);
        return free.TryPop(out var array) ? array : new T[size];
    }

    /// <summary>Keeps the array only if somebody has asked for its length.</summary>
    public void Return(T[] array)
    {
        if (pools.TryGetValue(array.Length, out var free)) free.Push(array);
    }
}

/// <summary>A set that can be read as an array without gaps. When one item goes, the last takes its place.</summary>
public sealed class FixedArray<T>(int capacity) where T : notnull
{
    readonly Dictionary<T, int> slotMap = [];
    T[] slots = new T[Math.Max(1, capacity)];

    /// <summary>Only the first <see cref="size"/> count.</summary>
    public T[] instances => slots;

    public int size => slotMap.Count;

    /// <exception cref="ArgumentException">It is there already.</exception>
    public void Add(T inst)
    {
        int slot = size;
        slotMap.Add(inst, slot);
        if (slot == slots.Length) Array.Resize(ref slots, 2 * slot);
        slots[slot] = inst;
    }

    public void Remove(T inst)
    {
        if (!slotMap.Remove(inst, out int slot)) return;

        int last = size;
        if (slot != last)
        {
            slots[slot] = slots[last];
            slotMap[slots[slot]] = slot;
        }

        slots[last] = default!;
    }
}
