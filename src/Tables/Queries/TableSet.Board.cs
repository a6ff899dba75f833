using System.Text.Json;
using Game.Config;

namespace Cfg.H;

// The soldiers of the board: how they are drawn and merged, and what they are worth.
public sealed partial class TableSet
{
    const int FirstMergeLevelWithEra = 10;
    const int FixedRandomCount = 10000;

    /// <summary>A row of <see cref="CR8Config"/>.</summary>
    const int FullLuckRow = 530;

    /// <summary>The fixed sequence that makes the board's chances the same on every machine.</summary>
    public IReadOnlyList<int> RandomInts => Index(static tables =>
    {
        const string path = TableSchema.Folder + "RandomInts.bytes";
        using var stream = tables.Source.Open(path) ?? throw new FileNotFoundException(path);
        using var records = JsonDocument.Parse(stream);
        return records.RootElement[0].GetProperty("ints").EnumerateArray().Select(number => number.GetInt32()).ToArray();
    });

    public int FixedRandom(int position) => RandomInts[position % FixedRandomCount];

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

    /// <summary>
    /// Whom a chest that opens by the clock holds in place of the soldier in its row. He is two merges ahead of those that are drawn at
    /// this stage, or a later army would have no use for him.
    /// </summary>
    public int SoldierInChest(int armyId, int stage)
    {
        const int lead = 2;
        var army = Get<CArmy>(armyId);
        int drawn = DrawKinds(stage).Card1.Max(card => Get<CArmy>(card).Quality);
        return army.IdAtLevel(Math.Max(army.Quality, drawn + lead));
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

    /// <summary>What a soldier adds to the shown power, by merge level from 1 on. Every third row is a castle level's.</summary>
    public List<int> SoldierPoints(int castleLevel) => Find<CArmyLvUp>(3 * castleLevel)?.CombatPoints ?? [];

    /// <summary>The factors of a kind of soldier at a city level. The row's place counts, not its column; null beyond the last.</summary>
    public CArmyLevel? ArmyLevel(int armyType, int cityLevel)
    {
        var byKind = Index(static tables => tables.All<CArmyLevel>().OrderBy(row => row.CityLevel).ToLookup(row => row.SoldierId));
        return byKind[armyType].ElementAtOrDefault(cityLevel - 1);
    }
}
