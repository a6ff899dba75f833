namespace Skeln;

/// <summary>An action made up of others, which are removed when they end.</summary>
public abstract class CompositeAction(UIAction[] children) : UIAction
{
    protected List<UIAction> mActionList = [.. children];

    public void AddAction(UIAction action) => mActionList.Add(action);

    /// <summary>Number of children that haven't ended yet, including the running one.</summary>
    public int GetLastActionCount() => mActionList.Count;

    public override UIAction Clone()
    {
        var copy = (CompositeAction)base.Clone();
        copy.mActionList = mActionList.ConvertAll(child => child.Clone());
        return copy;
    }
}

/// <summary>Runs actions one after another. Each starts when the previous one ends, and advances from the next frame on.</summary>
public sealed class Sequence(params UIAction[] children) : CompositeAction(children)
{
    protected override void Advance(float deltaTime)
    {
        if (mActionList is [var first, ..] && first.IsStart())
        {
            first.Update(deltaTime);
            if (first.IsEnd()) mActionList.RemoveAt(0);
        }

        if (mActionList.Count == 0)
            Stop();
        else if (!mActionList[0].IsStart())
            mActionList[0].StartWithSceneObject(mObj);
    }
}

/// <summary>Runs actions at the same time until the longest has ended.</summary>
public sealed class Together(params UIAction[] children) : CompositeAction(children)
{
    protected override void Advance(float deltaTime)
    {
        bool started = false;
        foreach (var child in mActionList)
        {
            if (child.IsStart()) continue;

            child.StartWithSceneObject(mObj);
            started = true;
        }

        if (started) return;

        for (int i = 0; i < mActionList.Count; i++) mActionList[i].Update(deltaTime);
        mActionList.RemoveAll(child => child.IsEnd());
        if (mActionList.Count == 0) Stop();
    }
}

/// <summary>Runs an action <paramref name="count"/> times. A negative count repeats it forever.</summary>
public sealed class Repeat(UIAction action, int count) : UIAction
{
    /// <summary>Cloned for each further round.</summary>
    readonly UIAction template = action.Clone();

    UIAction round = action;
    int roundsLeft = count;

    public override UIAction Clone()
    {
        var copy = (Repeat)base.Clone();
        copy.round = round.Clone();
        return copy;
    }

    protected override void Begin()
    {
        if (roundsLeft == 0) Stop();
    }

    protected override void Advance(float deltaTime)
    {
        if (!round.IsStart())
        {
            round.StartWithSceneObject(mObj);
            return;
        }

        round.Update(deltaTime);
        if (!round.IsEnd()) return;

        if (roundsLeft > 0) roundsLeft--;
        if (roundsLeft == 0)
        {
            Stop();
            return;
        }

        round = template.Clone();
        round.StartWithSceneObject(mObj);
    }
}

/// <summary>Runs <paramref name="source"/> as long as <paramref name="boundTo"/>, which runs separately, hasn't ended.</summary>
public sealed class BindAction(UIAction source, UIAction? boundTo) : UIAction
{
    protected override void Begin()
    {
        if (boundTo == null) Stop();
        source.StartWithSceneObject(mObj);
    }

    protected override void Advance(float deltaTime)
    {
        if (boundTo?.IsEnd() == false && !source.IsEnd())
        {
            source.Update(deltaTime);
            return;
        }

        source.Stop();
        Stop();
    }
}
