namespace Public;

public static partial class GameUtils
{
    /// <summary>The text of an error code; its bare name when it has none.</summary>
    public static string GetErrorCodeLocalization(ErrCode errCode)
    {
        string key = $"{errCode}".ToLowerInvariant().Replace("errcode", "LC_ERRCODE_");
        return LocalizationMgr.HasKey(key) ? LocalizationMgr.Get(key) : ErrorCodeLocalization(errCode);
    }

    /// <summary>The text under the code's own name.</summary>
    public static string ErrorCodeLocalization(ErrCode code) => LocalizationMgr.Get($"{code}");

    /// <summary>The time of day of a tick count.</summary>
    public static string GetTimeStr(long time) => new DateTime(time).ToString("HH:mm:ss");

    /// <summary>A table's rewards in the form in which the server sends them.</summary>
    public static List<TypIDVal> ConvertType(IEnumerable<CValTypId_isi> rewards) => [.. rewards.Select(ConvertType)];

    public static TypIDVal ConvertType(CValTypId_isi reward) => new() { typ = reward.Typ, ID = reward.Id, val = reward.Val };
}
