namespace Game.Data;

/// <summary>Ids of older hero skills and of one hero, which the tables no longer contain.</summary>
public static class HeroSkillConfig
{
    public const int skillId = 20100;
    public const int HeroId = 303;
    public const int Hero302SkillId = 30201;
    public const int Hero301SkillId = 30101;
    public const int Hero401SkillId = 40101;
    public const int Hero40401SkillId = 40401;

    /// <summary>Whether the main screen shows the skill button of <see cref="HeroId"/> only.</summary>
    public static bool enableOldHero;
}
