namespace Game.Data;

/// <summary>A VIP level. The player's points and gift are only updated in their current level.</summary>
public sealed class VipData(CVipInfo row)
{
    public long vipExp;

    /// <summary>Whether today's free gift has been claimed.</summary>
    public bool isGetFree;

    public CVipInfo vipInfoCfg => row;
    public int vipLv => vipInfoCfg.Level;
    public int vipId => vipInfoCfg.Id;

    /// <summary>The level's benefits, starting with the new ones.</summary>
    public IReadOnlyList<VipPropData> propList => field ??= VipPropData.Of(vipInfoCfg);

    internal bool isKnown { get; set; }

    int? NextExp => VipGameData.I.GetVipDataBuyLevel(vipLv + 1)?.vipInfoCfg.Exp;

    /// <summary>The points still needed for the next level; 0 at the last level.</summary>
    public long GetNextVipGapExp() => NextExp is { } next ? next - vipExp : 0;

    public float GetExpBarValue() => NextExp is { } next ? (float)vipExp / next : 0;

    public string GetExpShow() => $"{vipExp}/{NextExp ?? vipInfoCfg.Exp}";
}

/// <summary>A line among the benefits of a level.</summary>
public sealed record VipPropData(bool isNew, string title, string value, int BuffPropertyId)
{
    public static List<VipPropData> Of(CVipInfo level)
    {
        var earlier = CH<CVipInfo>.RawList()
            .TakeWhile(row => row.Level != level.Level)
            .SelectMany(row => row.Property)
            .ToHashSet();
        VipPropData[] lines =
        [
            .. level.Property.Select(CH<CVipProperty>.I)
                .OfType<CVipProperty>()
                .SelectMany(row => Lines(row, isNew: !earlier.Contains(row.Id))),
        ];
        var news = lines.Where(line => line.isNew);
        var others = lines.Where(line => !line.isNew);
        return
        [
            .. news.OrderBy(line => line.title, StringComparer.Ordinal).ThenBy(line => line.value, StringComparer.Ordinal),
            .. others.OrderByDescending(line => line.BuffPropertyId),
        ];
    }

    static IEnumerable<VipPropData> Lines(CVipProperty row, bool isNew)
    {
        var property = CH<CBuffProperty>.I(row.BuffPropertyId);
        string amount = property == null ? "" : $"+{PlayerBuffHelper.Written(row.Value, property.ValueType)}";
        string text = row.Desc is "" or "0"
            ? ShopSkinMgr.GetBuffPropDesc(row.BuffPropertyId, row.Value)
            : LocalizationMgr.Get(row.Desc);
        if (text == "") return [];

        // Texts contain line breaks as two characters, a backslash and an "n".
        return text.Split(@"\n").Select(line => new VipPropData(isNew, line, amount, row.BuffPropertyId));
    }
}
