namespace Logic;

/// <summary>What the server names and the client lacks is logged once for each login, however often it is named.</summary>
public static class Unknown
{
    static readonly HashSet<(string Kind, long Id)> reported = [];

    public static void Report(string kind, long id)
    {
        if (reported.Add((kind, id))) D.Warning("The server named an unknown {0}: {1}", kind, id);
    }

    /// <summary>The row of an id that came from the server; null, and reported, when the table lacks it.</summary>
    public static T? RowOrReport<T>(int id) where T : TBaseConfigEx, new()
    {
        var row = CH<T>.I(id);
        if (row == null) Report($"{typeof(T).Name} row", id);
        return row;
    }

    public static void Forget() => reported.Clear();
}
