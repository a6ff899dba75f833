namespace Game.Data;

/// <summary>The fixed ids of the older hero skills.</summary>
public static class HeroSkillConfig
{
    public const int skillId = 20100;
    public const int HeroId = 303;
    public const int Hero302SkillId = 30201, Hero301SkillId = 30101, Hero401SkillId = 40101, Hero40401SkillId = 40401;

    /// <summary>The main screen then shows the skill button of <see cref="HeroId"/> only.</summary>
    public static bool enableOldHero;
}
