namespace Logic;

/// <summary>The login in progress: all that a reconnect needs to repeat it. Never log it.</summary>
public sealed class CurrentLoginData
{
    public string username = "";
    public string logintype = "";

    /// <summary>The device id and the anonymous password, or a channel's user id and token.</summary>
    public string passport = "", password = "";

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

    /// <summary>Keeps the access token.</summary>
    public void Reset()
    {
        SignInAs(LoginAuthType.Anonymous, "", Plorn.SDKAuth.AnonymousPassword);
        username = servername = "";
        accountID = playerid = serverid = 0;
    }
}
