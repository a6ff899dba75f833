using Skeln.Helper;

namespace Skeln;

/// <summary>Customer support. Each <c>configData</c> is a JSON object as text, or empty.</summary>
public sealed class SDKHelper() : ProxyModule<SDKHelper.Mode, Proxy>("SDKHelper", 4)
{
    public enum Mode { Helpshift }

    public static void Init(Mode mode, string appkey, string domainName, string appid, string configData, bool debugMode) =>
        Proxy.P(mode)?.Init(appkey, domainName, appid, StrToDict(configData), debugMode);

    public static void Login(Mode mode, string userID, string userName, string userEmail) =>
        Proxy.P(mode)?.Login(userID, userName, userEmail);
    public static void Logout(Mode mode) => Proxy.P(mode)?.Logout();
    public static void ShowFAQSection(Mode mode, string sectionPublishId, string configData) =>
        Proxy.P(mode)?.ShowFAQSection(sectionPublishId, StrToDict(configData));
    public static void ShowSingleFAQ(Mode mode, string questionPublishId, string configData) =>
        Proxy.P(mode)?.ShowSingleFAQ(questionPublishId, StrToDict(configData));
    public static void ShowFAQs(Mode mode, string configData) => Proxy.P(mode)?.ShowFAQs(StrToDict(configData));
    public static void ShowConversation(Mode mode, string configData) => Proxy.P(mode)?.ShowConversation(StrToDict(configData));
    public static void SetSDKLanguage(Mode mode, string locale) => Proxy.P(mode)?.SetSDKLanguage(locale);

    static Dictionary<string, object?>? StrToDict(string text)
    {
        var config = MiniJSON.Deserialize(text) as Dictionary<string, object?>;
        if (config == null && text != "") Log.Error($"StrToDict Exception: no JSON object args: {text}");
        return config;
    }
}
