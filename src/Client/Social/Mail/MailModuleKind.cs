namespace Logic;

/// <summary>Types of modules that a letter can contain. Ids in the table of modules.</summary>
public static class MailModuleKind
{
    public const int Text = 17131001;
    public const int Rewards = 17131002;
    public const int ScoutedPlayer = 17131003;
    public const int Gathered = 17131021;

    public const int Fighters = 17131022;
    public const int Losses = 17131023;
    public const int Prizes = 17131024;
    public const int FirstPrizes = 17131025;
    public const int Plunder = 17131027;

    /// <summary>Links to the course of the battle and to the bonuses of both sides.</summary>
    public const int FightDetails = 17131029;

    /// <summary>Rewards that are only displayed, instead of those that can be claimed.</summary>
    public const int ShownRewards = 17132009;

    public const int AllianceGathered = 17132013;
    public const int WarPlunder = 17132014;
    public const int WarWeek = 17132015;
    public const int Office = 17132016;
    public const int NestGuard = 17132018;
    public const int MonsterRanking = 17132026;

    /// <summary>Start of the range of modules for scouting reports.</summary>
    public const int FirstScoutModule = 17132019;
    public const int CityDefence = 17132024;
    public const int LastScoutModule = 17132025;
}
