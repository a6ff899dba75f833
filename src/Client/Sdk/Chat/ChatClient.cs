using System.Net;
using System.Xml.Linq;
using Net.Xmpp;
using static Plorn.Chat.ConnectionMgr;

namespace Plorn.Chat;

/// <summary>
/// The connection to the chat service. Signs the character in, keeps the connection alive and passes messages to the handler. Must be
/// called on the main thread, where the handler is called too.
/// </summary>
public sealed partial class ChatClient
{
    const string LoginFailed = "连接至聊天服失败!!!";

    /// <summary>In milliseconds. A second login within this time is ignored.</summary>
    const int LoginInterval = 200;

    readonly IChatClientHandler handler;
    readonly string savePath;
    readonly ConnectionMgr connection;
    readonly ChatMsgMgr received;

    /// <summary>Callbacks by id of the expected stanza. They don't time out, but are dropped with the connection.</summary>
    readonly Dictionary<string, Action<XElement>> stanzaCallbacks = [];

    XmppAccount? account;
    XmppStream? stream;
    SessionList? sessions;
    int loginSeconds;

    /// <summary>Cancels the current or latest sign-in.</summary>
    CancellationTokenSource? loginCancellation;

    /// <param name="savePath">Folder for stored conversations.</param>
    /// <param name="heartbeat">Interval in seconds.</param>
    public ChatClient(IChatClientHandler handler, string savePath, int heartbeat)
    {
        this.handler = handler;
        this.savePath = savePath;
        received = new ChatMsgMgr(OnReceiveStanza);
        connection = new ConnectionMgr(heartbeat, Ping, Connect, OnDisconnect, HasNetwork);
    }

    /// <summary>Whether the client is signed in, as far as it knows.</summary>
    public bool IsOnline => connection.IsOnline;

    /// <summary>Address of the account from the latest login; empty before the first one.</summary>
    public string BareJID => account?.Address ?? "";

    /// <summary>Signs the authorized character in, even if there is already a connection.</summary>
    /// <param name="loginTime">Timeout in seconds.</param>
    public void Login(int loginTime)
    {
        var server = Names.SharedInstance.GetChatServer();
        string host = server.GetValueOrDefault("host", "");
        string gameId = V3SDKManager.Instance.appInfo.GameId;
        string characterId = V3SDKManager.Instance.CharacterInfo.CharacterId;
        bool hasPort = int.TryParse(server.GetValueOrDefault("https_port"), out int port);
        string problem =
            !hasPort || host == "" ? "serverurl error"
            : string.IsNullOrEmpty(gameId) ? "gameid error"
            : string.IsNullOrEmpty(characterId) ? "characterId error"
            : Utils.GlobalUtil.sCharacterJwtToken == "" ? "password error"
            : "";
        if (problem != "")
        {
            ReportLogin(ReconnectType.Login, success: false, problem);
            return;
        }

        string address = ChatAddress.ForCharacter(gameId, characterId);
        Login(new XmppAccount(address, () => Utils.GlobalUtil.sCharacterJwtToken, host, port), loginTime);
    }

    public void Login(XmppAccount who, int loginTime)
    {
        if (Utils.CommonUtil.Instance.IsApiInvokedTooQuick("CHAT_Login", LoginInterval)) return;

        Utils.LogUtil.Log("login start");
        V3SDKManager.Instance.RegisterEvent(V3SDKManager.V3EventType.OnApplicationQuit, _ => Disconnect(), this);
        Payload.Prepare();

        received.Clear();
        connection.BeginLogin();
        loginSeconds = loginTime;

        if (who.Address != BareJID || sessions == null) sessions = SessionsOf(who);
        account = who;
        sessions.IsKept = savesSessions;
        sessions.Load();

        Connect(ReconnectType.Login);
    }

    /// <summary>Reconnects with the account from the latest login. Does nothing before the first one.</summary>
    public void ReConnect()
    {
        if (account == null) return;

        connection.BeginLogin();
        Connect(ReconnectType.None);
    }

    /// <summary>Closes the connection. It stays closed until the game logs in or reconnects.</summary>
    public void Disconnect()
    {
        connection.Stop();
        if (stream is { } open)
        {
            stream = null;
            Task.Run(() => open.Close(TimeSpan.FromSeconds(2)));
        }

        DropStream();
        sessions?.Finish(milliseconds: 1000);
        V3SDKManager.Instance.UnregisterEvent(this);
    }

