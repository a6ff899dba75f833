namespace THelper;

/// <summary>
/// A manager or data holder that lives as long as a session. The logout lets it go together with all that it listens to, and the next
/// use makes a new one: nothing of a player needs clearing. Reach it as <c>X.I</c> each time, and never keep it.
/// </summary>
public abstract class SessionIns<T> : Ins<T>, ISessionIns where T : SessionIns<T>, new()
{
    void ISessionIns.End() => OnSessionEnd();
    void ISessionIns.LetGo() => LetGo();

    /// <summary>Lets go what it holds outside itself: scene objects, pictures, static events. All other managers are still there.</summary>
    protected virtual void OnSessionEnd() { }

    protected sealed override void OnMade() => Sessions.Join(this);
}

interface ISessionIns
{
    void End();
    void LetGo();
}
