namespace LocalServer;

/// <summary>The small things that every session asks for: the time, the account, the server's age and its switches.</summary>
sealed class SessionFeature(World world)
{
    public HeartBeatAck Beat(Session session, HeartBeatReq request) =>
        new() { clientTS = request.clientTS, serverTS = world.Now.ToUnixTimeMilliseconds() };

    public FunctionSwitchAck ListSwitches(Session session, FunctionSwitchReq request) => new() { mergeAD = (int)Game.Config.MetaConfig.MergeNOADType };

    /// <summary>Only to its owner, since the user name is what signs in.</summary>
    public AccountAck DescribeAccount(Player player, AccountReq request)
    {
        var account = player.Account;
        if (request.accountId != account.Id) return new AccountAck { errCode = ErrCodePfAuthFailed };

        var signIn = new cspb.Account { userType = account.UserType, userName = account.UserName, lastLogin = player.NowSeconds };
        return new AccountAck { accountInfo = new AccountInfo { accountID = account.Id, accounts = [signIn] } };
    }

    /// <summary>An account here has one sign-in, without which nobody could enter it again.</summary>
    public AccountUnlinkAck Unlink(Player player, AccountUnlinkReq request) => new() { errCode = ErrCodeWrongParam };

    public void OnLoggedIn(Player player, LoggedIn _)
    {
        var opening = world.Shared.Get<Opening>();
        opening.Milliseconds ??= player.NowMilliseconds;
        player.Send(new ServerInfoNtf { FirstOpenTime = opening.Milliseconds.Value });
    }
}

/// <summary>The server counts as opened by its first login.</summary>
sealed class Opening
{
    public long? Milliseconds { get; set; }
}
