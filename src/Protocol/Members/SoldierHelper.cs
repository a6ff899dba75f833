using System.Diagnostics.CodeAnalysis;
using Cfg.G;
using Cfg.H;

namespace cspb;

public static class SoldierHelper
{
    /// <summary>The maximum numbers of soldiers that one model represents, two models, and so on.</summary>
    static readonly Dictionary<MapUnitType, int[]> thresholds = new()
    {
        [MapUnitPlayerTroop] = [50, 100, 200, 300, 400, 500, 600, 700, 800, 900, 1000, 1200, 1400, 1600, 1800],
        [MapUnitNpcTroop] = [500, 1000, 2000],
        [MapUnitRallyTroop] =
            [50, 100, 200, 300, 400, 500, 600, 700, 800, 900, 1000, 1100, 1200, 1300, 1400, 1500, 1600, 1800, 1900, 2000, 2100, 2200, 2300],
    };

    /// <summary>Returns one entry for each group that has a row. Also sorts the given list by category and display order.</summary>
    public static List<DisplaySoldier> GetDisplaySoldiers(List<TroopSoldier> soldiers, List<EvoInfo>? evoInfo, MapUnitType type)
    {
        Reorder(soldiers, group => (group.Row?.Category, group.Row?.DisplayOrder));
        return
        [
            .. from soldier in soldiers
               let row = soldier.getData()
               where row != null
               select new DisplaySoldier
               {
                   ID = row.Id,
                   DisplayCount = 1,
                   SoldierCount = soldier.curNum,
                   IsZero = soldier.curNum == 0,
                   evoInfo = GetSoldierEvoInfo(evoInfo, soldier.CfgID),
               },
        ];
    }

    /// <summary>
    /// Returns a copy of each category's best group, with the category's total numbers. Also sorts the list by level, highest first.
    /// </summary>
    [return: NotNullIfNotNull(nameof(soldiers))]
    public static Dictionary<int, TroopSoldier>? GroupSoldierByType(List<TroopSoldier>? soldiers)
    {
        if (soldiers == null) return null;

        Reorder(soldiers, group => -group.Level);
        return soldiers.GroupBy(group => group.RequiredRow.Category).ToDictionary(category => category.Key, category => new TroopSoldier
        {
            CfgID = category.First().CfgID,
            curNum = category.Sum(group => group.curNum),
            maxNum = category.Sum(group => group.maxNum),
        });
    }

    /// <summary>
    /// Number of models that represent the given number of soldiers; 0 for a type without models. The map doesn't use this: the number of
    /// figures in a troop comes from <see cref="CTroopFormation"/>.
    /// </summary>
    public static int GetDisplayCount(int realCount, MapUnitType type) =>
        thresholds.TryGetValue(type, out int[]? steps) ? 1 + steps.Count(step => step < realCount) : 0;

    public static CR8Soldier? GetCR8Soldier(int soldierId) =>
        CH<CR8Soldier>.I(soldierId < CR8Soldier.IdsPerKind ? soldierId : GetSoldierCfgId(soldierId, soldierId % 1000));

    /// <summary>The id of the same soldier at the given level, but at most the highest one.</summary>
    public static int GetSoldierCfgId(int soldierId, int level) => soldierId / 1000 * 1000 + Math.Min(CR8Soldier.MaxLevel, level);

    public static EvoInfo? GetSoldierEvoInfo(List<EvoInfo>? evoInfo, int soldierId) =>
        soldierId > 0 ? evoInfo?.Find(evolution => evolution?.soldierType == soldierId / CR8Soldier.IdsPerKind) : null;

    public static int GetSoldierTypeFromOld(int id) => id < 110000 ? id / CR8Soldier.IdsPerKind : 1;

    internal static int PriorityOf(CSoldier row) => TableSet.Current.Get<CSoldierCategory>(row.Category).FormationSortPriority;

    static void Reorder<TKey>(List<TroopSoldier> soldiers, Func<TroopSoldier, TKey> key)
    {
        var sorted = soldiers.OrderBy(key).ToArray();
        soldiers.Clear();
        soldiers.AddRange(sorted);
    }
}
