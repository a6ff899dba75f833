using System.Net.Sockets;

namespace GameState;

/// <summary>The individual steps of a login, which a reconnect repeats.</summary>
public static class GSStateUtil
{
    /// <summary>The gateway given by the entrance, unless a test build specifies another one.</summary>
    internal static string? GateAddress => Q5R8Config.I.GateAddr is { Length: > 0 } configured ? configured : Entrance.GatewayAddress;

    /// <summary>If the address isn't in the form "host:port", logs an error and never calls the callback.</summary>
    public static void DoConnectGate(Action<SocketError> callback)
    {
        D.Warning("Connect gateway! gate address: {0}", GateAddress);
        Connect(GateAddress, callback);
    }

    public static void DoReconnectAuth() => MessageMgr.Send(LoginMgr.I.GetCachedAuthReq());

    public static void DoReconnectLogin()
    {
        var request = LoginMgr.I.GetCachedLoginReq();
        request.isReconnect = true;
        MessageMgr.Send(request);
    }

    internal static void Connect(string? address, Action<SocketError> callback)
    {
        if (address?.Split(':') is [var host, var port])
            MessageMgr.ConnectGate(host, ConvertUtils.GetIntFromString(port), callback);
        else
            LoginTrail.Error(string.IsNullOrEmpty(address) ? "Null gate addr: " : $"Bad gate addr: {address}");
    }
}
