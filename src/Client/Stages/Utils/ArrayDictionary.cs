namespace Dizi.Game.Utils;

/// <summary>A list without duplicates or null values, and with a fast check for an item.</summary>
public sealed class ArrayDictionary<T>
{
    readonly List<T> list = [];
    readonly HashSet<T> index = [];

    public int Count => list.Count;

    public bool ContainsKey(T? t) => t is not null && index.Contains(t);

    public void Add(T? t)
    {
        if (t is not null && index.Add(t)) list.Add(t);
    }

    public void Remove(T? t)
    {
        if (t is not null && index.Remove(t)) list.Remove(t);
    }

    public void RemoveAt(int i)
    {
        if (i >= 0 && i < Count) Remove(list[i]);
    }

    public void Clear()
    {
        list.Clear();
        index.Clear();
    }

    public T[] ToArray() => [.. list];

    public IReadOnlyList<T> GetList() => list;
}
