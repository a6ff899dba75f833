namespace Skeln.Act;

/// <summary>Starts other act sets, one after another. They go on by themselves.</summary>
public sealed class ActActSetTimeline(ActSet set, PropertiesParameter para) : Act(set, para)
{
    /// <summary>Of the sets. Those that come more than once play more than once.</summary>
    readonly string[] names = para.GetProperty("act_sets", Array.Empty<string>());

    /// <summary>Seconds between two of them.</summary>
    readonly float pause = para.GetProperty("time", .2f);

    readonly IReadOnlyDictionary<string, string> args = para.Arguments;

    float time;
    int next;

    public override bool Start() => names.Length > 0;

    public override bool Update(float deltaTime)
    {
        time += deltaTime;
        while (next < names.Length && time >= next * pause) ActMgr.StartActSet(names[next++], SCommon.GetUniqueName("ActSet_"), args);
        return next == names.Length;
    }
}
