namespace Game.Data;

// How strong heroes are in the merge field, by the group of their figures.
public sealed partial class FightHeroData
{
    Dictionary<int, List<CR8HeroAttribute>>? heroAttributeData;

    public Dictionary<int, List<CR8HeroAttribute>> GetAttributeData() => heroAttributeData ??=
        CH<CR8HeroAttribute>.RawList().GroupBy(row => row.HeroAttribute).ToDictionary(group => group.Key, group => group.ToList());

    /// <summary>The row's place in its group counts, not its level; the last one serves all higher levels.</summary>
    public CR8HeroAttribute? GetHeroAttrData(int attrId, int level) =>
        GetAttributeData().TryGetValue(attrId, out var rows) ? rows[Math.Clamp(level, 1, rows.Count) - 1] : null;
}
