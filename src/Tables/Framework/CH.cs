namespace Cfg.H;

/// <summary>
/// The client's door to one table of <see cref="TableSet.Current"/>. Main thread only; rows are shared, so don't change them.
/// </summary>
public class CH<T> where T : TBaseConfigEx, new()
{
    static Table<T> Table => TableSet.Current.Of<T>();

    /// <summary>Null for a missing id, unless the row class makes missing rows.</summary>
    public static T? I(int id) => Table.Find(id);

    /// <summary>A copy of the list that the caller may change.</summary>
    public static List<T> Is() => [.. Table.List];

    /// <summary>A copy of the map that the caller may change.</summary>
    public static Dictionary<int, T> Im() => new(Table.Map);

    /// <summary>The table's own list, in file order.</summary>
    public static List<T> RawList() => Table.List;

    /// <summary>The table's own map.</summary>
    public static Dictionary<int, T> RawDict() => Table.Map;

    /// <inheritdoc cref="TableSet.Unload{T}"/>
    public static void UnInit() => TableSet.Current.Unload<T>();

    /// <summary>Parses every row now.</summary>
    public static void LoadAllLine()
    {
        foreach (var row in Table.Map.Values) row.AfterInitialize();
    }
}
