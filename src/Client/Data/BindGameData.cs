namespace Game.Data;

/// <summary>
/// Sign-in data, kept while the game restarts for another account or language. If one of the flags is set, the next login reuses it; after
/// a change of language, only if it is the device's own.
/// </summary>
public sealed class BindGameData : Ins<BindGameData>
{
    public SDKLoginUserInfo? userinfo;
    public LoginUserData userdata;
    public bool switchAccount;
    public bool switchLangeuageing;
    public SDKLoginType sdkLoginType;
}
