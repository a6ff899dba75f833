namespace Dizi.Game.Sprite.Skill;

/// <summary>Builds skills from their tables.</summary>
public static class SpriteSkillUtils
{
    /// <summary>
    /// Null for an id of 0 or less. A skill whose rows are broken is reported and left out; a normal attack is replaced by a plain blow,
    /// since a fight between units without one would never end.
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
            return skillId == actor.Data.commonAttackId ? SkillInfoMgr.PlainBlow(actor, skillId) : null;
        }
    }

    internal static T Row<T>(int id) where T : TBaseConfigEx, new() =>
        CH<T>.I(id) ?? throw new InvalidDataException($"{typeof(T).Name} has no row {id}");

    /// <summary>In the skill tables a 0 ends a list of ids.</summary>
    internal static IEnumerable<T> Rows<T>(IEnumerable<int> ids)
        where T : TBaseConfigEx, new() => ids.TakeWhile(id => id != 0).Select(Row<T>);
}
