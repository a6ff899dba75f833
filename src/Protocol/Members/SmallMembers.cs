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
    /// <summary>The value of the field indicated by <see cref="type"/>.</summary>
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
    /// <summary>The totals by row of the comparison table. Null until the client has calculated them.</summary>
    public Dictionary<int, float>? BuffSums { get; set; }
}

public partial class UnionHelpInfo
{
    /// <summary>Not part of the message.</summary>
    public long HelpedLastTime { get; set; }

    public bool Helped => HelpedLastTime > 0;
}

public partial class UnionMessageBoard
{
    /// <summary>The post by language code, cached at the first access. Values that aren't text are ignored.</summary>
    public Dictionary<string, string> ContentTranslated => field ??= (MiniJSON.Deserialize(expandData) as Dictionary<string, object?> ?? [])
        .Where(pair => pair.Value is string)
        .ToDictionary(pair => pair.Key, pair => (string)pair.Value!);

    /// <summary>The author's data. Null until the client has compiled it.</summary>
    public UnifyPlayerInfo? Author { get; set; }
}

public partial class ChatRoom
{
    public const long UTC_1970_TICK = 621355968000000000;
}
