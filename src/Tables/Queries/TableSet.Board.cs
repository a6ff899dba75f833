using System.Text.Json;
using Game.Config;

namespace Cfg.H;

// Soldiers on the board: drawing, merging and power
public sealed partial class TableSet
{
    const int FirstMergeLevelWithEra = 10;
    const int FixedRandomCount = 10000;

    /// <summary>A row of <see cref="CR8Config"/>.</summary>
    const int FullLuckRow = 530;

    /// <summary>A fixed sequence of random numbers for the merge field.</summary>
    public IReadOnlyList<int> RandomInts => Index(static tables =>
    {
        const string path = TableSchema.Folder + "RandomInts.bytes";
        using var stream = tables.Source.Open(path) ?? throw new FileNotFoundException(path);
        using var records = JsonDocument.Parse(stream);
        return records.RootElement[0].GetProperty("ints").EnumerateArray().Select(number => number.GetInt32()).ToArray();
    });

    public int FixedRandom(int position) => RandomInts[position % FixedRandomCount];

    /// <summary>Luck value at which the next draw is a lucky one.</summary>
    public double FullLuck => Get<CR8Config>(FullLuckRow).Val;

    /// <summary>Returns the price of the next ordinary draw in gold. Beyond the end of the table, the last price applies.</summary>
    public int DrawPrice(int drawsMade)
    {
        var prices = All<CArmyDrawCost>();
        int nextDraw = Math.Min(drawsMade + 1, prices.Count);
        var row = Find<CArmyDrawCost>(nextDraw) ?? prices[0];
        return row.Cost;
    }

    /// <summary>Returns the lowest soldier of each type that can be drawn at this stage.</summary>
    public CArmyDraw DrawKinds(int stage) => All<CArmyDraw>().LastOrDefault(row => row.Stage <= stage) ?? All<CArmyDraw>()[0];

    /// <summary>
    /// Returns the soldier in a timed chest. They are at least two merge levels above the lowest that can be drawn at this stage, even if
    /// the row of the chest contains a lower one. Otherwise they would be useless to a later army.
    /// </summary>
    public int SoldierInChest(int armyId, int stage)
    {
        const int lead = 2;
        var army = Get<CArmy>(armyId);
        int drawn = DrawKinds(stage).Card1.Max(card => Get<CArmy>(card).Quality);
        return army.IdAtLevel(Math.Max(army.Quality, drawn + lead));
    }

    /// <summary>Returns the highest merge level that a castle allows.</summary>
    public int MergeLevelAt(int castleLevel) =>
        All<CR8Tech>()
            .Where(row => row.Type == TechType.Castle && row.Level <= castleLevel)
            .Select(row => row.MergeLv)
            .DefaultIfEmpty()
            .Max();

    /// <summary>Returns the era required to merge two soldiers of this merge level.</summary>
    public int EraToMerge(int quality) => MetaConfig.Army_Compose_Limit.ElementAtOrDefault(quality - FirstMergeLevelWithEra);

    /// <summary>Returns the power of soldiers by merge level, from 1. Every third row of the table is a castle level.</summary>
    public List<int> SoldierPoints(int castleLevel) => Find<CArmyLvUp>(3 * castleLevel)?.CombatPoints ?? [];

    /// <summary>Returns a soldier type's factors at a city level (the row's position, not its column); null above the last one.</summary>
    public CArmyLevel? ArmyLevel(int armyType, int cityLevel)
    {
        var byKind = Index(static tables => tables.All<CArmyLevel>().OrderBy(row => row.CityLevel).ToLookup(row => row.SoldierId));
        return byKind[armyType].ElementAtOrDefault(cityLevel - 1);
    }
}
