namespace Logic;

/// <summary>Logs ids from the server that the client doesn't know. Each is only logged once per login.</summary>
public static class Unknown
{
    static readonly HashSet<(string Kind, long Id)> reported = [];

    public static void Report(string kind, long id)
    {
        if (reported.Add((kind, id))) D.Warning("The server referred to an unknown {0}: {1}", kind, id);
    }

    /// <summary>Returns the row for an id from the server. If the table doesn't contain it, reports that and returns null.</summary>
    public static T? RowOrReport<T>(int id) where T : TBaseConfigEx, new()
    {
        var row = CH<T>.I(id);
        if (row == null) Report($"{typeof(T).Name} row", id);
        return row;
    }

    public static void ClearReported() => reported.Clear();
}
