using System.Text;

namespace Skeln;

/// <summary>Interface to a device's push service. Desktops have none, so there is no implementation here.</summary>
public interface IPushService
{
    /// <summary>Returns null if the service is available, or else the reason why it isn't.</summary>
    Task<string?> Check();

    Task<string?> GetToken();

    event Action<string> TokenChanged;

    /// <summary>Passes the values of a message; null if it has none.</summary>
    event Action<Dictionary<string, string>?> MessageReceived;
}

/// <summary>Forwards the messages and the token of a device's push service. Only <see cref="Init"/> repeats an unchanged token.</summary>
public sealed class FirebasePushProxy(SDKPush.Mode mode, IPushService service) : Plorn.Push.Proxy(mode)
{
    Task<string?>? check;
    string? notifiedToken;
    bool isListening;

    public override async void Init(SDKPush.InitCallBack? cb, string key, string secret, bool debugMode)
    {
        notifiedToken = null;

        // Calls made in the meantime wait for the same check.
        var running = check ??= service.Check();
        string? problem = await running;
        check = null;
        var result = problem == null ? SDKPush.ResultCode.OK : SDKPush.ResultCode.Error;
        cb?.Invoke(result, problem ?? "", null);
        if (problem != null) return;

        if (!isListening)
        {
            isListening = true;
            service.TokenChanged += NotifyToken;
            service.MessageReceived += ForwardMessage;
        }

        if (await service.GetToken() is { } token) NotifyToken(token);
    }

    void NotifyToken(string token)
    {
        if (token == notifiedToken) return;

        notifiedToken = token;
        ReceiveToken(token);
    }

    void ForwardMessage(Dictionary<string, string>? message) =>
        ReceiveMessage(message?.ToDictionary(value => value.Key, value => Decode(value.Value)));

    /// <summary>Decodes a Base64 value. Other values are returned unchanged.</summary>
    static string Decode(string value)
    {
        byte[] bytes = new byte[value.Length];
        return Convert.TryFromBase64String(value, bytes, out int length) ? Encoding.UTF8.GetString(bytes, 0, length) : value;
    }
}
