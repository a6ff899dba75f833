namespace Skeln.Act;

/// <summary>Starts the act sets of a timeline, at most one per frame. They then run independently.</summary>
public sealed class ActActSetTimeline(ActSet set, PropertiesParameter para) : Act(set, para)
{
    readonly List<SkillTimelineItem> items = Load(para.GetProperty("asset_name", "")).Alive?.actSets ?? [];
    readonly IReadOnlyDictionary<string, string> args = para.Arguments;

    float time;
    int index;

    public override bool Start() => items.Count > 0;

    public override bool Update(float deltaTime)
    {
        if (time >= items[index].time)
        {
            var item = items[index++];
            if (item.enable)
                ActMgr.StartActSet(item.actSetData, SCommon.GetUniqueName("ActSet_"), item.GetExternalArgs(args));
            if (index == items.Count) return true;
        }

        time += deltaTime;
        return false;
    }

    static SkillTimeline? Load(string name) =>
        name == "" ? null : ResourceMgr.LoadResource<SkillTimeline>($"Assets/Res/Combat/Data/{name}.asset");
}
