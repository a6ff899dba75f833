using System.Text.RegularExpressions;
using Plorn.Login;

namespace Plorn;

/// <summary>Signs in with an email address or phone number. Verifies it with a code, and stores the password that is then issued.</summary>
public abstract class CodeLoginProxy(AuthPlatform mode, string name, string userKey, string secretKey, string passwordMember)
    : StoredLoginProxy(mode, userKey, secretKey)
{
    public override Task<ChannelAnswer> Init(string? key) =>
        CurrentParam is not { } given ? ChannelAnswer.Error($"{name} Login init, config is empty.")
        : StoredUser != null ? Require($"{name} Login init")
        : CheckAddress(given);

    public override async Task<ChannelAnswer> Login()
    {
        if (StoredUser is { } stored) return SignIn(stored);
        if (CurrentParam is not { } given) return ChannelAnswer.Error($"{name} login, config is empty.");
        if (!given.InitSuccess) return ChannelAnswer.Error($"{name} login, init failed.");

        var answer = await Verify(given);
        string? password = answer.Members?.Text(passwordMember);
        if (string.IsNullOrWhiteSpace(password)) return ChannelAnswer.Error(answer.Message, answer.Content);

        // The platform expects the whole JSON object as the password.
        StoreCredentials(AddressOf(given), JsonMembers.Write(("password", password)));
        return ChannelAnswer.Ok("", answer.Content);
    }

    public override Task<ChannelAnswer> RefreshAccessToken() =>
        CurrentParam == null ? ChannelAnswer.Error($"{name} Login refresh token, config is empty.")
        : StoredUser is { } stored ? SignIn(stored)
        : ChannelAnswer.Error($"Not Exit Local {name} Login Data");

    protected abstract string AddressOf(SDKAuthInitparameter given);
    protected abstract ChannelAnswer CheckAddress(SDKAuthInitparameter given);
    protected abstract Task<HttpAnswer> Verify(SDKAuthInitparameter given);
}

public sealed partial class MailboxLoginProxy()
    : CodeLoginProxy(AuthPlatform.Email, "Mailbox", "mailbox_login_last_key_address", SecretKey, "email_password")
{
    const string SecretKey = "mailbox_login_last_key_password";

    public static bool IsMailboxPasswordSaved() => KeyStore.GetString(SecretKey) != "";

    public static bool IsMailAddressValid(string? mailAddress) => mailAddress != null && MailAddress().IsMatch(mailAddress);

    protected override string AddressOf(SDKAuthInitparameter given) => given.MailAddress ?? "";

    protected override ChannelAnswer CheckAddress(SDKAuthInitparameter given) =>
        string.IsNullOrWhiteSpace(given.MailAddress) || IsMailAddressValid(given.MailAddress)
            ? Require("Mailbox Login init", ("mail address", given.MailAddress), ("code", given.Code))
            : ChannelAnswer.Error("Mailbox Login init, mail address is inValid.");

    protected override Task<HttpAnswer> Verify(SDKAuthInitparameter given) =>
        SDKAuthImplement.Instance.VerifyMailboxCode(AddressOf(given), given.Code);

    [GeneratedRegex(@"^\w+([-+.]\w+)*@\w+([-.]\w+)*\.\w+([-.]\w+)*$")]
    private static partial Regex MailAddress();
}

public sealed class PhoneLoginProxy()
    : CodeLoginProxy(AuthPlatform.Phone, "Phone", "phone_login_last_key_number", SecretKey, "phone_password")
{
    const string SecretKey = "phone_login_last_key_password";

    public static bool CheckPassWordIsSaved() => KeyStore.GetString(SecretKey) != "";

    protected override string AddressOf(SDKAuthInitparameter given) => given.Phone;
    protected override ChannelAnswer CheckAddress(SDKAuthInitparameter given) =>
        Require("Phone Login init", ("phone", given.Phone), ("code", given.Code));
    protected override Task<HttpAnswer> Verify(SDKAuthInitparameter given) =>
        SDKAuthImplement.Instance.VerifyPhoneCode(given.Phone, given.Code);
}
