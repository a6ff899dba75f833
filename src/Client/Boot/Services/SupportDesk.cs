namespace Script.Logo;

/// <summary>The player, as described to the support desk.</summary>
/// <param name="Tags">Separated by commas.</param>
/// <param name="CustomData">A JSON object with information for the staff.</param>
public sealed record SupportUser(string Id, string Name, string ServerId, string Tags = "", string CustomData = "");

/// <summary>An external service that shows help articles and a chat with the support staff.</summary>
public interface ISupportDesk
{
    /// <summary>Whether a support desk is available.</summary>
    bool IsOpen => true;

    void Init(string appKey, string domain, string appId, Action ready);
    void SetUser(SupportUser user);
    void SetLanguage(string language);
    void WatchUnreadMessages(Action<int> counted);
    void ShowConversation(string welcome);
}

/// <summary>
/// Opens the support desk's web page in the player's browser. Answers are only shown there, so the game never has unread messages.
/// </summary>
sealed class WebSupportDesk : ISupportDesk
{
    string domain = "";
    string appId = "";
    string language = LocalizationMgr.LL_DEFAULT;
    SupportUser user = new("", "", "");

    public bool IsOpen => domain != "";

    public void Init(string appKey, string domain, string appId, Action ready)
    {
        this.domain = domain;
        this.appId = appId;
        ready();
    }

    public void SetUser(SupportUser user) => this.user = user;
    public void SetLanguage(string language) => this.language = language;
    public void WatchUnreadMessages(Action<int> counted) => counted(0);

    // URLs end up in browser histories and logs, so leave out the custom data, which contains the device id.
    public void ShowConversation(string welcome)
    {
        if (!IsOpen)
        {
            FloatTips.FloatNotOpenYet();
            return;
        }

        (string Name, string Value)[] query =
        [
            ("app", appId),
            ("language", language),
            ("user", user.Id),
            ("name", user.Name),
            ("server", user.ServerId),
            ("tags", user.Tags),
        ];
        var parameters = query.Select(pair => $"{pair.Name}={Uri.EscapeDataString(pair.Value)}");
        App.OpenUrl($"https://{domain}/?{string.Join('&', parameters)}");
    }
}
