namespace Game.Data;

// Strength of heroes in the merge field, by attribute group.
public sealed partial class FightHeroData
{
    Dictionary<int, List<CR8HeroAttribute>>? heroAttributeData;

    public Dictionary<int, List<CR8HeroAttribute>> GetAttributeData() => heroAttributeData ??=
        CH<CR8HeroAttribute>.RawList().GroupBy(row => row.HeroAttribute).ToDictionary(group => group.Key, group => group.ToList());

    /// <summary>Rows are selected by their position in the group, not by their level. The last one applies to all higher levels.</summary>
    public CR8HeroAttribute? GetHeroAttrData(int attrId, int level) =>
        GetAttributeData().TryGetValue(attrId, out var rows) ? rows[Math.Clamp(level, 1, rows.Count) - 1] : null;
}
