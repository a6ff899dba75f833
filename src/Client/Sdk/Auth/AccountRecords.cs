namespace Plorn;

public enum CertifiedStatus { NotCertified = -1, Certified, Certifying, CertifiedFail }

/// <summary>An account, as described by the authorization service.</summary>
public abstract class AccountRecord
{
    /// <summary>The account token.</summary>
    public string jwt = "";
    public string account_id_str = "";
    public string account_name = "";
    public string ext_info = "";
    public long account_id;

    /// <summary>Expiry time of the token as a Unix time in seconds.</summary>
    public long expire_at;
    public List<object?>? allowed_scopes = [];
    public bool IsBindPhone;

    /// <summary>If a member can't be read, logs an error and stops. The members before it are kept.</summary>
    public void SetAuth2Info(string? text)
    {
        if (JsonMembers.Of(text) is not { } answer)
        {
            Log.Error("SetAuth2Info is null");
            return;
        }

        try
        {
            Read(answer);
        }
        catch (FormatException fault)
        {
            Log.Error($"Exception set auth account info.{fault.Message}");
        }
    }

    /// <summary>Omits the token, which is a secret.</summary>
    public override string ToString() => $"""
        account_id_str = {account_id_str}
        account_id = {account_id}
        account_name = {account_name}
        allowed_scopes = {string.Join(',', allowed_scopes ?? [])}
        expire_at = {expire_at}
        ext_info = {ext_info}
        """;

    protected virtual void Read(JsonMembers answer)
    {
        jwt = answer.Text("jwt");
        account_id_str = answer.Text("account_id_str");
        account_name = answer.Text("account_name");
        ext_info = answer.Text("ext_info");
        IsBindPhone = answer.Get("is_bind_phone_number", IsBindPhone);
        account_id = answer.Get("account_id", account_id);
        if (answer.Has("allowed_scopes")) allowed_scopes = answer.List("allowed_scopes");
        expire_at = answer.Get("expire_at", expire_at);
    }
}

/// <summary>The signed-in account, including its age verification.</summary>
public sealed class SDKAuthResultInfo : AccountRecord
{
    public bool is_cn_player;
    public bool anti_is_adult;
    public int anti_status = -1;
    public int anti_status_latest = -1;
    public int anti_fail_count;
    public int anti_is_holiday;
    public long anti_play_left_seconds;
    public long anti_play_end_at;
    public string anti_session_id = "";

    internal void ReadCertification(JsonMembers state)
    {
        anti_fail_count = state.Required<int>("fail_count");
        anti_status = state.Required<int>("status");
        anti_is_adult = state.Required<bool>("is_adult");
        anti_play_left_seconds = state.Required<long>("play_left_seconds");
        anti_play_end_at = state.Required<long>("play_end_at");
        anti_is_holiday = state.Required<int>("is_holiday");
        anti_status_latest = state.Required<int>("status_latest");
    }

    protected override void Read(JsonMembers answer)
    {
        base.Read(answer);
        is_cn_player = answer.Get("is_cn_player", is_cn_player);
        anti_session_id = answer.Get("session_id", anti_session_id);
        if (answer.Has("anti_addiction_info")) ReadCertification(answer.Object("anti_addiction_info"));
    }
}

/// <summary>The platform's response to a sign-in. If the sign-in was refused, it contains the error and any ban.</summary>
public sealed class AuthAccountInfo : AccountRecord
{
    /// <summary>"0" is a temporary ban, "1" a permanent one.</summary>
    public string forbid_type = "";
    public long forbid_until;

    /// <summary>-1 if the response has no error code, 0 if there is no readable response.</summary>
    public int error_code;
    public string error_msg = "";

    protected override void Read(JsonMembers answer)
    {
        base.Read(answer);
        forbid_type = answer.Text("forbid_type");
        forbid_until = answer.Get("forbid_until", 0L);
        error_code = answer.Get("error_code", -1);
        error_msg = answer.Text("error_msg");
    }
}

public sealed record AntiAddictionInfo(
    bool IsChinaPlayer, CertifiedStatus Status, bool IsAdult, long PlayLeftSecond, long PlayEndAt,
    string SessionId, int FailCount, int IsHoliday, CertifiedStatus StatusLatest);

/// <summary>An identity of a sign-in channel that is linked to the account.</summary>
public sealed record ChannelAccount(string UserTypeString, string UserName, string LastLogin, string CreateTime)
{
    public AuthPlatform UserType => Utils.CommonUtil.GetPlatformFromType(UserTypeString);
}
