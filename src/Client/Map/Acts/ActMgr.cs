namespace Skeln.Act;

/// <summary>
/// Plays act sets: timelines of effects, sounds and animations on the map. The caller provides a key for each, the cookie. Starting another
/// act set with the same cookie cancels the previous one.
/// </summary>
public static class ActMgr
{
    static readonly Dictionary<string, Func<ActSet, PropertiesParameter, Act>> kinds = new()
    {
        [nameof(ActSound)] = (set, para) => new ActSound(set, para),
        [nameof(ActAnimation)] = (set, para) => new ActAnimation(set, para),
        [nameof(ActEffect)] = (set, para) => new ActEffect(set, para),
        [nameof(ActAreaEffect)] = (set, para) => new ActAreaEffect(set, para),
        [nameof(ActTrackEffect)] = (set, para) => new ActTrackEffect(set, para),
        [nameof(ActLinkEffect)] = (set, para) => new ActLinkEffect(set, para),
        [nameof(ActLightningChain)] = (set, para) => new ActLightningChain(set, para),
        [nameof(ActActSetTimeline)] = (set, para) => new ActActSetTimeline(set, para),
    };

    static readonly Dictionary<string, ActSetData> actSetDataMap = [];

    /// <summary>All running act sets, including those whose cookie is now used by a newer one.</summary>
    static readonly List<ActSet> running = [];

    static readonly Dictionary<string, ActSet> byCookie = [];

    /// <summary>
    /// Plays a sound. The arguments are the ids to choose from ("12,13"), whether the sound is positional, and its volume. The game ignores
    /// the last two.
    /// </summary>
    public static Action<string, bool, float>? ActSoundPlay { get; private set; }

    public static IReadOnlyCollection<string> AllActSetNames => actSetDataMap.Keys;

    public static int RunningCount => running.Count;

    /// <summary>Lists the effect templates of an act set, each followed by "#".</summary>
    public static string GetAllTemplates(string name) => string.Concat(
        from act in actSetDataMap.GetValueOrDefault(name)?.AllActData ?? []
        from property in act.Properties
        where property.Key is "template" or "main_template" or "sub_template"
        select $"{property.Value}#");

    public static void Init(string actFilterPath, Action<string, bool, float> soundPlay)
    {
        ActSoundPlay = soundPlay;
        actSetDataMap.Clear();
        foreach (var data in ResourceMgr.LoadResource<ActAssetFilter>(actFilterPath).Alive?.assets ?? [])
            Add(data);
    }

    public static void DeInit()
    {
        foreach (var set in running) set.End();
        running.Clear();
        byCookie.Clear();
        actSetDataMap.Clear();
        ActSoundPlay = null;
    }

    /// <summary>Runs once per frame. If an act set throws an exception, it is removed and the others continue.</summary>
    public static void Update(float deltaTime)
    {
        for (int i = running.Count - 1; i >= 0; i--)
        {
            var set = running[i];
            if (Advance(set, deltaTime)) continue;

            running.RemoveAt(i);
            if (byCookie.GetValueOrDefault(set.Cookie) == set) byCookie.Remove(set.Cookie);
        }
    }

    /// <summary>Starts an act set. The acts with the start time 0 start immediately.</summary>
    /// <param name="args">Usually "source" and "target", with the names of actors.</param>
    /// <returns>False if the act set doesn't exist. The one running with the same cookie then continues.</returns>
    public static bool StartActSet(string name, string cookie, IReadOnlyDictionary<string, string> args)
    {
        if (actSetDataMap.GetValueOrDefault(name) is not { } data) return false;

        CancelActSet(cookie);
        var set = new ActSet(cookie, data, new PropertiesParameter(args));
        running.Add(set);
        byCookie[cookie] = set;
        Advance(set, 0);
        return true;
    }

    public static void CancelActSet(string cookie)
    {
        if (byCookie.Remove(cookie, out var set)) set.Cancel();
    }

    /// <summary>Triggers an event, which starts the acts that wait for it.</summary>
    /// <param name="args">Arguments for the acts that start from now on. They replace earlier ones of the same name.</param>
    public static void TriggerEvent(string cookie, string eventName, IReadOnlyDictionary<string, string>? args = null) =>
        byCookie.GetValueOrDefault(cookie)?.TriggerEvent(eventName, args);

    /// <summary>Sets how many times the event will be triggered. Without this, the act set waits for more until it is cancelled.</summary>
    public static void SetTriggerEventMaxCount(string cookie, string eventName, int count) =>
        byCookie.GetValueOrDefault(cookie)?.SetTriggerEventMaxCount(eventName, count);

    /// <summary>Registers an act set by its name. Removes acts that are disabled or invalid.</summary>
    internal static void Add(ActSetData data)
    {
        data.AllActData.RemoveAll(act => !act.Enable || !Validate(act, data.Name));
        actSetDataMap[data.Name] = data;
    }

    internal static Act CreateAct(ActSet set, ActData entry, PropertiesParameter para)
    {
        para.CurrentRefActData = entry;
        return kinds[entry.type](set, para);
    }

    /// <summary>Returns false when the act set is over.</summary>
    static bool Advance(ActSet set, float deltaTime)
    {
        try
        {
            set.Update(deltaTime);
        }
        catch (Exception e)
        {
            D.Error("UpdateMain Exception {0}", e);
            set.End();
        }

        return !set.ShouldEnded;
    }

    /// <summary>Logs errors in an act. Returns false if it can't be played.</summary>
    static bool Validate(ActData act, string setName)
    {
        if (!kinds.ContainsKey(act.type))
        {
            D.Error("Invalid act in '{0}', unkown act type: {1}.", setName, act.type);
            return false;
        }

        if (act.RawStartTime == "")
        {
            D.Error("Invalid act in '{0}', empty start time.", setName);
            return false;
        }

        foreach (string name in act.RepeatedProperties)
            D.Error("Duplication act property, ActSet = {0}, ActData = {1}, Property = {2}", setName, act.type, name);
        foreach (var (name, value) in act.Properties)
        {
            if (value == "#")
                D.Error("Invalid external property in '{0}', name = {1}, value = {2}", setName, name, value);
        }

        return true;
    }
}
