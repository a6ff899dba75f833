using static Plorn.SDKAuth.AuthV3CallbackCode;

namespace GameState;

// The last step of a login: stores how to sign in next time to reach this character.
public sealed partial class GSAutoLogin
{
    void OnAccountAck(AccountAck answer)
    {
        if (answer.errCode != ErrCodeSuccess || character == null) return;

        LoginMgr.I.SetAccountInfo(answer.accountInfo);

        // Ignore channels that this device doesn't support, since they would be refused at every later start.
        var accounts = answer.accountInfo?.accounts ?? [];
        var supportedAccounts = accounts.Where(account => LoginAuthType.GetSDKLoginType(account.userType) != SDKLoginType.Unknown);
        if (supportedAccounts.MaxBy(account => account.lastLogin) is { } newest)
            RememberSignIn(newest.userType, newest.userName);
        else
            BindNewIdentity($"{SDK.I.Udid}@{Clock.UtcNow.ToLocalTime().Ticks}");
        EventMgr.FireEvent(TEventType.AccountInfoRefresh);
    }

    // Links a new anonymous sign-in, so that this device can access the account again.
    void BindNewIdentity(string identity)
    {
        SDKAuth.InitV3(AuthPlatform.Anonymous, OnSDKAuthInitCallback, SDKConfig.IsDebug, identity, SDKAuth.AnonymousPassword, identity);

        void OnSDKAuthInitCallback(SDKAuth.AuthV3CallbackCode code, string message, object? data)
        {
            if (code == AUTH_SUCCESS)
                SDKAuth.BindAccount(AuthPlatform.Anonymous, OnSDKAuthBindAccountCallback);
            else
                D.Error("SDKLogin Init Faild! e = {0}", message);
        }

        void OnSDKAuthBindAccountCallback(SDKAuth.AuthV3CallbackCode code, string message, object? data)
        {
            if (!LoginMgr.I.IsLogin || Current.playerid != character!.playerid) return;

            if (code == AUTH_SUCCESS)
                RememberSignIn(LoginAuthType.Anonymous, identity);
            else
                RememberCharacter();
            EventMgr.FireEvent(TEventType.AccountInfoRefresh);
        }
    }

    void RememberSignIn(string userType, string userName)
    {
        character!.logintype = userType;
        character.username = userName;

        // A passport may have led back to the device's own account. The anonymous sign-in doesn't accept the passport's proof.
        if (userType == LoginAuthType.Anonymous)
            Current.SignInAs(userType, userName, SDKAuth.AnonymousPassword);
        SDK.I.SaveLastLoginSDKAnoymousUDID(userName);
        RememberCharacter();
    }

    void RememberCharacter()
    {
        Current.logintype = character!.logintype;
        Current.username = character.username;
        LoginMgr.I.SetCharacterOrder(character, 0);
        LoginMgr.I.SaveAccounts();
    }
}
