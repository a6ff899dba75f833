namespace UI;

/// <summary>The keys of the five tabs, which are also the names of their buttons.</summary>
public static class MainMenuConst
{
    public const string CITY = "Skill", HERO = "Hero", TRAIN = "Train", ALLIANCE = "Alliance", WORLD = "World";
}
