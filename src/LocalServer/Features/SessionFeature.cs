namespace LocalServer;

/// <summary>Tells clients the time, the server's age and its switches.</summary>
sealed class SessionFeature(World world)
{
    public HeartBeatAck Heartbeat(Session session, HeartBeatReq request) =>
        new() { clientTS = request.clientTS, serverTS = world.NowMilliseconds };

    public FunctionSwitchAck ListSwitches(Session session, FunctionSwitchReq request) =>
        new() { mergeAD = (int)Game.Config.MetaConfig.MergeNOADType };

    public void OnLoggedIn(Player player, LoggedIn _)
    {
        var opening = world.Shared.Get<Opening>();
        opening.Milliseconds ??= player.NowMilliseconds;
        player.Send(new ServerInfoNtf { FirstOpenTime = opening.Milliseconds.Value });
    }
}

/// <summary>When the server was opened, which is the time of the first login.</summary>
sealed class Opening
{
    public long? Milliseconds { get; set; }
}
