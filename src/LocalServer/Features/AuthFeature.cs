using Game.Config;

namespace LocalServer;

/// <summary>Exchanges a device id, or the proof of a passport, for an account and a token, and lists the servers.</summary>
sealed class AuthFeature(World world, SignInFeature signIn)
{
    public const string Anonymous = "anonymous";

    /// <summary>Channels for signing in with a passport.</summary>
    public static readonly string[] Channels = ["googleplusv3", "facebook"];

    /// <summary>The servers to choose from. New players are sent to the first one.</summary>
    public List<Server> Servers { get; } =
    [
        new()
        {
            serverID = World.HomeServerId,
            name = "LC_Server_home",
            status = ServerStatus.Ready,
            playerNums = PlayerNumsState.PlayerNumsNormal,
        },
    ];

    public AuthAck Authorize(Session session, AuthReq request)
    {
        if (SignIn(request.userType, request.userName, request.password) is not { } account)
            return new AuthAck { errCode = ErrCodePfAuthFailed };

        if (request.cInfo is { openUDID: { Length: > 0 } device }) RememberPassport(device, request);
        return new AuthAck
        {
            accountID = account.Id,
            accessToken = account.Token,
            expireTs = account.TokenExpiry.ToUnixTimeSeconds(),
            type = request.userType,
            servers = CurrentServers(),
            recommandServer = Servers[0].serverID,
            characters = [.. LoadCharacters(account).Select(ToCharacter)],
        };
    }

    public UpdateTokenAck RenewToken(Session session, UpdateTokenReq request) =>
        SignIn(request.userType, request.userName, request.password) is { } account
            ? new() { accountID = account.Id, accessToken = account.Token, expireTs = account.TokenExpiry.ToUnixTimeSeconds() }
            : new() { errCode = ErrCodePfAuthFailed };

    public ServersAck ListServers(Session session, ServersReq request) => new() { servers = CurrentServers() };

    public bool IsUnderMaintenance(Server server) => server.maintainEndTs > world.NowMilliseconds;

    /// <summary>
    /// Returns the servers as clients see them now. Clients check the status while players wait for the end of a maintenance.
    /// </summary>
    List<Server> CurrentServers()
    {
        var listed = Servers.ConvertAll(server => server.Copy());
        foreach (var server in listed.Where(IsUnderMaintenance)) server.status = ServerStatus.Test;
        return listed;
    }

    void RememberPassport(string device, AuthReq request)
    {
        long? passport = request.userType == Anonymous
            ? null
            : long.Parse(signIn.Check(request.userType, request.userName, request.password)!);
        world.Shared.Get<Passports>().Note(device, passport);
    }

    Account? SignIn(string userType, string userName, string proof)
    {
        if (signIn.Check(userType, userName, proof) is not { } name) return null;

        var account = world.Accounts.Open(userType, name);
        account.RenewToken(world.Now);
        return account;
    }

    /// <summary>Returns the account's characters. Looking up a character whose file is beyond repair removes it from the account.</summary>
    List<CharacterEntry> LoadCharacters(Account account)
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
            power = info.powers.Find(power => power.cfgID == PowerConst.TOTAL_POWER)?.val ?? 0,
        };
        return character;
    }
}
