namespace GameState;

// Creates the request that logs the character in. These methods don't send it.
public sealed partial class GSAutoLogin
{
    /// <summary>The message to send, and the character's name and server.</summary>
    sealed record LoginRequest(IMessage Message, string Name, int ServerId);

    LoginRequest? Login(CharacterData requested)
    {
        LoginTrail.Note("GSAutoLogin: Login");
        bool asksForServer = requested is { action: CharacterAction.LoginServer or CharacterAction.CreatRole, serverid: > 0 };
        if (Q5R8Config.I.IsFastLoginBate) return CreateFastLogin(requested, needsPlayerId: asksForServer);

        if (!asksForServer) return LoginRole(requested.username, requested.serverid, requested.playerid);
        if (requested.action == CharacterAction.CreatRole) return CreateNewRole(requested.serverid, "action==CreatRole");
        return auth.characters is [var first, ..] ? LoginRole(first) : CreateNewRole(requested.serverid, "characters.count==0");
    }

    LoginRequest LoginRole(Character known) => LoginRole(known.meta.name, known.serverID, known.playerID);

    LoginRequest LoginRole(string name, int serverId, long playerId)
    {
        LoginTrail.Note("GSAutoLogin: LoginRole");
        var message = new CharacterLoginReq
        {
            accessToken = auth.accessToken,
            accountID = auth.accountID,
            name = name,
            serverID = serverId,
            playerID = playerId,
            cInfo = LoginMgr.I.GenerateClientInfo(),
        };
        return new(message, name, serverId);
    }

    /// <summary>
    /// Creates the request for a new character or, if the account can't have another one on that server, for the account's latest one.
    /// </summary>
    /// <param name="reason">Written to the login's trail.</param>
    LoginRequest CreateNewRole(int serverId, string reason)
    {
        LoginTrail.Note($"GSAutoLogin: CreateNewRole {reason} !");
        if (auth.characters.Count(known => known.serverID == serverId) >= CharacterConst.MaxPerServer)
        {
            LoginTrail.Note("GSAutoLogin: CreateNewRole Max =>> Login !");
            return LoginRole(auth.characters[0]);
        }

        LoginTrail.Note($"GSAutoLogin: CreateNewRole serverId:{serverId}");
        string name = LoginMgr.I.GetFirstName();
        var message = new CharacterCreateReq
        {
            accessToken = auth.accessToken,
            accountID = auth.accountID,
            name = name,
            serverID = serverId,
            cInfo = LoginMgr.I.GenerateClientInfo(),
        };
        return new(message, name, serverId);
    }

    /// <summary>Lets a developer log in with any character.</summary>
    LoginRequest? CreateFastLogin(CharacterData requested, bool needsPlayerId)
    {
        var config = Q5R8Config.I;
        if (needsPlayerId && config.FastLoginPlayerId <= 0)
        {
            LoginMgr.ShowLoginFailWindow(ReturnToGateway, LocalizationMgr.Get("System_Banned_Info_Title"),
                $"PlayerId Is {config.FastLoginPlayerId} PlayerId Can not <= 0", LocalizationMgr.Get("System_Banned_Info_Cap"));
            return null;
        }

        int serverId = config.FastLoginServerId > 0 ? config.FastLoginServerId : requested.serverid;
        var message = new FastLoginReq
        {
            secret = BuildSettings.Get("fast_login_secret"),
            serverID = serverId,
            playerID = config.FastLoginPlayerId > 0 ? config.FastLoginPlayerId : requested.playerid,
            name = requested.username,
            cInfo = LoginMgr.I.GenerateClientInfo(),
        };
        return new(message, requested.username, serverId);
    }

    static void ReturnToGateway()
    {
        LogoLoading.ShowLoading(0);
        GSSwitchMgr.AddStage(new GSGateway());
    }
}
