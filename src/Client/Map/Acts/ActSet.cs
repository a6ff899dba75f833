namespace Skeln.Act;

/// <summary>An act set that runs. It starts each of its acts in time, and ends when none is left.</summary>
public sealed class ActSet(string cookie, ActSetData data, PropertiesParameter para)
{
    readonly (float Time, ActData Act)[] timeline =
        [.. data.AllActData.Select(act => (act.StartTime(para), act)).OrderBy(entry => entry.Item1)];

    readonly List<Act> mActionList = [];
    int mNextCreateIndex;

    /// <summary>The key under which it can be canceled.</summary>
    public string Cookie => cookie;

    /// <summary>In seconds.</summary>
    public float LiveTime { get; private set; }

    public bool IsCanceled { get; private set; }

    public bool ShouldEnded => mNextCreateIndex == timeline.Length && mActionList.Count == 0;

    public void Update(float deltaTime)
    {
        for (int i = mActionList.Count - 1; i >= 0; i--)
            if (mActionList[i].Update(deltaTime)) EndAct(i);

        LiveTime += deltaTime;
        while (mNextCreateIndex < timeline.Length && timeline[mNextCreateIndex].Time <= LiveTime) StartAct(timeline[mNextCreateIndex++].Act);
    }

    /// <summary>What began may go on to its end, unless it is marked to stop. Nothing more begins but what is meant for this.</summary>
    public void Cancel()
    {
        IsCanceled = true;
        for (int i = mActionList.Count - 1; i >= 0; i--)
            if (mActionList[i].StopWhenCancel) EndAct(i);
    }

    /// <summary>Everything that it shows goes at once.</summary>
    public void End()
    {
        mNextCreateIndex = timeline.Length;
        while (mActionList.Count > 0) EndAct(mActionList.Count - 1);
    }

    void StartAct(ActData entry)
    {
        if (IsCanceled && !entry.CreateWhenCanceled) return;

        var act = ActMgr.CreateAct(this, entry, para);
        if (act.Start())
            mActionList.Add(act);
        else
            act.End();
    }

    void EndAct(int index)
    {
        var act = mActionList[index];
        mActionList.RemoveAt(index);
        act.End();
    }
}
