namespace Public;

public static partial class GameUtils
{
    public static string GetErrorCodeLocalization(ErrCode errCode)
    {
        string key = $"{errCode}".ToLowerInvariant().Replace("errcode", "LC_ERRCODE_");
        return LocalizationMgr.Get(LocalizationMgr.HasKey(key) ? key : $"{errCode}");
    }
}
