using Game.Sprite;
using Game.Sprite.Fight;

namespace Game.Fight.Skill;

/// <summary>Hits a single target. A skill for friends chooses another soldier on a tower at random.</summary>
public sealed class CommonSingleSkill(TActor actor, CR8Skill row) : TBaseSkill(actor, row)
{
    public override void Trigger(TActor? aimedAt)
    {
        bool isForFriends = Row.Target == (int)SkillTargetTypeEnum.FRIEND;
        base.Trigger(isForFriends ? SkillUtils.RandomGetFriendTarget(actor) : aimedAt);
    }

    protected override void SkillCalculateHurt(TActor hit)
    {
        if (!actor.Data.IsDie && !hit.Data.IsDie)
            FightManager.I.CalculateHurt(this, actor, hit, actor.FightComp.BuffData.GetGeneralAttackHurtMultipleBuff());
    }
}

/// <summary>Hits all enemies around the target.</summary>
public class CommonGroupSkill(TActor actor, CR8Skill row) : TBaseSkill(actor, row)
{
    protected override void SkillCalculateHurt(TActor hit)
    {
        if (hit.Data.IsDie || Row.TargetRangeParam is []) return;

        float multiple = actor.FightComp.BuffData.GetGeneralAttackHurtMultipleBuff();

        foreach (var enemy in FindTargetGroup(hit))
            if (!enemy.Data.IsDie) FightManager.I.CalculateHurt(this, actor, enemy, multiple);
    }

    List<TActor> FindTargetGroup(TActor hit) =>
        SpriteManager.I.FindEnemiesAround(hit.WorldPos, Row.TargetRangeParam[0] + actor.FightComp.BuffData.AttackRangeBuffVal);
}

/// <summary>Works like a group skill: its range is a radius, too.</summary>
public sealed class RectGroupSkill(TActor actor, CR8Skill row) : CommonGroupSkill(actor, row);
