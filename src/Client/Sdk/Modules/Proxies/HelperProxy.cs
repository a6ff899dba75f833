using Config = System.Collections.Generic.Dictionary<string, object?>;

namespace Skeln.Helper;

public abstract class Proxy(SDKHelper.Mode mode) : ServiceProxy<SDKHelper.Mode, Proxy>(mode)
{
    public abstract void Init(string appkey, string domainName, string appid, Config? configData, bool debugMode);
    public abstract void Login(string userID, string userName, string userEmail);
    public abstract void Logout();
    public abstract void ShowFAQSection(string sectionPublishId, Config? configData);
    public abstract void ShowSingleFAQ(string questionPublishId, Config? configData);
    public abstract void ShowFAQs(Config? configData);
    public abstract void ShowConversation(Config? configData);
    public abstract void SetSDKLanguage(string locale);
}
