namespace Logic;

/// <summary>Data of the current login, which a reconnect needs to repeat it. Never log the credentials.</summary>
public sealed class CurrentLoginData
{
    public string username = "";
    public string logintype = "";

    /// <summary>User name of the sign-in, such as the device id.</summary>
    public string passport = "";

    /// <summary>The anonymous password, or a channel's token.</summary>
    public string password = "";

    public int serverid;
    public string servername = "";
    public long accountID;
    public long playerid;
    public string accessToken = "";

    public CurrentLoginData() => Reset();

    public string pfAuthUser => $"{logintype}:{passport}";

    public void SignInAs(string authType, string userName, string secret)
    {
        logintype = authType;
        passport = userName;
        password = secret;
    }

    /// <summary>Resets everything except the access token.</summary>
    public void Reset()
    {
        SignInAs(LoginAuthType.Anonymous, "", Plorn.SDKAuth.AnonymousPassword);
        username = "";
        servername = "";
        serverid = 0;
        accountID = 0;
        playerid = 0;
    }
}
