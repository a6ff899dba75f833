using static Dizi.Game.Sprite.Skill.SpeAtkTriggerCondTypeEnum;

namespace Dizi.Game.Sprite.Skill;

/// <summary>Additional boxes that follow a box with a certain probability, if a condition is met.</summary>
public sealed class SpecialEffect
{
    readonly CArmySkillSpeEffect row;
    readonly BaseSkillInfo part;
    readonly List<SkillEffectBox> boxes = [];

    public SpecialEffect(CArmySkillSpeEffect cfg, BaseSkillInfo skillInfo)
    {
        row = cfg;
        part = skillInfo;
        foreach (int id in cfg.EffectBox)
        {
            if (CH<CArmySkillEffectBox>.I(id) is { } box)
                boxes.Add(new(skillInfo, box));
            else
                BattleAssets.Report($"配置表ArmySkillSpeEffect的效果盒未找到配置. EffectBox={id}");
        }
    }

    /// <summary>Only uses a random number if the condition is met.</summary>
    /// <param name="killed">Whether the previous box has killed a unit. Always false if its effect was delayed.</param>
    public bool CheckPassSpecialEffectTrigger(bool killed) => CheckSpecialEffectCond(killed) && Dice.Between(0, 10000) < row.Probability;

    /// <summary>Called after a box that has hit the given units.</summary>
    /// <param name="aimedAt">The unit at which the box was aimed; the last one if there were several.</param>
    public void Play(List<TActor> hit, TActor aimedAt)
    {
        switch ((InheritTargetEnum)row.InheritTarget)
        {
            case InheritTargetEnum.UnitsHit: PlayOnUnitsHit(hit, aimedAt); break;
            case InheritTargetEnum.AimedUnit: PlayAt([aimedAt]); break;
            case InheritTargetEnum.OwnTargets: PlayAtOwnTargets(); break;
        }
    }

    bool CheckSpecialEffectCond(bool killed)
    {
        int attacks = part.actor.FightComp.CommonAtkCount();
        int number = row.SpeAtkTiggerCondParams;
        return (SpeAtkTriggerCondTypeEnum)row.SpeAtkTiggerCond switch
        {
            COMMON_ATK_TIMES => attacks > 0 && number != 0 && attacks % number == 0,
            FIRST_FEW_ATK_TIMES => attacks <= number,
            GREATER_EQUAL_MOVE_SPEED => part.actor.MoveComp.curMoveSpeed >= number,
            CERTAINTY => true,
            MAKE_KILL => killed,
            _ => false,
        };
    }

    /// <summary>
    /// Applies the boxes to the units that were hit, instead of finding new ones. Their effects are shown at the skill's targets.
    /// </summary>
    void PlayOnUnitsHit(List<TActor> hit, TActor aimedAt)
    {
        foreach (var box in boxes.Where(box => box.NeedBoxEffect))
            foreach (var target in part.lockTargetMgr.GetTargetList()) box.PlayBoxEffect(target);

        if (hit.Count == 0) return;

        foreach (var box in boxes) box.ApplyAfterDelay(hit, aimedAt);
    }

    void PlayAtOwnTargets()
    {
        var targeting = new SkillLockTargetMgr(part.actor, row.TargetType, row.TargetNum);
        if (targeting.UpdateTargetList(part.actor.FightComp.target)) PlayAt(targeting.GetTargetList());
    }

    void PlayAt(ReadOnlySpan<TActor> targets)
    {
        foreach (var box in boxes) box.Play(targets);
    }
}
