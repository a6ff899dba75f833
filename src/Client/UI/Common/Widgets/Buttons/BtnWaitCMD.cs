namespace UI;

/// <summary>A mark that is shown while a window waits for the server.</summary>
public sealed class BtnWaitCMD : Component
{
    const float HideDelay = .2f;

    Type? awaited;

    public bool IsWaiting => awaited != null && MessageMgr.IsAnswerPending(awaited);

    /// <summary>Shows the mark until a message of that type arrives or the game has reconnected.</summary>
    public void InitMgr<T>() where T : IMessage
    {
        awaited = typeof(T);
        SceneObject.Active = true;
        StopListening();
        MessageMgr.RegisterMsg<T>(this, _ => NTimer.CountDown(HideDelay, End));
        EventMgr.RegisterEvent(TEventType.ReconnectSuccess, End, this);
    }

    protected override void OnDisable() => StopListening();

    void End() => this.Alive?.SceneObject.Active = false;

    void StopListening()
    {
        MessageMgr.UnregisterMsg(this);
        EventMgr.UnregisterEvent(this);
    }
}
