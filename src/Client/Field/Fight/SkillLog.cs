using Game.Sprite;

namespace Game.Fight.Skill;

/// <summary>
/// Logs the skills used in the merge field, with their targets and damage. For designing skills. Plain attacks are left out because there
/// are too many.
/// </summary>
public static class SkillLog
{
    public static bool IsOn { get; set; }

    internal static void Use(TActor actor, CR8Skill skill, TActor? target)
    {
        if (!ShouldLog(skill)) return;

        string targetText = target == null ? "" : $" on {NameOf(target)}";
        Log.Info($"{NameOf(actor)} uses skill {skill.Id} ({(SkillTriggerModeEnum)skill.Mode}){targetText}");
    }

    internal static void Hit(CR8Skill skill, TActor target, int hurt)
    {
        if (ShouldLog(skill)) Log.Info($"Skill {skill.Id} takes {hurt} from {NameOf(target)}");
    }

    static bool ShouldLog(CR8Skill skill) => IsOn && skill.Mode != (int)SkillTriggerModeEnum.NONE;

    static string NameOf(TActor actor) => $"{actor.GetType().Name} {actor.Data.SpriteId}";
}
