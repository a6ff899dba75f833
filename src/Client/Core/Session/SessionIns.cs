namespace THelper;

/// <summary>
/// A manager or data holder that lives as long as a session. On logout, it is released along with its event, message and frame callbacks,
/// and the next use creates a new one. Always access it as <c>X.I</c>, and don't store the reference.
/// </summary>
public abstract class SessionIns<T> : Ins<T>, ISessionIns where T : SessionIns<T>, new()
{
    void ISessionIns.End() => OnSessionEnd();
    void ISessionIns.LetGo() => ClearInstance();

    /// <summary>Releases anything outside the instance, such as scene objects and timers. All other managers still exist.</summary>
    protected virtual void OnSessionEnd() { }

    protected sealed override void OnCreated() => Sessions.Join(this);
}

interface ISessionIns
{
    void End();
    void LetGo();
}
