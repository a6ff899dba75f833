namespace Game.Data;

/// <summary>
/// Data that survives a restart during sign-in. If one of the flags is set, sign-in continues with the account stored here.
/// </summary>
public sealed class BindGameData : Ins<BindGameData>
{
    public SDKLoginUserInfo? userinfo;
    public LoginUserData userdata;
    public bool switchAccount;
    public bool switchLangeuageing;
    public SDKLoginType sdkLoginType;
}
