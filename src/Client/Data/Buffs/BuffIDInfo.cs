namespace Game.Data;

/// <summary>A property of line-ups that depends on the player's own bonuses and on the heroes in the line-up.</summary>
/// <param name="Name">A text key.</param>
/// <param name="IsAdd">False if the bonus reduces something.</param>
public sealed record BuffIDInfo(string Name, int BuffID, int HeroBuffID, bool IsAdd = true)
{
    public static readonly BuffIDInfo[] Military =
    [
        new("Property_damage_dealt", 51040, 61040),
        new("Property_damage_blocked", 51041, 61041),
        new("skillShow51021", 51021, 0),
        new("skillShow51007", 51007, 61007),
        new("skillShow51005", 51005, 61005),
        new("skillShow51022", 51022, 0),
        new("skillShow51006", 51006, 61006),
        new("skillShow51025", 51025, 61025),
        new("skillShow51033", 51033, 61033),
        new("skillShow51026", 51026, 61026),
        new("skillShow51032", 51032, 61032),
        new("Mail_War_Report_Soldier_Death_Rate", 51028, 61028, IsAdd: false),
        new("skillShow51029", 51029, 61029, IsAdd: false),
        new("skillShow51018", 51018, 61018),
        new("skillShow51015", 51015, 61015) { Equivalents = [GameConfig.AllianceMarchSpeedBuffId] },
        new("skillShow51016", 51016, 61016),
        new("skillShow51017", 51017, 61017),
    ];

    public static readonly BuffIDInfo[] Economy =
    [
        new("Vip_skillPro51009", 51009, 61009)
        {
            Equivalents =
            [
                GameConfig.GatherGoldBuffSpeedUpId, GameConfig.AllianceGoldSpeedBuffId,
                GameConfig.AllianceTerritoryGoldSpeedBuffId,
            ],
        },
        new("skillShow50051", 50051, 60051),
        new("skillShow50052", 50052, 60052),
        new("skillShow50053", 50053, 60053),
        new("skillShow50054", 50054, 60054),
        new("skillShow51012", 51012, 61012),
    ];

    /// <summary>Bonuses that affect gathering.</summary>
    public static readonly BuffIDInfo[] Gathering = [.. Economy, new("skillShow51017", 51017, 61017)];

    /// <summary>Further bonuses of the player and their alliance with the same effect.</summary>
    int[] Equivalents { get; init; } = [];

    /// <summary>The total bonus, in ten-thousandths.</summary>
    /// <param name="ofHeroes">The heroes' bonuses by property.</param>
    public double GetTotalBonus(IReadOnlyDictionary<int, double> ofHeroes) =>
        Equivalents.Append(BuffID).Sum(PlayerPropGameData.Bonus) + ofHeroes.GetValueOrDefault(HeroBuffID);
}
