namespace Cfg.G;

/// <summary>Actions that tasks count. The numbers are the tables' task types, which also determine where the "go" button leads.</summary>
public enum Deed
{
    StagesWon = 101,
    HeroLevels = 201,
    HeroDraws = 205,
    DragonSteps = 301,
    Research = 304,
    SpeedUps = 305,
    Draws = 401,
    Merges = 402,
    Monsters = 501,
    Marches = 503,
    GatheringMinutes = 504,
    Trainings = 602,
    Rallies = 703,
    Helps = 707,
    Donations = 715,
    Gifts = 718,
    HelpAsked = 719,
    IdleRewards = 2001,

    /// <summary>Increase over the player's highest power so far.</summary>
    PowerGained = 2006,

    DepotsEmptied = 2010,
}
