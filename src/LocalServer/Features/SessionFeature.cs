namespace LocalServer;

/// <summary>The small things that every session asks for: the time, the account, the server's age and its switches.</summary>
sealed class SessionFeature(World world, SignInFeature signIn)
{
    public HeartBeatAck Beat(Session session, HeartBeatReq request) =>
        new() { clientTS = request.clientTS, serverTS = world.NowMilliseconds };

    public FunctionSwitchAck ListSwitches(Session session, FunctionSwitchReq request) =>
        new() { mergeAD = (int)Game.Config.MetaConfig.MergeNOADType };

    /// <summary>Describes an account to its owner only. A device signs in with its id alone, so no other device is told it.</summary>
    public AccountAck DescribeAccount(Player player, AccountReq request)
    {
        var account = player.Account;
        if (request.accountId != account.Id) return new AccountAck { errCode = ErrCodePfAuthFailed };

        // The device plays with its own account, or with a passport.
        string device = player.Session!.Device;
        bool isFirstDevice = device == account.UserName;
        string inUse = isFirstDevice ? device : $"{world.Shared.Peek<Passports>().Of(device)?.Id}";

        var signIns = account.Links.Select(link => Describe(link.Key, link.Value)).ToList();
        if (isFirstDevice || account.UserType != AuthFeature.Anonymous)
            signIns.Add(Describe(account.UserType, account.UserName));
        return new AccountAck { accountInfo = new AccountInfo { accountID = account.Id, accounts = signIns } };

        cspb.Account Describe(string channel, string name) =>
            new() { userType = channel, userName = name, lastLogin = name == inUse ? player.NowSeconds : 0 };
    }

    /// <summary>Takes a passport off the account, for who can show it. The sign-in that the account began with stays.</summary>
    public AccountUnlinkAck Unlink(Player player, AccountUnlinkReq request)
    {
        var links = player.Account.Links;
        string? name = signIn.Check(request.toUserType, request.toUserName, request.toPassword);
        if (name == null || links.GetValueOrDefault(request.toUserType) != name) return ErrCodeWrongParam;

        links.Remove(request.toUserType);
        return new();
    }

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
