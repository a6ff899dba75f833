using System.Text;

namespace Skeln;

/// <summary>What a device's own push service does. Desktops have none, so whoever has one brings it.</summary>
public interface IPushService
{
    /// <summary>Null when it works, else why it doesn't.</summary>
    Task<string?> Check();

    Task<string?> GetToken();

    event Action<string> TokenChanged;

    /// <summary>Gets the values of a message; null for one without any.</summary>
    event Action<Dictionary<string, string>?> MessageArrived;
}

/// <summary>Hands on the token and the messages of a device's push service. The same token is told once for each start.</summary>
public sealed class FirebasePushProxy(SDKPush.Mode mode, IPushService service) : Plorn.Push.Proxy(mode)
{
    Task<string?>? check;
    string? notifiedToken;
    bool isListening;

    public override async void Init(SDKPush.InitCallBack? cb, string key, string secret, bool debugMode)
    {
        notifiedToken = null;

        // All who start it meanwhile wait for the same check.
        var running = check ??= service.Check();
        string? problem = await running;
        check = null;
        var result = problem == null ? SDKPush.ResultCode.OK : SDKPush.ResultCode.Error;
        cb?.Invoke(result, problem ?? "", null);
        if (problem != null) return;

        if (!isListening)
        {
            isListening = true;
            service.TokenChanged += Tell;
            service.MessageArrived += HandOn;
        }

        if (await service.GetToken() is { } token) Tell(token);
    }

    void Tell(string token)
    {
        if (token == notifiedToken) return;

        notifiedToken = token;
        ReceiveToken(token);
    }

    void HandOn(Dictionary<string, string>? message) =>
        ReceiveMessage(message?.ToDictionary(value => value.Key, value => Decode(value.Value)));

    /// <summary>Values come in Base64. Others stay as they are.</summary>
    static string Decode(string value)
    {
        byte[] bytes = new byte[value.Length];
        return Convert.TryFromBase64String(value, bytes, out int length) ? Encoding.UTF8.GetString(bytes, 0, length) : value;
    }
}
