namespace LocalServer;

/// <summary>Makes characters and lets their owners play them.</summary>
sealed class CharacterFeature(World world, AuthFeature auth, PeopleFeature people)
{
    /// <summary>In letters. No language's code is longer.</summary>
    const int LongestLanguage = 10;

    /// <summary>The beginning of the name by which players go until they choose one.</summary>
    const string Newcomer = "player_";

    public void Create(Session session, CharacterCreateReq request)
    {
        var account = Authorized(request.accountID, request.accessToken);
        if (CheckCreate(account, request).Fails(out var err))
        {
            session.Send(new LoginAck { errCode = err });
            return;
        }

        var entry = world.Accounts.AddCharacter(account!, request.serverID);
        var player = world.FindPlayer(entry.PlayerId)!;
        SetFirstLooks(player, IsMadeUp(request.name) ? Newcomer + player.Id : request.name.Trim());
        player.Raise(new CharacterCreated());
        Enter(session, entry, request.cInfo, isNew: true);
    }

    /// <summary>The request's name may be the account's instead of the character's, so only the ids count.</summary>
    public void LogIn(Session session, CharacterLoginReq request)
    {
        var account = Authorized(request.accountID, request.accessToken);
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

    public void LogOut(Session session, LogoutReq request) => session.Leave();

    Account? Authorized(long accountId, string token) =>
        world.Accounts.Find(accountId) is { } account && account.Accepts(token, world.Now) ? account : null;

    static CharacterEntry? EntryOf(Account? account, long playerId) => account?.Characters.Find(entry => entry.PlayerId == playerId);

    ErrCode CheckCreate(Account? account, CharacterCreateReq request)
    {
        if (account == null) return ErrCodePfAuthFailed;

        if (!IsMadeUp(request.name) && people.CheckName(request.name.Trim()).Fails(out var err)) return err;
        if (account.Characters.Count(entry => entry.ServerId == request.serverID) >= CharacterConst.MostPerServer)
            return ErrCodeDuplicateCreatePlayer;
        return CheckEntry(account, request.serverID);
    }

    ErrCode CheckEntry(Account account, int serverId)
    {
        if (account.IsBanned) return ErrCodePfLoginFail;

        // A server under maintenance is as good as none.
        return auth.Servers.Exists(server => server.serverID == serverId && !auth.IsUnderMaintenance(server))
            ? ErrCodeSuccess
            : ErrCodeServerNotFound;
    }

    /// <summary>Such a name isn't kept, since many would take it for an insult.</summary>
    static bool IsMadeUp(string name) => name.StartsWith(CharacterConst.MadeUpName, StringComparison.Ordinal);

    static void SetFirstLooks(Player player, string name)
    {
        player.Head.name = name;
        player.Head.avatarCfgID = player.Tables.All<CPlayerAvatar>().FirstOrDefault()?.Id ?? 0;
        player.Head.heroID = player.Tables.All<CR8Hero>().FirstOrDefault()?.Id ?? 0;
        player.Head.frame = player.Tables.All<CAvatarFrame>().FirstOrDefault()?.Id ?? 0;
    }

    /// <summary>In earlier games a new character's name wasn't checked.</summary>
    static void ReplaceBadName(Player player)
    {
        if (PersonName.Check(player.Head.name) is ErrCodeNameContainInvalidChar or ErrCodePlayerNameLenLimit)
            player.Head.name = Newcomer + player.Id;
    }

    static void NoteLogin(Session session, Player player, CharacterEntry entry, ClientInfo? client)
    {
        session.Device = client?.openUDID ?? "";
        player.Speech.Language = client?.localLanguage is { Length: <= LongestLanguage } language ? language : "";
        entry.LastLogin = player.NowSeconds;

        // The character's own file says whose it is, for the case that the list of accounts is lost.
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

        // What ended meanwhile is settled first and in silence: the client asks for everything anew.
        world.RaiseDue();
        ReplaceBadName(player);
        session.Enter(player);
        NoteLogin(session, player, entry, client);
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
/// Follows <see cref="LoggedIn"/> when the client's connection has come back. It keeps what it has loaded and asks only for a part anew, so
/// tell it of whatever may have changed in silence.
/// </summary>
sealed record Reconnected : PlayerEvent;

/// <summary>A new character is about to be entered for the first time. What is sent now reaches nobody.</summary>
sealed record CharacterCreated : PlayerEvent;
