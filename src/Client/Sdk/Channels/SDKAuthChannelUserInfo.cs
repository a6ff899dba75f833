namespace Plorn;

/// <summary>The player's identity according to a channel.</summary>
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

    /// <summary>Expiry time of the token in ticks.</summary>
    public string ExpiresTime = "";

    /// <summary>The player's profile in the format of the channel.</summary>
    public string JsonString = "";

    /// <summary>Omits the id and the tokens, which are credentials.</summary>
    public override string ToString() => UserName;
}
