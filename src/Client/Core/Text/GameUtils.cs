namespace Public;

public static partial class GameUtils
{
    /// <summary>Returns the text of an error code, or its plain name if it has none.</summary>
    public static string GetErrorCodeLocalization(ErrCode errCode)
    {
        string key = $"{errCode}".ToLowerInvariant().Replace("errcode", "LC_ERRCODE_");
        return LocalizationMgr.HasKey(key) ? LocalizationMgr.Get(key) : ErrorCodeLocalization(errCode);
    }

    /// <summary>Returns the text whose key is the name of the error code.</summary>
    public static string ErrorCodeLocalization(ErrCode code) => LocalizationMgr.Get($"{code}");

    /// <summary>Formats the time of day of a tick count.</summary>
    public static string GetTimeStr(long time) => new DateTime(time).ToString("HH:mm:ss");

    /// <summary>Converts rewards from a table to the server's format.</summary>
    public static List<TypIDVal> ConvertType(IEnumerable<CValTypId_isi> rewards) => [.. rewards.Select(ConvertType)];

    public static TypIDVal ConvertType(CValTypId_isi reward) => new() { typ = reward.Typ, ID = reward.Id, val = reward.Val };
}
