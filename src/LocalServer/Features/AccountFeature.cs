namespace LocalServer;

/// <summary>Lists the ways to sign in to an account, and unlinks passports from it.</summary>
sealed class AccountFeature(World world, SignInFeature signIn)
{
    /// <summary>
    /// Describes an account, but only to its owner. A device id is all it takes to sign in, so it isn't sent to any other device.
    /// </summary>
    public AccountAck DescribeAccount(Player player, AccountReq request)
    {
        var account = player.Account;
        if (request.accountId != account.Id) return new AccountAck { errCode = ErrCodePfAuthFailed };

        // The device uses either its own account or a passport.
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

    /// <summary>
    /// Unlinks a passport from the account if the request contains a valid proof of it. The sign-in that created the account can't be
    /// removed.
    /// </summary>
    public AccountUnlinkAck Unlink(Player player, AccountUnlinkReq request)
    {
        var links = player.Account.Links;
        string? name = signIn.Check(request.toUserType, request.toUserName, request.toPassword);
        if (name == null || links.GetValueOrDefault(request.toUserType) != name) return ErrCodeWrongParam;

        links.Remove(request.toUserType);
        return new();
    }
}
