namespace GameState;

/// <summary>Disconnects from the game server and ends the session.</summary>
public sealed class GSLogout : GSBase<HLNone>
{
    public override IYieldObject Prepare()
    {
        Prepared = true;
        return base.Prepare();
    }

    public override IYieldObject Enter()
    {
        // Disconnect first. Otherwise, more messages could be queued after the queue was cleared.
        GameServer.Disconnect();
        NetMsgMgr.ClearMsgQueue();
        MessageMgr.UnregisterMsg(LoginMgr.Listener);

        SessionManagers.LogOut();
        BILog.FTEStage = "";
        return base.Enter();
    }
}
