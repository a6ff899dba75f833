using Dizi.Game.Sprite;
using static Dizi.Game.State.StateConfig;
using AnimUtils = Dizi.Game.Utils.AnimUtils;

namespace Dizi.Game.State.StateImpl;

/// <summary>Plays one skill. Its duration is defined by the skill's row or, if that has none, by the length of the animation.</summary>
public abstract class ActionState(int id) : ActorState(id)
{
    protected float Duration { get; set; }

    public override bool CanExit => HasElapsed(Duration) || IsInterrupted;

    protected abstract bool IsInterrupted { get; }

    protected void Perform(int skillId, SpriteAnimStateEnum animation)
    {
        FaceTarget();
        Anim.AnimState = animation;
        Agent.EffectComp.PlaySkillEffect(skillId, Fight.target);
        Move.UpdateAgentAttackAvoidancePriority();

        float timeOfRow = Agent.EffectComp.GetSkillActionMgr(skillId)?.skill.ActionTime ?? 0;
        Duration = timeOfRow > 0 ? timeOfRow : Anim.AnimActionTime;
    }
}

public sealed class AttackState() : ActionState(STATE_ATTACK)
{
    protected override bool IsInterrupted => Data.IsKilled || Data.RepelledState == RepelledStateEnum.Sliding;

    public override void OnExecute()
    {
        if (Data.RepelledState == RepelledStateEnum.Interrupted) Data.RepelledState = RepelledStateEnum.None;
    }

    protected override void Enter()
    {
        Duration = 0;
        if (!IsInterrupted && Fight.Attack(Fight.target, out int skillId))
            Perform(skillId, SpriteAnimStateEnum.ANIM_ATTACK);
    }
}

public sealed class HeroSkillState() : ActionState(STATE_HERO_SKILL_ATTACK)
{
    protected override bool IsInterrupted => Data.RepelledState == RepelledStateEnum.Interrupted;

    protected override void Enter()
    {
        Duration = 0;
        if (Data.heroSkill is not { } skill) return;

        Perform(skill.SkillID, AnimUtils.GetAniStateEnumByAniName(skill.SkillAni));
        skill.UseSkillAction(Duration);
        Anim.EnableAnimCurveScale();
    }
}
