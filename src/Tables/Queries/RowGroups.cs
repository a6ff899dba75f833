namespace Cfg.H;

/// <summary>Rows of a table, grouped by one of their columns.</summary>
public sealed class RowGroups<T> where T : TBaseConfigEx, new()
{
    readonly Dictionary<int, List<T>> groups = [];
    readonly Func<T, int> keyOf;

    public RowGroups(TableSet tables, Func<T, int> keyOf)
    {
        this.keyOf = keyOf;
        foreach (var row in tables.All<T>()) Add(row);
    }

    /// <summary>Returns null if no row has this key.</summary>
    public List<T>? this[int key] => groups.GetValueOrDefault(key);

    public void Add(T? row)
    {
        if (row != null) groups.GetOrAdd(keyOf(row)).Add(row);
    }
}
