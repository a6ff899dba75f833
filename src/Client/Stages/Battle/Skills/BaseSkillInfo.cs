namespace Dizi.Game.Sprite.Skill;

/// <summary>
/// A part of a skill: effect boxes, and the times at which they are released. <see cref="SkillEffectPlayer"/> keeps the time.
/// </summary>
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

    /// <summary>Seconds from the start of a cast.</summary>
    internal abstract IReadOnlyList<float> ReleaseTimes { get; }

    /// <summary>Each release goes to the next of the units aimed at, instead of to all.</summary>
    internal abstract bool TakesTargetsInTurn { get; }

    /// <summary>Whether a knock-back ends a cast after the release that it meets.</summary>
    internal virtual bool CanBeInterrupted => true;

    internal abstract void Release(int number, ReadOnlySpan<TActor> targets);
}
