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

    /// <summary>Default speed type for the animations.</summary>
    public SpeedControlType SCType;

    public List<ActData> AllActData = [];
}

/// <summary>One step of an act set.</summary>
public sealed class ActData
{
    /// <summary>The class of the act.</summary>
    public string type = "";

    /// <summary>If false, the act is skipped.</summary>
    public bool Enable = true;

    /// <summary>
    /// When the act starts, in seconds since the start of the act set or since a time given by the caller: ".3", "#hit", "#hit,.1".
    /// Anything else is the name of an event, triggered with <see cref="ActMgr.TriggerEvent"/>.
    /// </summary>
    public string RawStartTime = "0";

    /// <summary>Whether the act ends immediately if its act set is cancelled.</summary>
    public bool StopWhenCancel;

    /// <summary>Whether the act starts even if its act set has been cancelled.</summary>
    public bool CreateWhenCanceled;

    /// <summary>
    /// Parameters of the act, such as "template=Effects/dazed.template | time=2". Values that begin with "#" are provided by the caller.
    /// </summary>
    public string RawProperties = "";

    /// <summary>When a name is repeated, its first value counts.</summary>
    internal Dictionary<string, string> Properties => field ??= WrittenProperties.DistinctBy(property => property.Name).ToDictionary();

    internal IEnumerable<string> RepeatedProperties =>
        WrittenProperties.GroupBy(property => property.Name).Where(written => written.Count() > 1).Select(written => written.Key);

    /// <summary>The event that starts the act; null if the act starts at a fixed time.</summary>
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
