using Options = System.Collections.Generic.Dictionary<string, object?>;

namespace Skeln.Helper;

/// <summary>A customer support service. The game doesn't register any, but uses <see cref="ISupportDesk"/>.</summary>
public abstract class Proxy(SDKHelper.Mode mode) : ServiceProxy<SDKHelper.Mode, Proxy>(mode)
{
    public abstract void Init(string appkey, string domainName, string appid, Options? configData, bool debugMode);
    public abstract void Login(string userID, string userName, string userEmail);
    public abstract void Logout();
    public abstract void ShowFAQSection(string sectionPublishId, Options? configData);
    public abstract void ShowSingleFAQ(string questionPublishId, Options? configData);
    public abstract void ShowFAQs(Options? configData);
    public abstract void ShowConversation(Options? configData);
    public abstract void SetSDKLanguage(string locale);
}
