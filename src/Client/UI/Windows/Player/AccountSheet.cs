namespace UI;

public sealed class AccountSheetData : PopupData
{
    readonly TaskCompletionSource<PassportCredentials?> answer = new();

    /// <summary>Number of the passport, 1 or 2.</summary>
    public required int Number { get; init; }

    public required PassportUse Use { get; init; }

    /// <summary>The result; null if the player has closed the window.</summary>
    public Task<PassportCredentials?> Result => answer.Task;

    public void End(PassportCredentials? passport) => answer.TrySetResult(passport);
}

/// <summary>Asks for the name and password of a passport, and exchanges them for its credentials.</summary>
[Popup("Player/AccountSheet")]
public sealed class AccountSheet : BasePopup
{
    [PopupField("Root/Letter")] Text number;
    [PopupField("Root/House")] Text title;
    [PopupField("Root/Hint")] Text hint;
    [PopupField("Root/Name")] InputField nameField;
    [PopupField("Root/Password")] InputField passwordField;
    [PopupField("Root/Error")] Text error;
    [PopupField("Root/SignInBtn/Text")] Text caption;

    bool isRequestPending;

    public override bool PopBackEnabled => true;

    AccountSheetData Sheet => (AccountSheetData)Data!;

    bool IsLink => Sheet.Use == PassportUse.Link;

    protected override void OnStart()
    {
        nameField.Submitted = passwordField.Focus;
        passwordField.Submitted = SignIn;
        nameField.Changed += _ => error.Value = "";
        passwordField.Changed += _ => error.Value = "";
        sceneObject.Child("Root/CancelBtn").OnClick(() => Close());
        sceneObject.Child("Root/SignInBtn").OnClick(SignIn);
    }

    protected override void OnDataReady()
    {
        isRequestPending = false;
        number.Value = $"{Sheet.Number}";
        title.Value = LocalizationMgr.Get(Sheet.Number == 1 ? "Account_first" : "Account_second");
        hint.Value = LocalizationMgr.Get(IsLink ? "Account_sheet_hint" : "Account_sheet_return");
        caption.Value = LocalizationMgr.Get(IsLink ? "MENU_acc_bind_Btn" : "Account_sheet_sign_in");

        nameField.Value = "";
        passwordField.Value = "";
        error.Value = "";
    }

    // At this point, the window is active even if it has been opened before.
    protected override void OnOpenStart() => nameField.Focus();

    protected override void OnCloseStart()
    {
        passwordField.Value = "";
        Sheet.End(null);
    }

    async void SignIn()
    {
        if (isRequestPending) return;

        isRequestPending = true;
        var sheet = Sheet;
        var (passport, refusal) =
            await PassportSignIn.Ask(IsLink ? "make" : "show", ("name", nameField.Value), ("password", passwordField.Value));

        // The window has been closed in the meantime.
        if (Data != sheet) return;

        isRequestPending = false;
        if (passport == null)
        {
            error.Value = LocalizationMgr.Get(refusal);
            return;
        }

        sheet.End(passport);
        Close();
    }
}
