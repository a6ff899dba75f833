namespace Cfg.H;

/// <summary>
/// All config tables, each loaded when it is first used. A set belongs to one thread: client and local server have one each.
/// </summary>
public sealed partial class TableSet(ITableSource source)
{
    readonly Dictionary<Type, Table> tables = [];
    readonly Dictionary<Type, string> repointed = [];
    readonly Dictionary<Delegate, object> indexes = new(ReferenceEqualityComparer.Instance);

    /// <summary>The client's set, which <see cref="CH{T}"/> reads. Empty until the boot puts one here.</summary>
    public static TableSet Current { get; set; } = new(new EmptyTableSource());

    public ITableSource Source => source;

    /// <summary>Hears of missing files and broken lines, once each.</summary>
    public Action<string> Report { get; init; } = text => Skeln.D.Error(text);

    /// <summary>Null for a missing id, unless the row class makes missing rows.</summary>
    public T? Find<T>(int id) where T : TBaseConfigEx, new() => Of<T>().Find(id);

    /// <summary>The row with an id that comes from another row: a missing one is a fault of the content.</summary>
    public T Get<T>(int id) where T : TBaseConfigEx, new() =>
        Find<T>(id) ?? throw new KeyNotFoundException($"{typeof(T).Name} has no row {id}");

    /// <summary>In file order.</summary>
    public IReadOnlyList<T> All<T>() where T : TBaseConfigEx, new() => Of<T>().List;

    public Table<T> Of<T>() where T : TBaseConfigEx, new() =>
        (Table<T>)(tables.GetValueOrDefault(typeof(T)) ?? Load(typeof(T), new Table<T>()));

    public Table Of(Type rowType) =>
        tables.GetValueOrDefault(rowType) ?? Load(rowType, (Table)Activator.CreateInstance(typeof(Table<>).MakeGenericType(rowType))!);

    /// <summary>A row of the table that data calls <paramref name="name"/>; null when table or row is missing.</summary>
    public ICfg? Find(string? name, int id) =>
        name != null && TableSchema.RowTypes.TryGetValue(name, out var type) ? Of(type).Find(id) : null;

    /// <summary>Puts rows that were made in code into their tables, in place of those with the same ids.</summary>
    public TableSet With(params IEnumerable<TBaseConfigEx> rows)
    {
        foreach (var row in rows) Of(row.GetType()).Put(row);
        return this;
    }

    /// <summary>What <paramref name="build"/>, a static lambda, makes of this set. It is kept until rows are put in or unloaded.</summary>
    public TIndex Index<TIndex>(Func<TableSet, TIndex> build) where TIndex : class
    {
        if (indexes.TryGetValue(build, out object? known)) return (TIndex)known;

        var index = build(this);
        indexes[build] = index;
        return index;
    }

    /// <summary>Empties the table, even for those who still hold its collections. The next use reads the file again.</summary>
    public void Unload<T>() where T : TBaseConfigEx, new()
    {
        if (tables.Remove(typeof(T), out var table)) table.Clear();
        DropIndexes();
    }

    /// <summary>Names another file for a table. One that is loaded keeps its rows until it is unloaded.</summary>
    public void Repoint(Type rowType, string path) => repointed[rowType] = path;

    /// <summary>The file of every table.</summary>
    public Dictionary<Type, string> Paths() => TableSchema.RowTypes.Values.Union(repointed.Keys)
        .ToDictionary(type => type, type => repointed.GetValueOrDefault(type) ?? TableSchema.Of(type).Path);

    internal void DropIndexes() => indexes.Clear();

    Table Load(Type rowType, Table table)
    {
        tables[rowType] = table;
        table.Load(this, repointed.GetValueOrDefault(rowType));
        return table;
    }
}
