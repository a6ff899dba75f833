namespace Game.Data;

/// <summary>What outlasts the restart of a sign-in. With either flag set, the sign-in goes on with the account kept here.</summary>
public sealed class BindGameData : Ins<BindGameData>
{
    public SDKLoginUserInfo? userinfo;
    public LoginUserData userdata;
    public bool switchAccount;
    public bool switchLangeuageing;
    public SDKLoginType sdkLoginType;
}
