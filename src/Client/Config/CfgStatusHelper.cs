namespace Cfg.Helper;

/// <summary>Reads status entries by their <see cref="StatusType"/>.</summary>
public static class CfgStatusHelper
{
    /// <summary>For buffs, returns the name of their category. Empty for an unknown type or id.</summary>
    public static string GetStatusName(string type, int id) => type switch
    {
        StatusType.Power when CH<CPower>.I(id) is { } power => power.Name,
        StatusType.Buff when CH<CBuff>.I(id) is { } buff && CH<CBuffCategory>.I(buff.Category) is { } category => category.Name,
        _ => "",
    };

    public static int GetStatusValue(CValTypIdArg1_isii status) => status.Typ == StatusType.Buff ? status.Arg1 : status.Val;
}
