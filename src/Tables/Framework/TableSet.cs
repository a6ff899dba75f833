namespace Cfg.H;

/// <summary>
/// All config tables. Each is loaded on first use. Not thread-safe, so the client and the local server each have their own set.
/// </summary>
public sealed partial class TableSet(ITableSource source)
{
    readonly Dictionary<Type, Table> tables = [];
    readonly Dictionary<Type, string> pathOverrides = [];
    readonly Dictionary<Delegate, object> indexes = new(ReferenceEqualityComparer.Instance);

    /// <summary>The client's set, which is used by <see cref="CH{T}"/>. Empty until it is set at startup.</summary>
    public static TableSet Current { get; set; } = new(new EmptyTableSource());

    public ITableSource Source => source;

    /// <summary>Called for each missing file and each invalid line.</summary>
    public Action<string> Report { get; init; } = text => Skeln.D.Error(text);

    /// <summary>Returns null if the id doesn't exist, unless the row class generates missing rows.</summary>
    public T? Find<T>(int id) where T : TBaseConfigEx, new() => Of<T>().Find(id);

    /// <summary>Returns a row that must exist, for instance because another row refers to it. Throws if it is missing.</summary>
    public T Get<T>(int id) where T : TBaseConfigEx, new() =>
        Find<T>(id) ?? throw new KeyNotFoundException($"{typeof(T).Name} has no row {id}");

    /// <inheritdoc cref="Table{T}.List"/>
    public IReadOnlyList<T> All<T>() where T : TBaseConfigEx, new() => Of<T>().List;

    public Table<T> Of<T>() where T : TBaseConfigEx, new() =>
        (Table<T>)(tables.GetValueOrDefault(typeof(T)) ?? Load(typeof(T), new Table<T>()));

    public Table Of(Type rowType) =>
        tables.GetValueOrDefault(rowType) ?? Load(rowType, (Table)Activator.CreateInstance(typeof(Table<>).MakeGenericType(rowType))!);

    /// <summary>Returns a row of the table with this name; null if there is no such table. Otherwise like <see cref="Find{T}"/>.</summary>
    public ICfg? Find(string? name, int id) =>
        name != null && TableSchema.RowTypes.TryGetValue(name, out var type) ? Of(type).Find(id) : null;

    /// <summary>Adds rows created in code to their tables, and replaces those with the same ids.</summary>
    public TableSet With(params IEnumerable<TBaseConfigEx> rows)
    {
        foreach (var row in rows) Of(row.GetType()).Put(row);
        return this;
    }

    /// <summary>
    /// Returns the index from <paramref name="build"/> (a static lambda). It is cached until <see cref="With"/> or
    /// <see cref="Unload{T}"/> is called.
    /// </summary>
    public TIndex Index<TIndex>(Func<TableSet, TIndex> build) where TIndex : class
    {
        if (indexes.TryGetValue(build, out object? cached)) return (TIndex)cached;

        var index = build(this);
        indexes[build] = index;
        return index;
    }

    /// <summary>Clears the table's own collections, which callers may still hold. The file is read again on next use.</summary>
    public void Unload<T>() where T : TBaseConfigEx, new()
    {
        if (tables.Remove(typeof(T), out var table)) table.Clear();
        DropIndexes();
    }

    /// <summary>Sets a different file for a table. If it is already loaded, this takes effect after it has been unloaded.</summary>
    public void OverridePath(Type rowType, string path) => pathOverrides[rowType] = path;

    /// <summary>Returns the file of each table.</summary>
    public Dictionary<Type, string> Paths() => TableSchema.RowTypes.Values.Union(pathOverrides.Keys)
        .ToDictionary(type => type, type => pathOverrides.GetValueOrDefault(type) ?? TableSchema.Of(type).Path);

    internal void DropIndexes() => indexes.Clear();

    Table Load(Type rowType, Table table)
    {
        tables[rowType] = table;
        table.Load(this, pathOverrides.GetValueOrDefault(rowType));
        return table;
    }
}
