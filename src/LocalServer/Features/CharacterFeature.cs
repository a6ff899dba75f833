namespace LocalServer;

/// <summary>Creates characters, and lets their owners play them.</summary>
sealed class CharacterFeature(World world, AuthFeature auth, PeopleFeature people)
{
    /// <summary>In characters. None of the client's language codes are longer.</summary>
    const int MaxLanguageLength = 10;

    /// <summary>Prefix of the name that players have until they choose one.</summary>
    const string Newcomer = "player_";

    public void Create(Session session, CharacterCreateReq request)
    {
        var account = FindAuthorized(request.accountID, request.accessToken);
        if (CheckCreate(account, request).Fails(out var err))
        {
            session.Send(new LoginAck { errCode = err });
            return;
        }

        var entry = world.Accounts.AddCharacter(account!, request.serverID);
        var player = world.FindPlayer(entry.PlayerId)!;
        SetInitialLooks(player, IsGeneratedName(request.name) ? Newcomer + player.Id : request.name.Trim());
        player.Raise(new CharacterCreated());
        Enter(session, entry, request.cInfo, isNew: true);
    }

    /// <summary>Ignores the name in the request, because it may be the account's instead of the character's.</summary>
    public void LogIn(Session session, CharacterLoginReq request)
    {
        var account = FindAuthorized(request.accountID, request.accessToken);
        if (EntryOf(account, request.playerID) is not { } entry)
            session.Send(new LoginAck { errCode = ErrCodePfAuthFailed });
        else if (CheckEntry(account!, entry.ServerId).Fails(out var err))
            session.Send(new LoginAck { errCode = err });
        else
            Enter(session, entry, request.cInfo, isReconnect: request.isReconnect);
    }

    /// <summary>Lets a developer play any character.</summary>
    public void LogInFast(Session session, FastLoginReq request)
    {
        if (!world.Options.Development)
            session.Send(new LoginAck { errCode = ErrCodeFastLoginSecretErr });
        else if (EntryOf(world.Accounts.OwnerOf(request.playerID), request.playerID) is { } entry)
            Enter(session, entry, client: null);
        else
            session.Send(new LoginAck { errCode = ErrCodeWrongParam });
    }

    public void LogOut(Session session, LogoutReq request) => session.LogOut();

    Account? FindAuthorized(long accountId, string token) =>
        world.Accounts.Find(accountId) is { } account && account.AcceptsToken(token, world.Now) ? account : null;

    static CharacterEntry? EntryOf(Account? account, long playerId) => account?.Characters.Find(entry => entry.PlayerId == playerId);

    ErrCode CheckCreate(Account? account, CharacterCreateReq request)
    {
        if (account == null) return ErrCodePfAuthFailed;

        if (!IsGeneratedName(request.name) && people.CheckName(request.name.Trim()).Fails(out var err)) return err;
        if (account.Characters.Count(entry => entry.ServerId == request.serverID) >= CharacterConst.MaxPerServer)
            return ErrCodeDuplicateCreatePlayer;
        return CheckEntry(account, request.serverID);
    }

    ErrCode CheckEntry(Account account, int serverId)
    {
        if (account.IsBanned) return ErrCodePfLoginFail;

        // A server under maintenance counts as missing.
        return auth.Servers.Exists(server => server.serverID == serverId && !auth.IsUnderMaintenance(server))
            ? ErrCodeSuccess
            : ErrCodeServerNotFound;
    }

    /// <summary>Whether the client made up the name. Such a name isn't kept, since many players would take it as an insult.</summary>
    static bool IsGeneratedName(string name) => name.StartsWith(CharacterConst.GeneratedNamePrefix, StringComparison.Ordinal);

    static void SetInitialLooks(Player player, string name)
    {
        player.Head.name = name;
        player.Head.avatarCfgID = player.Tables.All<CPlayerAvatar>().FirstOrDefault()?.Id ?? 0;
        player.Head.heroID = player.Tables.All<CR8Hero>().FirstOrDefault()?.Id ?? 0;
        player.Head.frame = player.Tables.All<CAvatarFrame>().FirstOrDefault()?.Id ?? 0;
    }

    /// <summary>Earlier versions didn't check the names of new characters.</summary>
    static void ReplaceBadName(Player player)
    {
        if (PersonName.Check(player.Head.name) is ErrCodeNameContainInvalidChar or ErrCodePlayerNameLenLimit)
            player.Head.name = Newcomer + player.Id;
    }

    static void RecordLogin(Session session, Player player, CharacterEntry entry, ClientInfo? client)
    {
        session.Device = client?.openUDID ?? "";
        player.Speech.Language = client?.localLanguage is { Length: <= MaxLanguageLength } language ? language : "";
        entry.LastLogin = player.NowSeconds;

        // The character's own file names the owner, in case the list of accounts is lost.
        var owner = player.Section<Owner>();
        owner.UserType = player.Account.UserType;
        owner.UserName = player.Account.UserName;
        owner.ServerId = entry.ServerId;
    }

    void Enter(Session session, CharacterEntry entry, ClientInfo? client, bool isNew = false, bool isReconnect = false)
    {
        if (world.TryFindPlayer(entry.PlayerId) is not { } player)
        {
            session.Send(new LoginAck { errCode = ErrCodeServerData });
            return;
        }

        // Catch up on due events first. The client needs no notices of them, because it gets the current state after the login.
        world.RaiseDueEvents();
        ReplaceBadName(player);
        session.Enter(player);
        RecordLogin(session, player, entry, client);
        session.Send(new LoginAck
        {
            playerID = player.Id,
            serverId = entry.ServerId,
            sessionId = player.NowMilliseconds,
            IsNewPlayer = isNew,
            playerInfo = player.Describe(),
            city = CityFeature.BriefOf(player),
        });
        player.Raise(new LoggedIn(isReconnect));
        if (isReconnect) player.Raise(new Reconnected());
    }
}

/// <summary>
/// Raised after <see cref="LoggedIn"/> when a client has reconnected. The client keeps its data and requests only part of it again, so
/// features have to send it everything else that may have changed without a notice.
/// </summary>
sealed record Reconnected : PlayerEvent;

/// <summary>A new character is about to be played for the first time. Messages sent now don't reach the client.</summary>
sealed record CharacterCreated : PlayerEvent;
