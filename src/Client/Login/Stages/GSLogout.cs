namespace GameState;

/// <summary>Takes the session down, so that the next login finds nothing of this player.</summary>
public sealed class GSLogout : GSBase<HLNone>
{
    public override IYieldObject Prepare()
    {
        Prepared = true;
        return base.Prepare();
    }

    public override IYieldObject Enter()
    {
        // First of all, or a notice under way would reach the next session.
        GameServer.Disconnect();
        NetMsgMgr.ClearMsgQueue();
        MessageMgr.UnregisterMsg(LoginMgr.Listener);

        SessionManagers.LogOut();
        BILog.FTEStage = "";
        return base.Enter();
    }
}
