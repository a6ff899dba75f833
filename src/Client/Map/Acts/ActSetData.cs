using Skeln.Act;

namespace Skeln;

/// <summary>All act sets of the game.</summary>
public sealed class ActAssetFilter : DataAsset
{
    public List<ActSetData> assets = [];
}

/// <summary>A timeline of effects, sounds and movements, started by its name.</summary>
public sealed class ActSetData
{
    public string Name = "";

    /// <summary>Which speed of the actors its movements follow, unless they say so themselves.</summary>
    public SpeedControlType SCType;

    public List<ActData> AllActData = [];
}

/// <summary>One step of an act set.</summary>
public sealed class ActData
{
    /// <summary>The class of the act.</summary>
    public string type = "";

    /// <summary>When off, the act is passed over.</summary>
    public bool Enable = true;

    /// <summary>
    /// Seconds since the start of the set, or after a moment that the caller names: ".3", "#hit", "#hit,.1". Anything else is the name of
    /// an event, of which the set is told by <see cref="ActMgr.TriggerEvent"/>.
    /// </summary>
    public string RawStartTime = "0";

    /// <summary>Whether the act ends at once when its set is canceled.</summary>
    public bool StopWhenCancel;

    /// <summary>Whether the act begins even after its set was canceled.</summary>
    public bool CreateWhenCanceled;

    /// <summary>
    /// What the act reads: "template=Effects/dazed.template | time=2". A value that begins with "#" is one that the caller gives.
    /// </summary>
    public string RawProperties = "";

    /// <summary>When a name is repeated, its first value counts.</summary>
    internal Dictionary<string, string> Properties => field ??= WrittenProperties.DistinctBy(property => property.Name).ToDictionary();

    internal IEnumerable<string> RepeatedProperties =>
        WrittenProperties.GroupBy(property => property.Name).Where(written => written.Count() > 1).Select(written => written.Key);

    /// <summary>The event that starts the act; null when it begins by itself.</summary>
    internal string? StartEvent => HasTime ? null : RawStartTime;

    bool HasTime => RawStartTime.StartsWith('#') || float.TryParse(RawStartTime, out _);

    IEnumerable<(string Name, string Value)> WrittenProperties =>
        RawProperties.Split('|', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries).Select(ToProperty);

    /// <summary>In seconds since the start of the set.</summary>
    internal float StartTime(PropertiesParameter para)
    {
        if (!RawStartTime.StartsWith('#')) return float.Parse(RawStartTime);

        string[] parts = RawStartTime[1..].Split(',');
        float offset = parts is [_, var later] ? float.Parse(later) : 0;
        return para.GetArgument(parts[0], 0f) + offset;
    }

    static (string Name, string Value) ToProperty(string written) =>
        written.Split('=', 2, StringSplitOptions.TrimEntries) is [var name, var value] ? (name, value) : (written, "");
}
