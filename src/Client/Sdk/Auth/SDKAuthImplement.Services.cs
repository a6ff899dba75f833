using static Plorn.SDKAuth.AuthV3CallbackCode;

namespace Plorn;

// Further requests of a signed-in account to the authorization service
public sealed partial class SDKAuthImplement
{
    static string GameName => V3SDKManager.Instance.appInfo.GameId;

    public async Task<AuthResult> AccountFind()
    {
        if (CurrentAccountID == "") return new(AUTH_MISSING_PARAMTERS, "Missing account id!", "");

        var answer = await SDKCore.SendAsAccount(
            Names.ServerName.Auth, "/account/find", SDKCore.Method.Get, new() { ["account_id"] = CurrentAccountID });
        List<ChannelAccount> accounts = [];

        // Codes with a single digit, such as 0, aren't errors.
        if (answer.Members?.Text("error_code") is { Length: >= 2 } error)
            return new(AUTH_UNKNOWN_ERROR, $"Response error code.errorCode={error} message={answer.Message}", accounts);
        if (answer.Members is not { } members || !members.Names.Contains("accounts"))
            return new(AUTH_UNKNOWN_ERROR, $"Exception find account! e=no list of accounts message={answer.Message}", accounts);

        accounts.AddRange(
            from item in members.List("accounts") ?? []
            let entry = JsonMembers.Of(item) ?? new([])
            select new ChannelAccount(
                entry.Text("user_type"), entry.Text("user_name"), entry.Text("last_login"), entry.Text("create_time")));
        return new(AUTH_SUCCESS, "Success!", accounts);
    }

    public Task<AuthResult> RequestPhoneCode(string phone) =>
        RequestCode("/sms/verification/code", new() { ["phone_number"] = phone, ["game_name"] = GameName });

    public Task<AuthResult> GetMailboxCode(string mailAddress) =>
        RequestCode("/email/verification/code",
            new() { ["email"] = mailAddress, ["game_name"] = GameName, ["language"] = Foundation.LocaleLanguageCode() });

    public Task<HttpAnswer> VerifyPhoneCode(string phone, string code) =>
        PostAsAccount("/sms/verify/verification/code", new() { ["phone_number"] = phone, ["verification_code"] = code });

    public Task<HttpAnswer> VerifyMailboxCode(string mailAddress, string code) =>
        PostAsAccount("/email/verify/verification/code", new() { ["email"] = mailAddress, ["verification_code"] = code });

    /// <summary>If successful, the result contains the new <see cref="AntiAddictionInfo"/>.</summary>
    public async Task<AuthResult> MakeCertification(string name, string idCard)
    {
        var account = V3SDKManager.Instance.AuthResultInfo;
        var answer = await PostAsAccount(
            "/account/idcard/authentication", new() { ["id_name"] = name, ["id_num"] = idCard, ["account_id"] = account.account_id });
        if (answer.Members is not { } state) return InvalidResponse(answer);
        if (state.Text("error_code") != "") return new(AUTH_UNKNOWN_ERROR, $"ErrorCode invalid. message={answer.Message}", "");

        try
        {
            account.ReadCertification(state);
            return new(AUTH_SUCCESS, "Success!", GetCertificationInfo());
        }
        catch (FormatException fault)
        {
            return new(AUTH_UNKNOWN_ERROR, $"Exception make Certification! message={answer.Message} e={fault.Message}", "");
        }
    }

    public AntiAddictionInfo GetCertificationInfo()
    {
        var account = V3SDKManager.Instance.AuthResultInfo;
        return new(
            account.is_cn_player, (CertifiedStatus)account.anti_status, account.anti_is_adult, account.anti_play_left_seconds,
            account.anti_play_end_at, account.anti_session_id, account.anti_fail_count, account.anti_is_holiday,
            (CertifiedStatus)account.anti_status_latest);
    }

    static async Task<AuthResult> RequestCode(string path, Dictionary<string, object?> fields)
    {
        var answer = await PostAsAccount(path, fields);
        return answer.Members?.Has("success") == true
            ? AuthResult.Of(IsSuccess(answer), answer.Message, answer.Content)
            : InvalidResponse(answer);
    }

    static Task<HttpAnswer> PostAsAccount(string path, Dictionary<string, object?> fields) =>
        SDKCore.SendAsAccount(Names.ServerName.Auth, path, SDKCore.Method.Post, fields);

    static bool IsSuccess(HttpAnswer answer) => answer.Members?.Text("success").ToLowerInvariant() is not (null or "" or "false" or "0");

    static AuthResult InvalidResponse(HttpAnswer answer) => new(AUTH_UNKNOWN_ERROR, $"response dict invalid. message={answer.Message}", "");
}
