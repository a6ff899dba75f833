namespace Dizi.Game.Sprite.Skill;

/// <summary>Builds skills from their tables.</summary>
public static class SpriteSkillUtils
{
    /// <summary>
    /// Returns null for an id of 0 or less. If the skill's rows are invalid, logs an error and returns null or, for a normal attack, a
    /// plain hit, since a fight between units without any attack would never end.
    /// </summary>
    public static SkillInfoMgr? GetSkillInfoMgr(TActor actor, int skillId)
    {
        if (skillId <= 0) return null;

        try
        {
            return new(actor, Row<CArmySkill>(skillId));
        }
        catch (InvalidDataException mistake)
        {
            BattleAssets.Report($"初始化SkillInfoMgr失败 skillId={skillId}, {mistake.Message}");
            return skillId == actor.Data.commonAttackId ? SkillInfoMgr.CreateNormalHit(actor, skillId) : null;
        }
    }

    internal static T Row<T>(int id) where T : TBaseConfigEx, new() =>
        CH<T>.I(id) ?? throw new InvalidDataException($"{typeof(T).Name} has no row {id}");

    /// <summary>Ignores everything after the first 0.</summary>
    internal static IEnumerable<T> Rows<T>(IEnumerable<int> ids)
        where T : TBaseConfigEx, new() => ids.TakeWhile(id => id != 0).Select(Row<T>);
}