    /// <summary>Must be called once per frame.</summary>
    public void Update() => received.DrainQueue();

    SessionList SessionsOf(XmppAccount who)
    {
        string file = Path.Combine(savePath, "sessionList_" + FileNameOf(who.Name));
        return new SessionList(new(file), handler, isSelf: address => Stanza.IsSame(address, BareJID));
    }

    static string FileNameOf(string name) => string.Concat(name.Select(sign => sign is '|' or '@' or '/' ? '_' : sign));

    /// <summary>Also returns true for a server on this machine, since that needs no network.</summary>
    bool HasNetwork()
    {
        bool isOnThisMachine = IPAddress.TryParse(account?.Host, out var host) && IPAddress.IsLoopback(host);
        return isOnThisMachine || Device.HasNetwork;
    }

    async void Connect(ReconnectType reason)
    {
        Utils.LogUtil.Log("Connect start!");
        DropStream();
        var mine = new CancellationTokenSource(TimeSpan.FromSeconds(loginSeconds));
        loginCancellation = mine;
        try
        {
            var opened = await Web.Run(() => XmppClient.SignIn(account!, mine.Token));
            if (mine == loginCancellation)
                StartSession(opened, reason);
            else
                opened.Dispose();
        }
        catch (IOException failure) when (mine == loginCancellation)
        {
            Utils.LogUtil.LogError($"fail to connect to chat server! error msg : {failure.Message}");
            connection.OnLoginFail(reason);
            ReportLogin(reason, success: false, LoginFailed);
        }
        catch (IOException)
        {
            // This attempt has been cancelled or replaced.
        }
    }

    void StartSession(XmppStream opened, ReconnectType reason)
    {
        stream = opened;
        Listen(opened);
        Ask(Stanza.Iq("get", Stanza.NewId(), new XElement(Ns.Roster + "query")), _ => { });
        SendPresence();
        FetchBlackList();
        connection.OnLoginSuccess();
        ReportLogin(reason, success: true, "");
    }

    async void Listen(XmppStream opened)
    {
        opened.Passing = (direction, stanza) =>
        {
            if (Utils.LogUtil.GetInternalLogEnable()) Utils.LogUtil.LogSocket($"{direction}: {stanza}");
        };
        await Task.Run(() => opened.ReadAll(received.AddMsg));
        if (stream != opened) return;

        DropStream();
        connection.OnStreamLost();
    }

    /// <summary>Closes the connection or cancels the current sign-in.</summary>
    void DropStream()
    {
        loginCancellation?.Cancel();
        loginCancellation = null;
        stream?.Dispose();
        stream = null;
        stanzaCallbacks.Clear();
        queries.Clear();
    }

    void SendPresence() => Send(new XElement(Ns.Client + "presence",
        new XElement(Ns.Client + "show", "chat"),
        new XElement(Ns.Client + "status", "free for chat")));

    string Ping()
    {
        string id = Stanza.NewId();
        var ping = Stanza.Iq("get", id, new XElement(Ns.Ping + "ping"));
        ping.SetAttributeValue("to", account!.Domain);
        Send(ping);
        return id;
    }

    void Send(XElement stanza) => stream?.Send(stanza);

    /// <summary>Sends a stanza and calls back with the response, which has the same id.</summary>
    void Ask(XElement stanza, Action<XElement> answered)
    {
        stanzaCallbacks[stanza.Id!] = answered;
        Send(stanza);
    }

    void ReportLogin(ReconnectType reason, bool success, string message)
    {
        bool isFirst = reason == ReconnectType.Login;
        if (success) Utils.LogUtil.Log(isFirst ? "OnLogin callback!" : "OnReLogin callback!");
        if (isFirst)
            handler.OnLogin(success, message);
        else
            handler.OnReLogin(success, message);
        V3SDKManager.Instance.FireEvent(
            isFirst ? InternalChatHandler.ChatHandlerOnLogin : InternalChatHandler.ChatHandlerOnReLogin, success, message);
    }

    void OnDisconnect()
    {
        Log.Info("检测到网路连接已断开，尝试重新连接......");
        handler.OnDisconnect();
        V3SDKManager.Instance.FireEvent(InternalChatHandler.ChatHandlerOnDisconnect);
    }
}
