namespace Plorn;

/// <summary>Who a channel says the player is.</summary>
public sealed record SDKAuthChannelUserInfo
{
    public string UserId = "";
    public string Token = "";
    public string IdToken = "";
    public string ServerAuthCode = "";
    public string RefreshToken = "";
    public string AppLinkUrl = "";
    public string Email = "";
    public string UserName = "";
    public string FirstName = "";
    public string LastName = "";
    public string NickName = "";
    public string AvatarURL = "";
    public string UserSex = "";
    public string UserProfile = "";

    /// <summary>When the token expires, in ticks.</summary>
    public string ExpiresTime = "";

    /// <summary>The channel's own description of the player.</summary>
    public string JsonString = "";

    /// <summary>Leaves out the id and the tokens, which are credentials.</summary>
    public override string ToString() => UserName;
}
