namespace Skeln.Act;

/// <summary>
/// Plays act sets: what is seen and heard of a blow, a skill, a death or a victory on the map. Each runs under a key of the caller's, the
/// cookie; a new one under the same key cancels the one before.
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

    /// <summary>All running sets, even those whose cookie a newer one has taken over.</summary>
    static readonly List<ActSet> running = [];

    static readonly Dictionary<string, ActSet> byCookie = [];

    /// <summary>Plays a sound. It gets the sound's ids, whether it comes from a place, and its volume.</summary>
    public static Action<string, bool, float>? ActSoundPlay { get; private set; }

    public static IReadOnlyCollection<string> AllActSetNames => actSetDataMap.Keys;

    public static int RunningCount => running.Count;

    /// <summary>The templates that a set shows, each followed by "#"; empty for a set that isn't there.</summary>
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

    /// <summary>Called every frame. A set that fails is dropped, and the others go on.</summary>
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

    /// <summary>Starts a set of acts. The first ones begin at once, since their actors may be gone in the next frame.</summary>
    /// <param name="args">Usually "source" and "target": the names of actors.</param>
    /// <returns>False when there is no such set; whatever runs under the cookie then goes on.</returns>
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

    /// <summary>Tells the set under that key that something has happened: what waits for it begins.</summary>
    /// <param name="args">Take the place of those that the set was started with.</param>
    public static void TriggerEvent(string cookie, string eventName, IReadOnlyDictionary<string, string>? args = null) =>
        byCookie.GetValueOrDefault(cookie)?.TriggerEvent(eventName, args);

    /// <summary>How often the event will come. A set that isn't told goes on waiting for more until it is canceled.</summary>
    public static void SetTriggerEventMaxCount(string cookie, string eventName, int count) =>
        byCookie.GetValueOrDefault(cookie)?.SetTriggerEventMaxCount(eventName, count);

    /// <summary>Makes a set known by its name, without the acts that can't be played.</summary>
    internal static void Add(ActSetData data)
    {
        data.AllActData.RemoveAll(act => !act.Enable || !Examine(act, data.Name));
        actSetDataMap[data.Name] = data;
    }

    internal static Act CreateAct(ActSet set, ActData entry, PropertiesParameter para)
    {
        para.CurrentRefActData = entry;
        return kinds[entry.type](set, para);
    }

    /// <summary>False when it is over.</summary>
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

    /// <summary>Logs whatever is wrong with an act. False when it can't be played.</summary>
    static bool Examine(ActData act, string setName)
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
