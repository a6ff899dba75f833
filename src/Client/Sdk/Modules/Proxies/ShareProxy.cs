using static Skeln.SDKShare;

namespace Skeln.Share;

/// <summary>A platform for sharing. The game doesn't include one.</summary>
public abstract class Proxy(SDKShare.Platform mode) : ServiceProxy<SDKShare.Platform, Proxy>(mode)
{
    public abstract void Init(ShareCallBack? cb, string? key, string? secret, bool debugMode);
    public abstract void ShareText(
        string title, string description, bool flag, ShareCallBack? cb, string contentUrl, string imageWebUrl, string userId);
    public abstract void ShareLinkUrl(
        string title, string description, string url, bool flag, ShareCallBack? cb, string imageWebUrl, string userId);
    public abstract void ShareImage(string imagePath, bool flag, ShareCallBack? cb, string message, string userId);

    public abstract void Request(
        string message, ShareCallBack? cb, string title, int actionType, string objectId,
        string listTo, string listFilters, string listExcludeIds, int maxRecipients, string data);

    public abstract void Invite(string appUrl, string imageUrl, ShareCallBack? cb);
    public abstract void GetFriendsList(ShareCallBack? cb);
    public abstract void DoAPI(string query, int methodType, ShareCallBack? cb, string jsonData);
}
