using static Plorn.SDKAuth.AuthV3CallbackCode;

namespace UI;

/// <summary>Two channels for linking the game account, or for switching to the account that is linked there.</summary>
[Popup("Player/UISwitchAccount")]
public sealed partial class UISwitchAccount : HistoricPopup
{
    const string Panel = "Root/SwitchAccountPanel/";

    static readonly (string Node, SDKLoginType Channel)[] rows =
    [
        ("Google", SDKLoginType.GooglePlusV3), ("FaceBook", SDKLoginType.Facebook),
    ];

    [PopupField("Root/Title/TitleText")] Text title;

    /// <summary>Whether to ignore clicks, because a channel is in use.</summary>
    bool isBusy;

    public override bool PopBackEnabled => true;

    static bool IsBindMode => SetMgr.I.isBinded;

    protected override void OnLoad()
    {
        foreach (var (node, channel) in rows)
            sceneObject.Child($"{Panel}{node}/GoogleOn").OnClick(() => Choose(channel));
    }

    protected override void OnShown()
    {
        title.Value = LocalizationMgr.Get(IsBindMode ? "MENU_acc_bind_acc" : "MENU_acc_switch");
        isBusy = false;
        RefreshAccountBinding();
    }

    [PopupEvent(TEventType.AccountInfoRefresh)]
    void RefreshAccountBinding()
    {
        foreach (var (node, channel) in rows)
        {
            string authType = LoginAuthType.GetAuthType(channel);
            bool isBound = IsBindMode && LoginMgr.I.IsAccountBinding(authType);
            sceneObject.Child($"{Panel}{node}/GoogleOn").Active = !isBound;
            sceneObject.Child($"{Panel}{node}/GoogleOff").Active = isBound;

            // The name is only stored for the channel that was last used to log in or to link the account.
            string name = KeyStore.GetString(authType);
            if (name == "") name = LocalizationMgr.Get("MENU_acc_bound");
            sceneObject.Get<Text>($"{Panel}{node}/GoogleOff/Text/BindText").Value = $"({name})";
        }
    }

    void Choose(SDKLoginType channel)
    {
        if (isBusy) return;

        if (IsBindMode)
            Bind(channel);
        else if (rows.Any(row => LoginMgr.I.IsAccountBinding(LoginAuthType.GetAuthType(row.Channel))))
            SwitchTo(channel);
        else
            ConfirmSwitch(channel);
    }

    void Bind(SDKLoginType channel)
    {
        isBusy = true;
        PassportSignIn.Use = PassportUse.Link;
        SDKAuth.BindAccountV3(SDK.I.GetInitParameter(channel), (code, message, _) =>
        {
            PassportSignIn.Use = PassportUse.None;
            isBusy = false;
            if (code == AUTH_SUCCESS)
                StoreBinding(channel);
            else
                ReportBindingError(code, message);
        });
    }

    void StoreBinding(SDKLoginType channel)
    {
        string authType = LoginAuthType.GetAuthType(channel);
        SDKAuth.GetChannelUserInfo(LoginAuthType.GetAuthPlatform(channel), (_, _, user) =>
        {
            SDK.I.SetAccoutUserInfo(authType, user as SDKAuthChannelUserInfo);
            FloatTips.FloatKey("MENU_acc_bind_success");
            LoginMgr.I.AddBingInfo(authType);
            if (IsShow) RefreshAccountBinding();

            // The server's list also contains the account's name, which is needed to recognise a switch to the same account.
            MessageMgr.Send(new AccountReq { accountId = LoginMgr.I.loginData.accountID });
        });
    }

    static void ReportBindingError(SDKAuth.AuthV3CallbackCode code, string message)
    {
        bool isTaken = code == AUTH_BIND_ACCOUNT_THIRD_CHANNEL_HAS_CHARACTERS;
        D.Warning("The account can't be linked: {0}, {1}", code, message);
        FloatTips.FloatKey(isTaken ? "MENU_acc_bind_fail_already" : "MENU_acc_bind_fail");
        if (isTaken)
            BILog.UserFte("BindError", "BindError", new("BindError!", BILogInfo.GetBIFTEInfo()));
        else
            BILog.UserFte("BindError", "BindError_Login", new($"BindError:Login {message}  {code}!", BILogInfo.GetBIFTEInfo()));
    }
}
