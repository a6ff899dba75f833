namespace Logic;

/// <summary>Unlinks a sign-in channel from the account.</summary>
public sealed class LAccount : SessionIns<LAccount>
{
    string? accountType;

    public void Init() => MessageMgr.RegisterMsg<AccountUnlinkAck>(this, OnUnlinked);

    /// <summary>Unlinks the channel after the player has signed in with it, which proves that it is theirs.</summary>
    public void AccountUnlinkBind(SDKLoginType account_type)
    {
        accountType = LoginAuthType.GetAuthType(account_type);
        PassportSignIn.Use = PassportUse.SignIn;
        SDK.I.Login(account_type, OnSignedIn, LoginUserData.ForDevice(account_type), refreshToken: false);
    }

    void OnSignedIn(bool isok, SDKLoginUserInfo user, LoginUserData data)
    {
        PassportSignIn.Use = PassportUse.None;
        if (isok)
        {
            MessageMgr.Send(new AccountUnlinkReq
            {
                accessToken = PlatformInfo.I.accessToken,
                toUserType = accountType,
                toUserName = user.UserId,
                toPassword = user.Token,
            });
        }
        else
        {
            FloatTips.FloatKey("Account_unlink_failed");
        }
    }

    void OnUnlinked(AccountUnlinkAck answer)
    {
        if (answer.errCode != ErrCodeSuccess || accountType == null) return;

        LoginMgr.I.DeleteAccountBinding(accountType);
        LoginMgr.I.DeleteCharacterInfo(accountType);
        accountType = null;
        EventMgr.FireEvent(TEventType.AccountInfoRefresh);
    }
}
