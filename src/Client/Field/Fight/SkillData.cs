using Game.Fight.Skill;

namespace Game.Sprite.Fight;

/// <summary>The skills of an actor, grouped by what triggers them.</summary>
public sealed class SkillData(TActor actor)
{
    readonly Dictionary<int, List<TBaseSkill>> skillDic = [];

    /// <summary>The attack that a hero uses to free a soldier from the ice.</summary>
    TBaseSkill? iceBreaker;

    /// <summary>Null when the actor has none.</summary>
    public TBaseSkill? PlainAttack => GetSkills(SkillTriggerModeEnum.NONE)?[0];

    /// <summary>Number of plain attacks since the last skill that depends on it.</summary>
    public int CommonSkillUseCount { get; private set; }

    /// <summary>Loads the skills from the actor's table row. Soldiers get theirs from the barracks.</summary>
    public void InitSkillInfo()
    {
        Dispose();
        foreach (int skill in SkillsOfRow()) UpdateSkillInfo(skill);

        if (actor.Data.IsHero && CH<CR8Hero>.I(actor.Data.SpriteId) is { } hero)
            iceBreaker = SkillUtils.GetSkillInfo(actor, hero.Freeze);
    }

    public void UpdateSkillInfo(int skillId)
    {
        if (skillId < 1) return;

        if (SkillUtils.GetSkillInfo(actor, skillId) is { } skill)
            ListOf(skill.Row.Mode).Add(skill);
        else
            D.Error($"找不到这个技能:{skillId}");
    }

    /// <summary>Null when the actor has none of that kind.</summary>
    public List<TBaseSkill>? GetSkills(SkillTriggerModeEnum mode) =>
        skillDic.GetValueOrDefault((int)mode) is { Count: > 0 } skills ? skills : null;

    /// <summary>Uses the skill. If a hero's target is a soldier, breaks the ice around them instead.</summary>
    public void UseSkill(TBaseSkill? skill, TActor? target)
    {
        if (target is TSoldier && iceBreaker != null)
        {
            iceBreaker.Trigger(target);
            return;
        }

        if (skill == null) return;

        if (skill.Row.Mode == (int)SkillTriggerModeEnum.NONE) CommonSkillUseCount++;
        skill.Trigger(target);
    }

    public void ResetCommonSkillUseCount() => CommonSkillUseCount = 0;

    public void Update(float seconds)
    {
        foreach (var skills in skillDic.Values)
            foreach (var skill in skills) skill.Update(seconds);
        iceBreaker?.Update(seconds);
    }

    /// <summary>Cancels pending shots and melee hits. Projectiles in flight aren't affected.</summary>
    public void Reset()
    {
        foreach (var skills in skillDic.Values)
            foreach (var skill in skills) skill.Reset();
        iceBreaker?.Reset();
    }

    public void Dispose()
    {
        Reset();
        skillDic.Clear();
    }

    IReadOnlyList<int> SkillsOfRow()
    {
        int id = actor.Data.SpriteId;
        return actor.Data switch
        {
            { IsSolider: true } => actor.Data.SkillIdArr,
            { IsEnemy: true } => CH<CR8Monster>.I(id) is { } monster ? [monster.MonsterSkill] : [],
            { IsSummon: true } => CH<CR8Summon>.I(id) is { } summon ? [summon.Skill] : [],
            { IsDragon: true } => CH<CR8Dragon>.I(id)?.Skill ?? [],
            { IsHero: true } => CH<CR8Hero>.I(id) is { } hero ? [hero.NormalAttack, hero.ActiveSkill] : [],
            _ => [],
        };
    }

    List<TBaseSkill> ListOf(int mode) => skillDic.GetOrAdd(mode);
}
