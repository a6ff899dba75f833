namespace Logic;

/// <summary>Manages the current login and the account's characters and servers. Exists as long as the process.</summary>
public sealed partial class LoginMgr : Ins<LoginMgr>
{
    /// <summary>Makes <see cref="IsInWhiteList"/> check the first server in the list.</summary>
    public const int AnyServer = -1;

    /// <summary>Listener name for the login's message handlers.</summary>
    internal const string Listener = "Login";

    const float RetrySeconds = 5;

    const string PPF_LastLoginServerID = "login_server_temp";

    /// <summary>Whether the next login lets every player choose a character, not only those on the white list.</summary>
    public static bool IS_START_GAME_LOGIN = true;

    public readonly CurrentLoginData loginData = new();

    readonly OrderedDictionary<int, bool> serversWhiteListDic = [];
    LoginAck? nowLoginAck;

    public AuthAck? NowAuthAck { get; private set; }
    public bool IsLogin => nowLoginAck?.errCode == ErrCodeSuccess;
    public string SessionID { get; private set; } = "";

    internal bool CanChooseCharacter => IS_START_GAME_LOGIN || IsInWhiteList(AnyServer);

    List<Server> Servers => NowAuthAck?.servers ?? [];

    public void Init()
    {
        bindings.Clear();
        serversWhiteListDic.Clear();
        LoadCacheAccounts();
    }

    /// <summary>Stores the answer, with the latest character first, and updates the stored characters.</summary>
    public AuthAck SetAuthData(AuthAck auth)
    {
        NowAuthAck = auth;
        auth.characters = [.. auth.characters.OrderByDescending(character => character.lastLogin)];
        MergeCharacters(auth);
        return auth;
    }

    /// <summary>Makes the next login use this character.</summary>
    /// <returns>False if the caller has to trigger that login with a restart.</returns>
    public bool LoginCharacter(CharacterData characterData)
    {
        SetCharacterOrder(characterData, 0);
        SaveAccounts();

        // A running session must be ended first, even if the player may choose a character.
        if (!CanChooseCharacter || IsLogin) return false;

        QueueLogin(characterData);
        return true;
    }

    public void Login(LoginAck answer)
    {
        nowLoginAck = answer;
        LPlayer.I.ServerId = answer.serverId;
        SetCharacterInfo(null);
    }

    public void Logout() => nowLoginAck = null;

    public void UpdateSessionID(long sessionId) => SessionID = $"{sessionId}";

    public int GetLastLoginServerId() => KeyStore.GetInt(PPF_LastLoginServerID);
    public void SaveLastLoginServerId(int serverId) => KeyStore.Set(PPF_LastLoginServerID, serverId);

    /// <summary>Returns an initial name for a new character.</summary>
    public string GetFirstName() =>
        $"{CharacterConst.GeneratedNamePrefix}{Clock.UtcNow.ToLocalTime().Ticks / TimeSpan.TicksPerSecond % 100_000_000}";

    /// <param name="includeself">Whether to include the servers on which the account already has a character.</param>
    public List<Server> GetSeverList(bool includeself) =>
        Servers.FindAll(server => includeself || FindRoleBySeverId(server.serverID) == null);

    public List<Server> GetCharacterSeverList() => Servers.FindAll(server => FindRoleBySeverId(server.serverID) != null);
    public int GetRecommandSever() => NowAuthAck?.recommandServer ?? 0;
    public Server? FindServerById(int serverId) => Servers.Find(server => server.serverID == serverId);

    public bool IsInWhiteList(int serverId) =>
        serverId == AnyServer ? serversWhiteListDic.Values.FirstOrDefault() : serversWhiteListDic.GetValueOrDefault(serverId);

    public bool IsAccessTokenExpired() => NowAuthAck == null || NowAuthAck.expireTs * 1000 < GameTime.Time;

    /// <summary>
    /// Requests the character's token from the service platform. Chat, mail and payment need it, so this is repeated after a failure.
    /// </summary>
    public void SetCharacterInfo(Action? callBack)
    {
        if (nowLoginAck is not { } login) return;
        if (string.IsNullOrEmpty(V3SDKManager.Instance.AccountToken))
        {
            D.Error("SetCharacterInfo error. AccountToken=");
            ReportCharacterFailure("账号未登录，就去设置角色Token!");
            SignInAfterLogin(login, callBack);
            return;
        }

        SDKAuth.SetCharacterInfo(new() { CharacterId = $"{login.playerID}", ServerId = $"{login.serverId}" }, OnAnswer);

        void OnAnswer(SDKAuth.AuthV3CallbackCode code, string message, object? data)
        {
            if (login != nowLoginAck) return;

            if (code == SDKAuth.AuthV3CallbackCode.AUTH_SET_CHARACTER_SUCCESS)
            {
                StartServices(login.playerID);
                callBack?.Invoke();
                return;
            }

            D.Error("获取JWTTokenError:  {0}!", message);
            ReportCharacterFailure($"code={code} message={message} !");
            NTimer.CountDown(RetrySeconds, () => SetCharacterInfo(null));
        }
    }

    internal void SetWhiteList(List<Server> servers)
    {
        serversWhiteListDic.Clear();
        foreach (var server in servers) serversWhiteListDic.TryAdd(server.serverID, server.inWhiteList);
    }

    internal void StoreAccessToken(AuthAck answer)
    {
        loginData.accessToken = answer.accessToken;
        PlatformInfo.I.accessToken = answer.accessToken;
        NowAuthAck?.expireTs = answer.expireTs;
    }

    /// <param name="character">Null for a new one.</param>
    internal void QueueLogin(CharacterData? character)
    {
        GSSwitchMgr.AddStage(new GSAutoLogin(new(character, NowAuthAck!)));
        loginData.accountID = NowAuthAck!.accountID;
        if (character == null) return;

        loginData.serverid = character.serverid;
        loginData.servername = character.servername;
        loginData.playerid = character.playerid;
        loginData.username = character.username;
    }

    /// <summary>Signs in to the service platform if that failed before the login, which then used the device's own account.</summary>
    void SignInAfterLogin(LoginAck login, Action? callBack)
    {
        SDK.I.Login(SDKLoginType.Anonymous, OnSignedIn, LoginUserData.ForDevice(SDKLoginType.Anonymous), refreshToken: true);

        void OnSignedIn(bool isok, SDKLoginUserInfo user, LoginUserData data)
        {
            if (login != nowLoginAck) return;

            if (isok)
                SetCharacterInfo(callBack);
            else
                NTimer.CountDown(RetrySeconds, () => SignInAfterLogin(login, callBack));
        }
    }

    static void StartServices(long playerId)
    {
        D.Log("获取JWTToken 成功!");
        LChat.I.Login();
        LMail.I.Init();
        LPay.I.DoInitSDK();
        SDK.I.InitPushSDK();
        SDKAnalytics.SetUserId(SDKAnalytics.Mode.Bugly, $"{playerId}");
    }

    static void ReportCharacterFailure(string what) =>
        BILog.UserFte("SetCharacterInfoError", "SetCharacterInfo", new($"SetCharacterInfo  {what}", BILogInfo.GetBIFTEInfo()));
}
