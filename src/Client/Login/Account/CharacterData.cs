namespace Logic;

/// <summary>What the next login does with a stored character.</summary>
public enum CharacterAction
{
    None,
    LoginRole,

    /// <summary>Create a character on its server.</summary>
    CreatRole,

    /// <summary>Sign in with its channel.</summary>
    SDKLogin,

    /// <summary>Enter the account's latest character, or create one on its server.</summary>
    LoginServer,
}

/// <summary>A character that is stored on this device. The fields' names and order are those of the stored JSON.</summary>
public sealed class CharacterData
{
    /// <summary>
    /// The character's name. After its login, and while a switch to another sign-in channel is pending, the user name of the sign-in.
    /// </summary>
    public string username = "";
    public int level;
    public int AvatarCfgID;
    public int headFrameID;
    public string headurl = "";
    public string logintype = LoginAuthType.Anonymous;
    public string password = "";
    public long power;
    public int serverid;
    public string servername = "";
    public long playerid;
    public long lastlogintime;
    public bool useCustomUrl;
    public CharacterAction action;

    internal Icon ToIcon() => new() { cfgID = AvatarCfgID, customHead = headurl, useCustomHead = useCustomUrl };

    internal void SetAvatar(UnifyPlayerHead? head)
    {
        if (head != null)
        {
            headurl = head.customHead;
            AvatarCfgID = head.avatarCfgID;
            headFrameID = head.frame;
            useCustomUrl = head.useCustomHead;
        }
    }
}

public sealed class AccountSaveData
{
    public List<CharacterData> Account_List = [];
}
