using Game.Config;

namespace Cfg.H;

// The rules of the world map that client and server must answer alike.
public sealed partial class TableSet
{
    /// <summary>How many milliseconds a rally waits for those who are on their way when its time is up.</summary>
    public const long RallyPatience = 120_000;

    /// <summary>How many line-ups a rally has room for, its organizer's too.</summary>
    public static int RallyPlaces => (int)MetaConfig.RallyPlayerNum;

    /// <summary>
    /// How many victories of a day bring all that the row of a rally's monster shows. Later ones bring only the first of it.
    /// </summary>
    public const int GoldenRallies = 5;

    const int MarchSpeedRow = 10135037;

    /// <summary>The won stages from which on rallies go against the next level.</summary>
    static readonly int[] rallyStages = [0, 28, 34, 42, 52];

    /// <summary>Where the altars of a server's map stand, and the buildings that alliances fight for.</summary>
    /// <param name="number">The file's number, from <see cref="CMapSize.RandomUnit"/>.</param>
    public static string PlacesFile(int number) => $"{TableSchema.Folder}RandomMapUnit/RandomMapUnitCfg_{number}.tsv";

    /// <summary>How long a march takes, in whole seconds.</summary>
    /// <param name="distance">The straight line, less half of the ground that start and target occupy.</param>
    /// <param name="bonus">All bonuses on the speed together: .1 is 10 %.</param>
    public int MarchSeconds(double distance, double bonus, bool isRally = false)
    {
        double speed = MarchSpeed(isRally ? MetaConfig.RallyMovingSpeed : MetaConfig.TroopsMovingSpeed, bonus);
        return Math.Max(1, (int)(distance / speed));
    }

    /// <summary>In units a second.</summary>
    /// <param name="speed">The speed of those who march, without any bonus.</param>
    /// <inheritdoc cref="MarchSeconds"/>
    public double MarchSpeed(double speed, double bonus) => (Find<CConstConfig>(MarchSpeedRow)?.Val ?? 1) * speed * (1 + bonus);

    /// <summary>The speed that a line-up gains: .1 is a tenth.</summary>
    /// <param name="bonus">
    /// Gives a property of the player's by its id, with what the line-up's heroes add to it. Fractions are in ten-thousandths.
    /// </param>
    public static double MarchSpeedBonus(Func<int, double> bonus)
    {
        double shares = bonus(GameConfig.AllianceMarchSpeedBuffId) + bonus(GameConfig.TechBuffTroopSpeedUpId);
        return bonus(GameConfig.MonthCardBuffSpeedUpId) + shares / Whole;
    }

    /// <summary>The combat power of a monster; 0 for a level that its band doesn't have.</summary>
    public int MonsterPower(int band, int level) => MonsterRow(band, level)?.BeginNum ?? 0;

    public CNpcTroopPower? MonsterRow(int band, int level)
    {
        var row = Find<CNpcTroopPower>(MonsterId(band, level));
        return row?.Type == band ? row : null;
    }

    /// <summary>
    /// What a city's move takes: on the player's alliance's land its cheaper item, unless the player has only the other one.
    /// </summary>
    /// <param name="countOf">How many of an item the player has.</param>
    public static int MovingItem(bool isToOwnLand, Func<int, long> countOf)
    {
        int common = (int)MetaConfig.NormalTeleportItemID;
        int allied = (int)MetaConfig.UnionTeleportItemID;
        if (!isToOwnLand) return common;

        bool hasOnlyCommon = countOf(allied) <= 0 && countOf(common) != 0;
        return hasOnlyCommon ? common : allied;
    }

    /// <summary>
    /// The level of a rally's target that suits a player at that stage and his friends. He can't search for a higher one.
    /// </summary>
    public static int RallyLevelAt(int stage) => rallyStages.Count(first => stage >= first);

    /// <summary>The highest level of rallies' targets.</summary>
    public static int MostRallyLevel => rallyStages.Length;

