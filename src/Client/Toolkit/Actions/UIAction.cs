namespace Skeln;

/// <summary>
/// An animation of one object, run by <see cref="UIActionMgr"/>. Run each action only once; to repeat it, run a clone that was made before
/// it started. It ends silently if its target is destroyed.
/// </summary>
public abstract class UIAction
{
    public string mName = "";
    public int mTag;

    protected SceneObject mObj = null!;

    bool hasStarted;
    bool isEnd;
    bool isPaused;
    bool unScaleTime;

    public bool IsEnd() => isEnd;

    public bool IsStart() => hasStarted;

    public SceneObject GetTarget() => mObj;

    public bool GetPause() => isPaused;

    /// <summary>A paused action neither starts nor advances.</summary>
    public void SetPause(bool pause) => isPaused = pause;

    /// <summary>
    /// Sets whether the action also runs while the game is paused. In a composite, only the setting of the outermost action counts.
    /// </summary>
    public void SetUnScaleTime(bool unscaled) => unScaleTime = unscaled;

    public float GetDeltaTime() => unScaleTime ? Clock.RealDelta : Clock.Delta;

    /// <summary>Does nothing if the action is paused.</summary>
    public void StartWithSceneObject(SceneObject target)
    {
        if (isPaused) return;

        mObj = target;
        isEnd = false;
        hasStarted = true;
        Begin();
    }

    /// <summary>False when the action is paused or its target is gone.</summary>
    public bool Update(float deltaTime)
    {
        if (isPaused) return false;
        if (mObj == null)
        {
            Stop();
            return false;
        }

        if (!isEnd) Advance(deltaTime);
        return true;
    }

    public void Stop() => isEnd = true;

    /// <summary>The copy is not paused and runs on game time.</summary>
    public virtual UIAction Clone()
    {
        var copy = (UIAction)MemberwiseClone();
        copy.isPaused = false;
        copy.unScaleTime = false;
        return copy;
    }

    protected virtual void Begin() { }

    protected virtual void Advance(float deltaTime) { }

    /// <summary>Unless the target is a rectangle, ends the action with a warning and returns false.</summary>
    protected bool RequireRect()
    {
        if (mObj.IsRect) return true;

        WarnOfMissing("RectTransform");
        Stop();
        return false;
    }

    protected static void WarnOfMissing(string components) => Log.Warning($"MoveTo Action Need {components} component.");
}

/// <summary>An action with a fixed duration. Its speed is constant unless it has an easing.</summary>
public abstract class UICostantAction(float duration) : UIAction
{
    float duration = duration;
    float curTime;

    public Ease Ease { get; init; } = Ease.Linear;

    public float GetDuration() => duration;

    public void SetDuration(float seconds) => duration = seconds;

    /// <summary>Applies the state at a progress from 0 to 1, or slightly outside if the easing overshoots.</summary>
    public abstract void Apply(float progress);

    protected override void Advance(float deltaTime)
    {
        curTime = Math.Min(curTime + deltaTime, duration);
        if (curTime >= duration) Stop();
        Apply(duration > 0 ? Ease.At(curTime / duration) : 1);
    }
}

public class DelayAction(float time) : UICostantAction(time)
{
    public override void Apply(float progress) { }
}

public sealed class EmptyAnimation(float time) : DelayAction(time);

/// <summary>Calls back one update after it was started. Put it last in a sequence to be notified of the end.</summary>
public sealed class CallFunc(Action? call = null) : UIAction
{
    public Action? mCallBack = call;

    protected override void Advance(float deltaTime)
    {
        Stop();
        mCallBack?.Invoke();
    }
}
