namespace Logic;

public sealed class SetMgr : SessionIns<SetMgr>
{
    /// <summary>The player came to the account window to bind the account, not to switch it.</summary>
    public bool isBinded;
}
