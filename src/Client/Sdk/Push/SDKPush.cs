namespace Plorn;

/// <summary>Push messages from the platform.</summary>
[Later("Mail")]
public static class SDKPush
{
    public enum Mode { FCM, APNS }

    public enum ResultCode { OK = 1, Error }

    public delegate void InitCallBack(ResultCode code, string message, object? data);
    public delegate void OnTokenReceived(object? sender, PushTokenReceivedEventArgs args);
    public delegate void OnMessageReceived(object? sender, PushMessageReceivedEventArgs args);

    /// <summary>Only phones have a push service to register with.</summary>
    public static void PushAutoInit() => Utils.LogUtil.Log("PushAutoInit");

    public static void Init(Mode mode, InitCallBack? callback, string key, string secret, bool debugMode) =>
        Push.Proxy.P(mode)?.Init(callback, key, secret, debugMode);

    public static void AddTokenReceived(Mode mode, OnTokenReceived handler) => Push.Proxy.P(mode)?.AddTokenReceived(handler);
    public static void RemoveTokenReceived(Mode mode, OnTokenReceived handler) => Push.Proxy.P(mode)?.RemoveTokenReceived(handler);
    public static void RegisterPushTokenToSNS(DeviceRegisterSNSArgs args, Action<bool>? callback) { }
}

public sealed class DeviceRegisterSNSArgs
{
    public string DeviceType = "", DeviceToken = "", UserName = "", UserAccount = "", Language = "", UserID = "";
}

public sealed record PushTokenReceivedEventArgs(object Token);

public sealed record PushMessageReceivedEventArgs(object Message);
