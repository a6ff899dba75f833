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
}

public sealed record PushTokenReceivedEventArgs(object Token);

public sealed record PushMessageReceivedEventArgs(object Message);
