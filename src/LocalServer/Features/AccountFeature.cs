namespace LocalServer;

/// <summary>Shows players the ways to sign in to their account, and takes passports off it.</summary>
sealed class AccountFeature(World world, SignInFeature signIn)
{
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

    /// <summary>Takes a passport off the account, for a player who can show it. The sign-in that the account began with stays.</summary>
    public AccountUnlinkAck Unlink(Player player, AccountUnlinkReq request)
    {
        var links = player.Account.Links;
        string? name = signIn.Check(request.toUserType, request.toUserName, request.toPassword);
        if (name == null || links.GetValueOrDefault(request.toUserType) != name) return ErrCodeWrongParam;

        links.Remove(request.toUserType);
        return new();
    }
}
