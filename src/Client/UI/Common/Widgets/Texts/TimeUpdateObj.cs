namespace UI;

/// <summary>Keeps its object visible until a given server time.</summary>
public sealed class TimeUpdateObj : Component
{
    long endTime;
    Action? callBack;

    /// <summary>If the time has already passed, hides the object without calling back.</summary>
    public void InitEndTime(long endTime, Action? CallBack = null)
    {
        SceneObject.Active = GameTime.Time < endTime;
        if (SceneObject.Active)
        {
            this.endTime = endTime;
            callBack = CallBack;
        }
    }

    protected override void OnEnable() => FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, Tick);

    protected override void OnDisable() => FrameUpdateMgr.UnregisterPerSecondFunListUpdate(this);

    void Tick(float deltaTime)
    {
        if (GameTime.Time < endTime) return;

        SceneObject.Active = false;
        callBack?.Invoke();
    }
}
