namespace Skeln;

/// <summary>A sequence of act sets, each with its own start time.</summary>
public sealed class SkillTimeline : DataAsset
{
    public string skillName = "", id = "";

    public List<SkillTimelineItem> actSets = [];

    /// <summary>Sorts the act sets by time, since files can list them in any order.</summary>
    public void Sort() => actSets = [.. actSets.OrderBy(item => item.time)];

    protected override void OnLoaded() => Sort();
}

public sealed class SkillTimelineItem
{
    /// <summary>The name of the act set.</summary>
    public string actSetData = "";

    /// <summary>In seconds since the start of the timeline.</summary>
    public float time;

    /// <summary>If false, the act set is skipped.</summary>
    public bool enable = true;

    public List<ExternalArgPair> externalArgs = [];

    /// <summary>Combines the timeline's arguments with those of this item, which take precedence.</summary>
    public Dictionary<string, string> GetExternalArgs(IReadOnlyDictionary<string, string> given)
    {
        Dictionary<string, string> args = new(given);
        foreach (var pair in externalArgs) args[pair.name] = pair.value;
        return args;
    }
}

public sealed class ExternalArgPair
{
    public string name = "", value = "";
}
