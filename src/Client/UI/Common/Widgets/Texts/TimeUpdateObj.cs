namespace UI;

/// <summary>Keeps its object in sight until a time of the server's clock.</summary>
public sealed class TimeUpdateObj : Component
{
    long endTime;
    Action? callBack;

    /// <summary>A time that is over hides the object without calling back.</summary>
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
