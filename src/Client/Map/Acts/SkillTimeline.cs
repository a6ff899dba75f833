namespace Skeln;

/// <summary>Act sets that follow one another, each at a time of its own.</summary>
public sealed class SkillTimeline : DataAsset
{
    public string skillName = "", id = "";

    public List<SkillTimelineItem> actSets = [];

    /// <summary>Orders the sets by their times, since a file may list them in any order.</summary>
    public void Sort() => actSets = [.. actSets.OrderBy(item => item.time)];

    protected override void OnLoaded() => Sort();
}

public sealed class SkillTimelineItem
{
    /// <summary>The name of the act set.</summary>
    public string actSetData = "";

    /// <summary>In seconds since the start of the timeline.</summary>
    public float time;

    /// <summary>When off, it is passed over.</summary>
    public bool enable = true;

    public List<ExternalArgPair> externalArgs = [];

    /// <summary>What the timeline was started with, and this entry's own arguments. Of two with the same name the entry's counts.</summary>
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
