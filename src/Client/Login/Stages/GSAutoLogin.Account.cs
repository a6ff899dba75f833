using static Plorn.SDKAuth.AuthV3CallbackCode;

namespace GameState;

// The last step of a login: the device notes how to reach this character next time.
public sealed partial class GSAutoLogin
{
    void OnAccountAck(AccountAck answer)
    {
        if (answer.errCode != ErrCodeSuccess || character == null) return;

        LoginMgr.I.SetAccountInfo(answer.accountInfo);

        // A way in that only another device knows would be refused at each later start.
        var accounts = answer.accountInfo?.accounts ?? [];
        var ways = accounts.Where(way => LoginAuthType.GetSDKLoginType(way.userType) != SDKLoginType.Unknown);
        if (ways.MaxBy(way => way.lastLogin) is { } newest)
            RememberSignIn(newest.userType, newest.userName);
        else
            BindNewIdentity($"{SDK.I.Udid}@{Clock.UtcNow.ToLocalTime().Ticks}");
        EventMgr.FireEvent(TEventType.AccountInfoRefresh);
    }

    // An account that no sign-in leads to could never be entered again.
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

        // A passport may have led back to the device's own account. Its proof is none for the device's own sign-in.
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