    /// <summary>The stage that opens a level of rallies' targets.</summary>
    public static int RallyStageOf(int level) => rallyStages[level - 1];

    /// <summary>What a summoned monster brings to somebody in that era.</summary>
    public IReadOnlyList<CValTypId_isi> SummonedPrizes(int band, int era)
    {
        if (Find<CNpcSpecialDrop>(band)?.Drop is not [_, ..] drops) return [];

        int reward = drops[Math.Clamp(era, 1, drops.Count) - 1];
        return Find<CReward>(reward)?.View ?? [];
    }

    /// <summary>The row of a monster of that level, in <see cref="CNpcTroop"/> too.</summary>
    public static int MonsterId(int band, int level) => 100 * band + level;

    /// <summary>The highest level of resource points that a player at that stage sees; 0 for none yet.</summary>
    public static int PointLevelAt(int stage) => (stage - 1) / 10;

    /// <summary>
    /// How fast a line-up gathers in an area's building, in hundredths of what that yields. The first who came are the fastest.
    /// </summary>
    /// <param name="place">In the order in which they came, from 0.</param>
    public static int GatheringShare(int place)
    {
        int faster = MetaConfig.UnionWarGatherRankSpeedUp.ElementAtOrDefault(place);
        return faster > 0 ? faster : 100;
    }

    /// <summary>How fast a line-up gathers in an area's building, in gold a millisecond.</summary>
    /// <param name="bonus">.1 is a tenth.</param>
    public static double GatheringSpeed(CUnionWarBuilding building, int place, double bonus) =>
        building.Yield[0].Val * GatheringShare(place) / 100 * (1 + bonus);

    /// <summary>
    /// Whether soldiers of a kind have the better of others on the map: bowmen of shieldbearers, these of surgeons, these of fire throwers,
    /// and these of bowmen. 0 is nobody.
    /// </summary>
    public static bool Restrains(int kind, int other)
    {
        int[] percent = kind switch
        {
            1 => MetaConfig.battle_restrict1,
            2 => MetaConfig.battle_restrict2,
            3 => MetaConfig.battle_restrict3,
            4 => MetaConfig.battle_restrict4,
            _ => [],
        };
        return percent.ElementAtOrDefault(other - 1) > 100;
    }

    /// <summary>What a kind's blows do to another on the map, beside what they do to all others.</summary>
    public static double BlowOn(int kind, int other) => Restrains(kind, other) ? 1.3 : 1;

    /// <summary>By how much more than its power a line-up is worth on the map, thanks to its drills.</summary>
    /// <inheritdoc cref="DrilledDamage"/>
    public static double EdgeOfDrills(Func<int, double> bonus, double bonds)
    {
        double health = 1 + bonus(MoreHealth) / Whole;
        double blows = (1 + DrilledDamage(bonus, bonds)) / Math.Max(.1, 1 - bonus(LessDamage) / Whole);
        return Math.Sqrt(health * blows);
    }

    /// <summary>What drills add to a line-up's damage on the map: .1 is a tenth. The bonds are in its power already.</summary>
    /// <param name="bonus">Gives a property by its id, with what the line-up's heroes add to it, in ten-thousandths.</param>
    /// <param name="bonds">What the bonds of the camp have added to that property: .1 is a tenth.</param>
    public static double DrilledDamage(Func<int, double> bonus, double bonds) => bonus(MoreDamage) / Whole - bonds;

    /// <summary>A row of <see cref="CSoldier"/>. What fights on the map gets no better than that of the last level.</summary>
    public static int SoldierRow(int kind, int level) => CR8Soldier.IdOf(kind, Math.Clamp(level, 1, CR8Soldier.HighestLevel));

    /// <summary>The names of the acts among these ids that exist.</summary>
    public List<string> ActNames(IEnumerable<int> actIds) =>
        [.. actIds.Where(id => id > 0).Select(Find<CSkillActList>).OfType<CSkillActList>().Select(act => act.Name)];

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
}
