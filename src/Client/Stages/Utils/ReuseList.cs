namespace Dizi.Game.Utils;

/// <summary>An item of a <see cref="ReuseList{T}"/>.</summary>
public class ReuseItem
{
    public bool IsFree { get; private set; } = true;

    public virtual void OnInit() => IsFree = false;
    public virtual void OnRecycle() => IsFree = true;
}

/// <summary>
/// A pool with used and free items in a single list. The list doubles when it is full, and halves when three quarters are free.
/// </summary>
public class ReuseList<T> where T : ReuseItem, new()
{
    const int InitialCapacity = 4;

    protected List<T> Items { get; } = [];

    public int Count => Items.Count;

    public T this[int i] => Items[i];

    public T GetFreeItem()
    {
        if (!Items.Exists(item => item.IsFree)) Grow();

        var free = Items.Find(item => item.IsFree)!;
        free.OnInit();
        return free;
    }

    /// <summary>Returns the first matching item that is in use.</summary>
    public T? Find(Predicate<T> fits) => Items.Find(item => !item.IsFree && fits(item));

    public void Recycle(T? t)
    {
        if (t is null || t.IsFree || !Items.Contains(t)) return;

        t.OnRecycle();
        int free = Items.Count(item => item.IsFree);
        if (Count <= InitialCapacity || free * 4 < Count * 3) return;

        for (int surplus = Count / 2; surplus > 0; surplus--)
            Items.RemoveAt(Items.FindLastIndex(item => item.IsFree));
    }

    public void RecycleAt(int i) => Recycle(Items[i]);

    void Grow()
    {
        int more = Count == 0 ? InitialCapacity : Count;
        for (int i = 0; i < more; i++) Items.Add(new T());
    }
}
