namespace Skeln.Map;

/// <summary>Lends out arrays of exactly the requested length.</summary>
public sealed class ArrayPool<T>
{
    readonly Dictionary<int, Stack<T[]>> pools = [];

    public static ArrayPool<T> Create() => new();

    public T[] Rent(int size)
    {
        var free = pools.GetOrAdd(size);
        return free.TryPop(out var array) ? array : new T[size];
    }

    /// <summary>Keeps the array only if its length has been requested before.</summary>
    public void Return(T[] array)
    {
        if (pools.TryGetValue(array.Length, out var free)) free.Push(array);
    }
}

/// <summary>A set that can be read as an array without gaps. When an item is removed, the last one takes its place.</summary>
public sealed class FixedArray<T>(int capacity) where T : notnull
{
    readonly Dictionary<T, int> slotMap = [];
    T[] slots = new T[Math.Max(1, capacity)];

    /// <summary>Only the first <see cref="size"/> elements are valid.</summary>
    public T[] instances => slots;

    public int size => slotMap.Count;

    /// <exception cref="ArgumentException">The item is already in the set.</exception>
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
