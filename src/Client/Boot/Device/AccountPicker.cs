namespace Script.Logo;

/// <summary>In the development environment, lets a tester choose the device id that the client signs in with.</summary>
public sealed class AccountPicker : Component
{
    const string List = "Root/BG/Scroll View/Viewport/Content";

    /// <summary>Shows the list. The returned wait ends when the tester closes the list.</summary>
    public Wait Show()
    {
        SceneObject.Active = true;
        return Wait.Until(() => !SceneObject.Active);
    }

    protected override void OnCreate()
    {
        var input = SceneObject.Get<InputField>("Root/BG/Input");
        SceneObject.Child("Root/BtnClose").OnClick(ApplyChoiceAndClose);
        SceneObject.Child("Root/BG/Input/BtnOK").OnClick(() =>
        {
            if (input.Value != "") SetUsingAccount(Logo.NewUDID(input.Value));
        });
        SceneObject.Child("Root/BG/AccountUsing/Viewport/BtnPaste").OnClick(() => SetUsingAccount(App.Clipboard));
        foreach (string account in PlatformInfo.I.GetDeviceIDs()) CreateAccountItem(account);
        ShowChosen();
    }

    void CreateAccountItem(string account)
    {
        var row = SceneObject.Child($"{List}/Item").Clone(SceneObject.Child(List));
        row.Active = true;
        row.Get<Text>("Viewport/Content/Text").Value = FirstUseOf(account);
        row.Child("Viewport/Content/Text").OnClick(() => SetUsingAccount(account));
        row.Child("Viewport/BtnCopy").OnClick(() => App.Clipboard = account);
        row.Child("Viewport/BtnDel").OnClick(() => Delete(account, row));
    }

    void Delete(string account, SceneObject row)
    {
        row.Destroy();
        bool wasLast = PlatformInfo.I.GetDeviceIDs() is [_];
        PlatformInfo.I.RemoveDeviceUniqueID(account);

        // The list is never empty: the device's own id replaces the last one.
        if (wasLast) CreateAccountItem(PlatformInfo.I.GetUsingAccount());
        ShowChosen();
    }

    void SetUsingAccount(string account)
    {
        if (account == "") return;

        if (PlatformInfo.I.SetUsingAccount(account)) CreateAccountItem(account);
        ShowChosen();
    }

    void ShowChosen()
    {
        string account = PlatformInfo.I.GetUsingAccount();
        SceneObject.Get<Text>("Root/BG/AccountUsing/Viewport/Content/AccountUsing").Value = account;
        SceneObject.Get<Text>("Root/BG/AccountShow/Viewport/Content/AccountShow").Value = FirstUseOf(account);
    }

    void ApplyChoiceAndClose()
    {
        SceneObject.Active = false;
        string account = PlatformInfo.I.GetUsingAccount();
        RecordFirstUse(account);

        // An id chosen in an earlier run only takes effect with this call. If none was chosen, this stores the device's own.
        PlatformInfo.I.SetUsingAccount(account);
    }

    static void RecordFirstUse(string account)
    {
        if (KeyStore.Has(account)) return;

        var now = Clock.UtcNow.ToLocalTime();
        KeyStore.Set(account, $"{now.Month}-{now.Day}  {now.Hour}:{now.Minute}");
    }

    /// <summary>Returns the time when the account was first used, or its id if it never was.</summary>
    static string FirstUseOf(string account) => KeyStore.GetString(account) is { Length: > 0 } time ? time : account;
}
