namespace GameState;

/// <summary>Ends the session, so that nothing of this player is left for the next login.</summary>
public sealed class GSLogout : GSBase<HLNone>
{
    public override IYieldObject Prepare()
    {
        Prepared = true;
        return base.Prepare();
    }

    public override IYieldObject Enter()
    {
        // Disconnect first. Otherwise, a notice that is still on its way would reach the next session.
        GameServer.Disconnect();
        NetMsgMgr.ClearMsgQueue();
        MessageMgr.UnregisterMsg(LoginMgr.Listener);

        SessionManagers.LogOut();
        BILog.FTEStage = "";
        return base.Enter();
    }
}
