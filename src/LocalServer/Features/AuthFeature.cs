namespace LocalServer;

/// <summary>Turns a device id into an account and a token, and lists the servers.</summary>
sealed class AuthFeature(World world)
{
    /// <summary>The only kind of sign-in that can be checked here; the others need their providers.</summary>
    public const string Anonymous = "anonymous";

    /// <summary>New players are sent to the first.</summary>
    public List<Server> Servers { get; } =
    [
        new() { serverID = 1, name = "Home", status = ServerStatus.Ready, playerNums = PlayerNumsState.PlayerNumsNormal },
    ];

    public AuthAck Authorize(Session session, AuthReq request)
    {
        if (SignIn(request.userType, request.userName) is not { } account) return new AuthAck { errCode = ErrCodePfAuthFailed };

        return new AuthAck
        {
            accountID = account.Id,
            accessToken = account.Token,
            expireTs = account.TokenExpiry.ToUnixTimeSeconds(),
            type = account.UserType,
            servers = Listed(),
            recommandServer = Servers[0].serverID,
            characters = [.. Known(account).Select(ToCharacter)],
        };
    }

    public UpdateTokenAck RenewToken(Session session, UpdateTokenReq request) => SignIn(request.userType, request.userName) is { } account
        ? new UpdateTokenAck { accountID = account.Id, accessToken = account.Token, expireTs = account.TokenExpiry.ToUnixTimeSeconds() }
        : new UpdateTokenAck { errCode = ErrCodePfAuthFailed };

    public ServersAck ListServers(Session session, ServersReq request) => new() { servers = Listed() };

    public bool IsUnderMaintenance(Server server) => server.maintainEndTs > world.Now.ToUnixTimeMilliseconds();

    // A client that waits for the end of a maintenance watches the status.
    List<Server> Listed()
    {
        var listed = Servers.ConvertAll(server => server.Copy());
        foreach (var server in listed.Where(IsUnderMaintenance)) server.status = ServerStatus.Test;
        return listed;
    }

    Account? SignIn(string userType, string userName)
    {
        if (userType != Anonymous || userName == "") return null;

        var account = world.Accounts.Open(userType, userName);
        account.RenewToken(world.Now);
        return account;
    }

    /// <summary>One whose file is lost for good leaves the account when it is looked for.</summary>
    List<CharacterEntry> Known(Account account)
    {
        foreach (var entry in account.Characters) world.TryFindPlayer(entry.PlayerId);
        return account.Characters;
    }

    Character ToCharacter(CharacterEntry entry)
    {
        var character = new Character { playerID = entry.PlayerId, serverID = entry.ServerId, lastLogin = entry.LastLogin };
        var info = world.TryFindPlayer(entry.PlayerId)?.Describe().unifyInfo ?? new UnifyPlayerInfo { head = new() };
        character.meta = new CharacterMeta
        {
            name = info.head.name,
            head = info.head,
            cityLvl = info.cityLevel,
            power = info.powers.Sum(power => power.val),
        };
        return character;
    }
}
