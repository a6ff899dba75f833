namespace Skeln.Act;

/// <summary>A running act set. Starts each act at its time or event. The game has no acts that wait for an event.</summary>
public sealed class ActSet(string cookie, ActSetData data, PropertiesParameter para)
{
    /// <summary>The acts that start at a fixed time, in order.</summary>
    readonly (float Time, ActData Act)[] timeline =
    [
        .. from act in data.AllActData
           where act.StartEvent == null
           let time = act.StartTime(para)
           orderby time
           select (time, act),
    ];

    /// <summary>The acts that are started by an event, by the event's name.</summary>
    readonly ILookup<string, ActData> actsByEvent = data.AllActData.Where(act => act.StartEvent != null).ToLookup(act => act.StartEvent!);

    /// <summary>Remaining number of times that each event will be triggered, if known.</summary>
    readonly Dictionary<string, int> eventsLeft = [];

    readonly List<Act> actionList = [];
    int nextCreateIndex;

    /// <summary>The caller's key for this act set.</summary>
    public string Cookie => cookie;

    /// <inheritdoc cref="ActSetData.SCType"/>
    public SpeedControlType TimeType => data.SCType;

    /// <summary>In seconds.</summary>
    public float LiveTime { get; private set; }

    public bool IsCanceled { get; private set; }

    public bool ShouldEnded => nextCreateIndex == timeline.Length && actionList.Count == 0 && !IsWaiting;

    bool IsWaiting => !IsCanceled && actsByEvent.Any(acts => eventsLeft.GetValueOrDefault(acts.Key, 1) > 0);

    public void Update(float deltaTime)
    {
        for (int i = actionList.Count - 1; i >= 0; i--)
            if (actionList[i].Update(deltaTime)) EndAct(i);

        LiveTime += deltaTime;
        while (nextCreateIndex < timeline.Length && timeline[nextCreateIndex].Time <= LiveTime)
            StartAct(timeline[nextCreateIndex++].Act);
    }

    /// <inheritdoc cref="ActMgr.TriggerEvent"/>
    public void TriggerEvent(string eventName, IReadOnlyDictionary<string, string>? args)
    {
        if (args != null) para.Add(args);
        if (eventsLeft.TryGetValue(eventName, out int left)) eventsLeft[eventName] = left - 1;
        foreach (var act in actsByEvent[eventName]) StartAct(act);
    }

    /// <inheritdoc cref="ActMgr.SetTriggerEventMaxCount"/>
    public void SetTriggerEventMaxCount(string eventName, int count) => eventsLeft[eventName] = count;

    /// <summary>
    /// Running acts finish unless they are marked with <see cref="ActData.StopWhenCancel"/>. New ones only start if they are marked with
    /// <see cref="ActData.CreateWhenCanceled"/>.
    /// </summary>
    public void Cancel()
    {
        IsCanceled = true;
        for (int i = actionList.Count - 1; i >= 0; i--)
            if (actionList[i].StopWhenCancel) EndAct(i);
    }

    /// <summary>Ends all acts immediately.</summary>
    public void End()
    {
        IsCanceled = true;
        nextCreateIndex = timeline.Length;
        while (actionList.Count > 0) EndAct(actionList.Count - 1);
    }

    void StartAct(ActData entry)
    {
        if (IsCanceled && !entry.CreateWhenCanceled) return;

        var act = ActMgr.CreateAct(this, entry, para);
        if (act.Start())
            actionList.Add(act);
        else
            act.End();
    }

    void EndAct(int index)
    {
        var act = actionList[index];
        actionList.RemoveAt(index);
        act.End();
    }
}
