namespace Plorn;

/// <summary>Push messages from the platform, and the upload of the push token that they are sent to.</summary>
public static class SDKPush
{
    static readonly Dictionary<Mode, OnTokenReceived> autoTokenPackets = [];

    static DeviceRegisterSNSArgs? registerSnsArgs;

    public enum Mode { FCM, APNS }

    public enum ResultCode { OK = 1, Error }

    public delegate void InitCallBack(ResultCode code, string message, object? data);
    public delegate void OnTokenReceived(object? sender, PushTokenReceivedEventArgs args);
    public delegate void OnMessageReceived(object? sender, PushMessageReceivedEventArgs args);

    static V3SDKManager Manager => V3SDKManager.Instance;

    /// <summary>Sets the arguments for <see cref="PushAutoInit"/>.</summary>
    public static void SetPushArgs(DeviceRegisterSNSArgs args) => registerSnsArgs = args;

    /// <summary>Starts push messages for the selected character. Does nothing if this device has no push service.</summary>
    public static void PushAutoInit()
    {
        LogUtil.Log("PushAutoInit");
        Init(Mode.FCM, registerSnsArgs, Report, key: "", secret: "", debugMode: false);

        static void Report(ResultCode code, string message, object? data) =>
            LogUtil.Log($"SDKPush FCM auto Init complete, code:{code}, msg:{message}");
    }

    public static void Init(Mode mode, InitCallBack? callback, string key, string secret, bool debugMode) =>
        Push.Proxy.P(mode)?.Init(callback, key, secret, debugMode);

    /// <summary>
    /// Starts the push service and sends its tokens to the message service. Missing data about the player is filled in.
    /// </summary>
    public static void Init(Mode mode, DeviceRegisterSNSArgs? args, InitCallBack? callback, string key, string secret, bool debugMode)
    {
        if (Push.Proxy.P(mode) is not { } proxy) return;

        var filled = WithPlayer(args ?? new());
        if (GetArgsError(filled) is { } fault)
        {
            callback?.Invoke(ResultCode.Error, fault, null);
            return;
        }

        AutoUploadToken(mode, filled);
        proxy.Init(callback, key, secret, debugMode);
    }

    public static void AddTokenReceived(Mode mode, OnTokenReceived handler) => Push.Proxy.P(mode)?.AddTokenReceived(handler);
    public static void RemoveTokenReceived(Mode mode, OnTokenReceived handler) => Push.Proxy.P(mode)?.RemoveTokenReceived(handler);
    public static void AddMessageReceived(Mode mode, OnMessageReceived handler) => Push.Proxy.P(mode)?.AddMessageReceived(handler);
    public static void RemoveMessageReceived(Mode mode, OnMessageReceived handler) => Push.Proxy.P(mode)?.RemoveMessageReceived(handler);

    /// <summary>
    /// Uploads the tokens received from now on for the given character, or none if it is null. Returns true if tokens are now uploaded or,
    /// for null, if they were.
    /// </summary>
    public static bool AutoUploadToken(Mode mode, DeviceRegisterSNSArgs? args)
    {
        if (Push.Proxy.P(mode) is not { } proxy) return false;

        bool wasOn = autoTokenPackets.Remove(mode, out var former);
        if (wasOn) proxy.RemoveTokenReceived(former!);
        if (args == null) return wasOn;
        if (string.IsNullOrWhiteSpace(args.UserID)) return false;

        var filled = args with
        {
            DeviceType = Or(args.DeviceType, mode == Mode.APNS ? "apns" : "fcm"),
            Language = Or(args.Language, Foundation.LocaleLanguageCode()),
        };
        OnTokenReceived upload = (_, received) => PushTokenUpload.Send(filled with { DeviceToken = $"{received.Token}" });
        autoTokenPackets[mode] = upload;
        proxy.AddTokenReceived(upload);
        return true;
    }

    /// <summary>Does the same for several modes. Returns the result for the last one.</summary>
    public static bool AutoUploadToken(IEnumerable<Mode> modes, DeviceRegisterSNSArgs? args)
    {
        bool answer = false;
        foreach (var mode in modes) answer = AutoUploadToken(mode, args);
        return answer;
    }

    public static void RegisterPushTokenToSNS(DeviceRegisterSNSArgs args, InitCallBack? callback)
    {
        SDKCore.PlornCharacterRequest(
            Names.ServerName.Message, "/device/register/aws", SDKCore.Method.Post, args.ToFields(), OnAnswer);

        void OnAnswer(bool success, string message, string? content)
        {
            LogUtil.Log($"RegisterPushTokenToSNS success:{success}, message:{message}, content:{content}");
            string? problem = content == null ? "Content response null." : GetAnswerError(JsonMembers.Of(content), success, message);
            callback?.Invoke(problem == null ? ResultCode.OK : ResultCode.Error, problem ?? "success", null);
        }
    }

    /// <summary>Returns null if the service has accepted the token, or else an error message.</summary>
    static string? GetAnswerError(JsonMembers? answer, bool success, string message)
    {
        if (!success) return message;

        return answer?.Text("status") is "True" or "true" ? null : answer?.Text("error_msg") ?? "";
    }

    /// <summary>Fills in missing data about the application and the signed-in player.</summary>
    static DeviceRegisterSNSArgs WithPlayer(DeviceRegisterSNSArgs args)
    {
        var character = Manager.CharacterInfo;
        return args with
        {
            BundleID = Or(args.BundleID, Foundation.BundleIdentifier()),
            UserID = Or(args.UserID, character.CharacterId),
            UserName = Or(args.UserName, Or(character.NickName, character.CharacterId)),
            UserAccount = Or(args.UserAccount, Manager.AccountId),
        };
    }

    static string? GetArgsError(DeviceRegisterSNSArgs args)
    {
        if (args.BundleID == "") return "bundleId is null or empty error";
        if (args.UserID == "") return "userID is null or empty error";
        if (args.UserAccount == "") return "userAccount is null or empty error";
        return null;
    }

    static string Or(string text, string other) => string.IsNullOrWhiteSpace(text) ? other : text;
}

public sealed record PushTokenReceivedEventArgs(object Token);

/// <param name="Message">Values of the message; null if it has none.</param>
public sealed record PushMessageReceivedEventArgs(object? Message);
