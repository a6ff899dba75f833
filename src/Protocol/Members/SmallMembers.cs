using Skeln;

namespace cspb;

public partial class CharacterLoginReq
{
    /// <summary>Leaves out the token, so that the text may be logged.</summary>
    public override string ToString() =>
        $"accountID: {accountID}\nserverID: {serverID}\nname: {name}\ncInfo: {cInfo}\nplayerID: {playerID}\n";
}

public partial class BLogArg
{
    /// <summary>The field that <see cref="type"/> names by its number.</summary>
    public object? Value => type switch
    {
        2 => (object)i32v,
        3 => i64v,
        4 => fltv,
        5 => strv,
        _ => null,
    };
}

public partial class MCBBBuffInfo
{
    /// <summary>The sums by row of the comparison table, once the client has worked them out.</summary>
    public Dictionary<int, float>? BuffSums { get; set; }
}

public partial class UnionHelpInfo
{
    /// <summary>When this player helped, in server milliseconds. The client's own note: decoding leaves it.</summary>
    public long HelpedLastTime { get; set; }

    public bool Helped => HelpedLastTime > 0;
}

public partial class UnionMessageBoard
{
    /// <summary>
    /// The post by language code, as it was at the first reading. Another player wrote it, so what isn't text is left out.
    /// </summary>
    public Dictionary<string, string> ContentTranslated => field ??= (MiniJSON.Deserialize(expandData) as Dictionary<string, object?> ?? [])
        .Where(pair => pair.Value is string)
        .ToDictionary(pair => pair.Key, pair => (string)pair.Value!);

    /// <summary>The author's record, once the client has put it together.</summary>
    public UnifyPlayerInfo? Author { get; set; }
}

public partial class ChatRoom
{
    public const long UTC_1970_TICK = 621355968000000000;
}
