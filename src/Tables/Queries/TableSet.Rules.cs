using System.Text.Json;
using Game.Config;

namespace Cfg.H;

// What client and server must answer alike.
public sealed partial class TableSet
{
    const int FirstMergeLevelWithEra = 10;
    const int FirstEraCellValue = 10000;
    const int FixedRandomCount = 10000;

    /// <summary>Rows of <see cref="CR8Config"/>.</summary>
    const int FullLuckRow = 530, HeroPlacesRow = 535;

    /// <summary>The fixed sequence that makes the board's chances the same on every machine.</summary>
    public IReadOnlyList<int> RandomInts => Index(static tables =>
    {
        const string path = TableSchema.Folder + "RandomInts.bytes";
        using var stream = tables.Source.Open(path) ?? throw new FileNotFoundException(path);
        using var records = JsonDocument.Parse(stream);
        return records.RootElement[0].GetProperty("ints").EnumerateArray().Select(number => number.GetInt32()).ToArray();
    });

    public int FixedRandom(int position) => RandomInts[position % FixedRandomCount];

    /// <summary>The rule that opens the feature with this key; letter case matters.</summary>
    public CUnlockConfig? UnlockRule(string key)
    {
        var rules = Index(static tables =>
            tables.All<CUnlockConfig>().DistinctBy(rule => rule.Constant).ToDictionary(rule => rule.Constant));
        return rules.GetValueOrDefault(key);
    }

    /// <summary>The box (a MailBoxType) in which letters of this template lie; 0 for none.</summary>
    public int MailBoxOf(int template) => Find<CMail>(template)?.Category switch
    {
        17151001 => 4, // news
        17151002 => 5, // reports
        17151003 => 2, // personal
        17151004 => 6, // alliance
        17151005 => 7, // reports in folders
        _ => 0,
    };

    /// <summary>How long an alliance's leader must have been away before another member can replace him.</summary>
    /// <param name="castle">The level of the leader's castle.</param>
    /// <param name="ofRank">What the table says for the other member's rank. It counts only for leaders with a very large castle.</param>
    public long SecondsToReplaceLeader(long castle, int ofRank)
    {
        if (castle > MetaConfig.Fast_Impeach_Level) return ofRank;

        float hours = MetaConfig.Fast_Impeach_Time_Para * castle + MetaConfig.Fast_Impeach_Time_Basic;
        return (long)MathF.Ceiling(hours) * 3600;
    }

    /// <summary>What each place brings when a nest's guard has fallen. A level without bands of its own has those of the first.</summary>
    public List<CNestGuardRewardGrad> GuardBands(int level)
    {
        var bands = All<CNestGuardRewardGrad>().ToLookup(band => band.Level);
        return [.. bands[bands.Contains(level) ? level : 1]];
    }

    /// <summary>A place beyond all bands gets what the last one brings.</summary>
    public CNestGuardRewardGrad? GuardBandOf(int level, int place)
    {
        var bands = GuardBands(level);
        return bands.Find(band => band.Rank.Spans(place)) ?? bands.LastOrDefault();
    }

    /// <summary>How far a castle lets soldiers be merged. Searches count the levels of monsters from there.</summary>
    public int MergeLevelAt(int castleLevel) =>
        All<CR8Tech>()
            .Where(row => row.Type == TechType.Castle && row.Level <= castleLevel)
            .Select(row => row.MergeLv)
            .DefaultIfEmpty()
            .Max();

    /// <summary>The era from which two soldiers of this merge level may merge.</summary>
    public int EraToMerge(int quality) => MetaConfig.Army_Compose_Limit.ElementAtOrDefault(quality - FirstMergeLevelWithEra);

    /// <summary>The luck at which the next draw is a lucky one.</summary>
    public double FullLuck => Get<CR8Config>(FullLuckRow).Val;

    /// <summary>The gold that the next draw costs. The last price stays.</summary>
    public int DrawPrice(int drawsMade)
    {
        var prices = All<CArmyDrawCost>();
        int nextDraw = Math.Min(drawsMade + 1, prices.Count);
        var row = Find<CArmyDrawCost>(nextDraw) ?? prices[0];
        return row.Cost;
    }

    /// <summary>The lowest cards that a draw at this stage can bring, one of each kind.</summary>
    public CArmyDraw DrawKinds(int stage) => All<CArmyDraw>().LastOrDefault(row => row.Stage <= stage) ?? All<CArmyDraw>()[0];

    /// <summary>Health, attack and power of a player's hero; null for a level that the table lacks.</summary>
    public CR8HeroAttribute? HeroStats(CR8Hero hero, int level)
    {
        var groups = Index(static tables => new RowGroups<CR8HeroAttribute>(tables, row => row.HeroAttribute));
        return groups[hero.HeroAttributeId]?.Find(row => row.HeroLevel == level);
    }

    /// <summary>Whether a cell of the player's formation is open; row and column count from 0.</summary>
    public bool IsCellOpen(int row, int column, int stage, int era)
    {
        int needed = CellUnlockValue(row, column);
        return needed < FirstEraCellValue ? stage > needed : era >= needed - FirstEraCellValue;
    }

    /// <summary>How many heroes may stand in a formation in that era.</summary>
    public int HeroPlaces(int era) => Get<CR8Config>(HeroPlacesRow).Array.Count(needed => needed <= era);

    /// <summary>What a soldier adds to the shown power, by merge level from 1 on. Every third row is a castle level's.</summary>
    public List<int> SoldierPoints(int castleLevel) => Find<CArmyLvUp>(3 * castleLevel)?.CombatPoints ?? [];

    /// <summary>The stage after which the cell opens, or 10000 plus the era in which it does.</summary>
    public int CellUnlockValue(int row, int column) => All<CFormationDizi>()[row].Get($"k{column + 1}") as int? ?? 0;

    /// <summary>The factors of a kind of soldier at a city level. The row's place counts, not its column; null beyond the last.</summary>
    public CArmyLevel? ArmyLevel(int armyType, int cityLevel)
    {
        var byKind = Index(static tables => tables.All<CArmyLevel>().OrderBy(row => row.CityLevel).ToLookup(row => row.SoldierId));
        return byKind[armyType].ElementAtOrDefault(cityLevel - 1);
    }

    /// <summary>The flag that an alliance with so many standing flags builds next; null when it has them all.</summary>
    public CUnionTerritory? NextFlag(int standingFlags) =>
        All<CUnionTerritory>().FirstOrDefault(row => row.TerritoryType == UnionTerritoryType.Flag && row.Max > standingFlags);

    /// <summary>The names of the acts among these ids that exist.</summary>
    public List<string> ActNames(IEnumerable<int> actIds) =>
        [.. actIds.Where(id => id > 0).Select(Find<CSkillActList>).OfType<CSkillActList>().Select(act => act.Name)];

    /// <summary>The row of an alliance's technology at a level.</summary>
    public static int AllianceTechId(int group, int level) => int.Parse($"{group}{level:00}");

    /// <summary>A price at a discount, without its fraction.</summary>
    /// <param name="factor">1 is the full price.</param>
    public static long Discounted(int price, float factor) => (long)((decimal)factor * price);

    /// <summary>The VIP level that so many points reach.</summary>
    public CVipInfo? VipLevel(long points) => All<CVipInfo>().LastOrDefault(row => row.Exp <= points);
}
