namespace Game.Fight.Skill;

[Later("Level")]
public static class SkillUtils
{
    public static float GetSkillUpGradeFac(CR8Skill skill) => 0;
    public static int CanUpgradeSkillByConfig(CR8Skill skill) => 0;
}
