namespace Logic;

// Languages, and texts that describe alliances in windows.
public sealed partial class LAllianceMgr
{
    const int FlagsPerRow = 5;

    Dictionary<int, CNationFlag>? languages;

    /// <summary>Languages that an alliance can have, by the value of <see cref="AllianceInfo.Lang"/>.</summary>
    public IReadOnlyDictionary<int, CNationFlag> LanCfgMap => languages ??= CH<CNationFlag>.RawList()
        .Where(row => row.IsLanguage)
        .GroupBy(row => row.IndexID)
        .ToDictionary(same => same.Key, same => same.Last());

    /// <summary>An alliance's name, with its tag in brackets before it.</summary>
    public static string FullName(UnionInfo alliance) => FullName(alliance.nickName, alliance.name);

    /// <inheritdoc cref="FullName(UnionInfo)"/>
    public static string FullName(string tag, string name) => UIHelper.Tagged(UIHelper.PlainName(tag), UIHelper.PlainName(name));

    public static string JoinRule(bool needApply) => LocalizationMgr.Get(needApply ? "UNION_need_apply" : "UNION_anyone_can_join");

    /// <summary>The name of a language; -1 for that of the player's alliance.</summary>
    public string GetUnionLang(int langId = -1)
    {
        int targetLangId = langId < 0 ? GetUnionLangId() : langId;
        return LanCfgMap.TryGetValue(targetLangId, out var row) ? LocalizationMgr.Get(row.Name) : "";
    }

    /// <summary>The language of the device's country; null if alliances can't have it.</summary>
    public CNationFlag? GetDefualtFlag()
    {
        string country = Foundation.LocaleCountryCode().ToUpperInvariant();
        return LanCfgMap.Values.FirstOrDefault(row => row.Country == country);
    }

    /// <summary>All languages in rows, for the window in which one is selected. That of the player's flag comes first.</summary>
    /// <param name="langId">The current selection.</param>
    public List<FlagPopData?[]> GetAllianceLanData(int langId)
    {
        var choices = LanCfgMap.Values
            .OrderByDescending(row => row.Id == LPlayer.I.NationalFlag)
            .ThenBy(row => row.DisplayOrder)
            .Select(row => new FlagPopData { flagCfg = row, isOnw = row.IndexID == langId });
        return [.. choices.Chunk(FlagsPerRow)];
    }
}
