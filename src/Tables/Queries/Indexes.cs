using AttributeRow = Cfg.G.CR8HeroAttribute;
using ExpRow = Cfg.G.CR8HeroExp;
using PowerRow = Cfg.G.CNpcTroopPower;
using StageRow = Cfg.G.CR8Stage;

namespace Cfg.C;

// Each index is built when it is needed. The Init methods only build it earlier.

/// <summary>The stage rows by level.</summary>
public sealed partial class CR8Stage
{
    public static void InitComposeInfo() => _ = LevelsOf(TableSet.Current);

    public static void UpdateComposeInfo(StageRow? row) => LevelsOf(TableSet.Current).Add(row);

    /// <summary>Never returns an empty list: for levels beyond the file, new rows are generated on each call.</summary>
    /// <param name="tables">Defaults to the client's tables.</param>
    public static List<StageRow> GetComposeList(int id, TableSet? tables = null)
    {
        tables ??= TableSet.Current;
        return LevelsOf(tables)[id] ?? GetMySelfStage(id, tables);
    }

    public static List<StageRow> GetMySelfStage(int id, TableSet tables) => StageRow.IsBossLevel(id)
        ? [StageRow.CreateBossStageData(id, tables)]
        : [StageRow.CreateSimpleStageData(id, 0, tables), StageRow.CreateSimpleStageData(id, 1, tables)];

    internal static List<StageRow> RowsInFile(int level, TableSet tables) => LevelsOf(tables)[level] ?? [];

    static RowGroups<StageRow> LevelsOf(TableSet set) =>
        set.Index(static tables => new RowGroups<StageRow>(tables, row => row.Refresh));
}

/// <summary>The experience rows by level group.</summary>
public sealed partial class CR8HeroExp
{
    static RowGroups<ExpRow> Groups => TableSet.Current.Index(static tables => new RowGroups<ExpRow>(tables, row => row.LevelGroup));

    public static void InitHeroExpInfo() => _ = Groups;

    public static void UpdateHeroAttribute(ExpRow? row) => Groups.Add(row);

    /// <summary>If there is no row for the level, returns the group's highest one. Returns null for an unknown group.</summary>
    public static ExpRow? GetHeroExp(int id, int level)
    {
        if (Groups[id] is not { } rows) return null;

        return rows.Find(row => row.HeroLevel == level) ?? rows.MaxBy(row => row.HeroLevel);
    }
}

/// <summary>The attribute rows by attribute group.</summary>
public sealed partial class CR8HeroAttribute
{
    const int ModelLevel = 50;

    static RowGroups<AttributeRow> Groups =>
        TableSet.Current.Index(static tables => new RowGroups<AttributeRow>(tables, row => row.HeroAttribute));

    public static void InitHeroAttributeInfo() => _ = Groups;

    public static void UpdateHeroAttribute(AttributeRow? row) => Groups.Add(row);

    /// <summary>
    /// A missing level is generated from level 50, or from the highest one if that is missing too. Returns null for an unknown group.
    /// </summary>
    public static AttributeRow? GetHeroAttributeList(int id, int level, int quality)
    {
        if (Groups[id] is not { } rows) return null;
        if (rows.Find(row => row.HeroLevel == level) is { } existing) return existing;

        var model = rows.FindLast(row => row.HeroLevel == ModelLevel) ?? rows.MaxBy(row => row.HeroLevel)!;
        var created = new AttributeRow();
        created.GenerateConfig([model, level, quality]);
        rows.Add(created);
        return created;
    }
}

/// <summary>Power rows by troop class. The file must contain all levels of a class in order, from 1 upwards.</summary>
public sealed partial class CNpcTroopPower
{
    static Dictionary<int, List<PowerRow>> Classes => TableSet.Current.Index(static tables =>
    {
        Dictionary<int, List<PowerRow>> classes = [];
        foreach (var row in tables.All<PowerRow>()) FileUnder(classes, row);
        return classes;
    });

    public static void InitComposeInfo() => _ = Classes;

    public static void UpdateComposeInfo(PowerRow? row) => FileUnder(Classes, row);

    /// <summary>Returns the last row for levels above it, and null for an unknown class.</summary>
    /// <exception cref="ArgumentOutOfRangeException">The level is below 1.</exception>
    public static PowerRow? GetNpcTroopPower(int npcId, int level)
    {
        if (!Classes.TryGetValue(npcId, out var rows)) return null;

        return level > rows.Count ? GetMaxLevelNpcTroopPower(rows) : rows[level - 1];
    }

    public static PowerRow? GetMaxLevelNpcTroopPower(List<PowerRow>? list) => list?.LastOrDefault();

    static void FileUnder(Dictionary<int, List<PowerRow>> classes, PowerRow? row)
    {
        if (row is not { Level: > 0 }) return;

        var rows = classes.GetOrAdd(row.Type);
        if (row.Level <= rows.Count)
            rows[row.Level - 1] = row;
        else
            rows.Add(row);
    }
}
