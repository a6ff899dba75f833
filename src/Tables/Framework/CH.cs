namespace Cfg.H;

/// <summary>
/// Gives the client access to a table of <see cref="TableSet.Current"/>. Main thread only. Rows are shared and must not be changed.
/// </summary>
public class CH<T> where T : TBaseConfigEx, new()
{
    static Table<T> Table => TableSet.Current.Of<T>();

    /// <summary>Returns null if the id doesn't exist, unless the row class generates missing rows.</summary>
    public static T? I(int id) => Table.Find(id);

    /// <summary>Returns a copy of the list that the caller can modify.</summary>
    public static List<T> Is() => [.. Table.List];

    /// <summary>Returns a copy of the dictionary that the caller can modify.</summary>
    public static Dictionary<int, T> Im() => new(Table.Map);

    /// <summary>Returns the table's own list, in file order.</summary>
    public static List<T> RawList() => Table.List;

    /// <summary>Returns the table's own dictionary.</summary>
    public static Dictionary<int, T> RawDict() => Table.Map;

    /// <inheritdoc cref="TableSet.Unload{T}"/>
    public static void UnInit() => TableSet.Current.Unload<T>();

    /// <summary>Parses all rows immediately.</summary>
    public static void LoadAllLine()
    {
        foreach (var row in Table.Map.Values) row.AfterInitialize();
    }
}
