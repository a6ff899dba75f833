using System.Net.Sockets;

namespace Logic;

/// <summary>
/// A single attempt to restore the running session without asking the player: connects, authorizes if the token has expired, and logs in.
/// If a step fails, the player is told that the connection is lost. If it takes longer than ten seconds, the login restarts.
/// </summary>
public sealed class GameReconnectState
{
    public enum ReconnectStep { Init, GateWay, Auth, Login }

    const string Listener = nameof(GameReconnectState);

    static GameReconnectState? inst;

    readonly TimeLimit limit = new(seconds: 10);
    ReconnectStep step;

    public static bool IsReconnecting => inst != null;

    /// <summary>Has no effect while an attempt is in progress.</summary>
    public static void TryReconnect()
    {
        if (IsReconnecting) return;

        ReconnectManager.I.ShowNetReconnectMark(true);
        inst = new();
        inst.DoReconnect();
    }

    public static void TryUpdate()
    {
        if (inst?.limit.CheckExpired() == true) inst.OnReconnectTimeout();
    }

    void DoReconnect()
    {
        EventMgr.RegisterEvent(TEventType.ReconnectSuccess, OnReconnectSuccess, Listener);
        EventMgr.RegisterEvent(TEventType.ReconnectFail, OnReconnectFailed, Listener);
        EventMgr.RegisterEvent(TEventType.ApplicationRestart, DeInit, Listener);
        MessageMgr.RegisterMsg<AuthAck>(Listener, OnAuthAck);
        MessageMgr.RegisterMsg<LoginAck>(Listener, OnLoginAck);

        limit.Start();
        step = ReconnectStep.GateWay;
        GSStateUtil.DoConnectGate(ConnectGateCallBack);
    }

    void DeInit()
    {
        EventMgr.UnregisterEvent(Listener);
        MessageMgr.UnregisterMsg(Listener);
        step = ReconnectStep.Init;
        inst = null;
    }

    void ConnectGateCallBack(SocketError code)
    {
        if (!IsAt(ReconnectStep.GateWay, $"On Connect gateway back! {code}")) return;

        if (code != SocketError.Success)
            OnFail();
        else if (LoginMgr.I.IsAccessTokenExpired())
            Authorize();
        else
            LogIn();
    }

    void Authorize()
    {
        step = ReconnectStep.Auth;
        GSStateUtil.DoReconnectAuth();
    }

    void OnAuthAck(AuthAck answer)
    {
        if (!IsAt(ReconnectStep.Auth, $"OnAuthAck:{answer.errCode}")) return;

        if (answer.errCode != ErrCodeSuccess)
        {
            D.Error("[GSAuth] Failed to login auth, error code: {0}", answer.errCode);
            OnFail();
            return;
        }

        LoginMgr.I.StoreAccessToken(answer);
        LogIn();
    }

    void LogIn()
    {
        step = ReconnectStep.Login;
        GSStateUtil.DoReconnectLogin();
    }

    // The login stage also handles this answer: it logs a refusal, or starts the session again.
    void OnLoginAck(LoginAck answer)
    {
        if (!IsAt(ReconnectStep.Login, $"OnLoginAck:{answer.errCode}")) return;

        if (answer.errCode != ErrCodeSuccess)
        {
            OnFail();
            return;
        }

        LoginMgr.I.loginData.playerid = answer.playerID;
        LoginMgr.I.loginData.serverid = answer.serverId;
        MessageMgr.ClearCallbacks();
        EventMgr.FireEvent(TEventType.ReconnectSuccess);
        ReconnectManager.I.ShowNetReconnectMark(false);
    }

    /// <summary>Returns whether the attempt is waiting for this answer, and logs it in that case.</summary>
    bool IsAt(ReconnectStep awaited, string answer)
    {
        bool isExpected = step == awaited;
        D.Warning("{0}", isExpected ? answer : "invalid reconnect step");
        return isExpected;
    }

    static void OnFail()
    {
        D.Log("ReconnectOnFail");
        EventMgr.FireEvent(TEventType.ReconnectFail);
    }

    void OnReconnectSuccess()
    {
        DeInit();
        EventMgr.FireEvent(TEventType.ReconnectResetLogic);
    }

    void OnReconnectFailed()
    {
        DeInit();
        EventMgr.FireEvent(TEventType.TryReconnect, ReconnectEnum.SeverBreakReally);
    }

    void OnReconnectTimeout()
    {
        D.Log("reconnect step timeout, cur={0}", step);
        DeInit();
        FloatTips.FloatKey("MENU_server_disconnected_desc");
        Main.ReStart();
    }
}
