namespace Dizi.Game.Sprite.Skill;

/// <summary>A part of a skill: effect boxes, and the times at which they are released by <see cref="SkillEffectPlayer"/>.</summary>
public abstract class BaseSkillInfo
{
    protected BaseSkillInfo(TActor caster, CArmySkill row, IEnumerable<CArmySkillEffectBox> boxes)
    {
        actor = caster;
        skill = row;
        lockTargetMgr = new(caster, row.TargetType, row.TargetNum);
        effectBoxList = [.. boxes.Select(box => new SkillEffectBox(this, box))];
    }

    public TActor actor { get; }
    public CArmySkill skill { get; }
    public SkillLockTargetMgr lockTargetMgr { get; }
    public IReadOnlyList<SkillEffectBox> effectBoxList { get; }

    /// <summary>Seconds from the start of a cast, without any change of the attack speed.</summary>
    internal abstract IReadOnlyList<float> ReleaseTimes { get; }

    /// <summary>Whether each release only affects the next target instead of all of them.</summary>
    internal abstract bool CyclesTargets { get; }

    /// <summary>Whether a knock-back ends the cast after the current release.</summary>
    internal virtual bool CanBeInterrupted => true;

    internal abstract void Release(int number, ReadOnlySpan<TActor> targets);
}
