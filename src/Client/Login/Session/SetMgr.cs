namespace Logic;

public sealed class SetMgr : SessionIns<SetMgr>
{
    /// <summary>Whether the account window was opened for linking the account, not for switching to another one.</summary>
    public bool isBinded;
}
