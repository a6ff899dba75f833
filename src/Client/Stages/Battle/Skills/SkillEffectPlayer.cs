using Dizi.Game.Sprite.Fight;

namespace Dizi.Game.Sprite.Skill;

/// <summary>One cast of a part of a skill, and the target that the caster had at the time.</summary>
public readonly record struct SkillEffectTask(BaseSkillInfo SkillInfo, TActor? Target);

/// <summary>Part of a unit's model. During a fight, runs its casts, delayed effects, damage over time and automatic hero skill.</summary>
public sealed class SkillEffectPlayer : Component
{
    /// <summary>Seconds between two checks for continuous damage.</summary>
    const float PollTime = 1;

    Routine? continuousDamage, heroSkillAuto;

    static bool IsFighting => SceneBattleManager.I.IsFighting;

    public void Play(SkillEffectTask task) => ExecuteRoutine(Cast(task.SkillInfo, task.Target));

    /// <summary>If the unit is hidden, returns null without starting the routine.</summary>
    public Routine? ExecuteRoutine(IEnumerator routine) => SceneObject.IsActiveInScene ? StartRoutine(routine) : null;

    /// <summary>
    /// Runs the action after the given number of seconds, unless the fight has ended or the unit's routines have been stopped by then.
    /// </summary>
    public void Delay(float seconds, Action action) => ExecuteRoutine(Delayed(seconds, action));

    public void StopAllEffect() => StopRoutines();

    public void PlayContinuousDamage(TActor actor)
    {
        StopContinuousDamage();
        continuousDamage = ExecuteRoutine(DoContinuousDamage(actor));
    }

    public void StopContinuousDamage() => continuousDamage?.Stop();

    /// <summary>Requests the hero's skill whenever its cool-down is over.</summary>
    public void PlayHeroSkillAuto(TActor actor, SpriteHeroSkillData heroSkill)
    {
        heroSkillAuto?.Stop();
        heroSkill.AutoPlay = true;
        heroSkillAuto = ExecuteRoutine(DoPlayHeroSkillAuto(actor, heroSkill));
    }

    public void StopHeroSkillAuto(SpriteHeroSkillData heroSkill)
    {
        heroSkillAuto?.Stop();
        heroSkill.AutoPlay = false;
    }

    /// <summary>The targets are chosen once, at the start.</summary>
    static IEnumerator Cast(BaseSkillInfo part, TActor? target)
    {
        var caster = part.actor;
        if (caster.Data.IsKilled || !part.lockTargetMgr.UpdateTargetList(target)) yield break;

        var targets = part.lockTargetMgr.GetTargetList();
        int releases = part.ReleaseTimes.Count;
        if (part.CyclesTargets) releases = Math.Min(releases, targets.Length);

        float reached = 0;
        for (int i = 0; i < releases; i++)
        {
            float wait = (part.ReleaseTimes[i] - reached) / (1 + caster.FightComp.BuffData.DeltaAtkSpeedScale);
            reached = part.ReleaseTimes[i];
            if (wait > 0) yield return WaitForSecondsCache.Wait(wait);
            if (!IsFighting || caster.Data.IsKilled) yield break;

            part.Release(i, part.CyclesTargets ? targets.AsSpan(i, 1) : targets);

            bool isInterrupted = part.CanBeInterrupted && caster.Data.RepelledState == RepelledStateEnum.Sliding;
            if (isInterrupted)
            {
                caster.Data.RepelledState = RepelledStateEnum.Interrupted;
                yield break;
            }
        }
    }

    static IEnumerator Delayed(float seconds, Action action)
    {
        yield return WaitForSecondsCache.Wait(seconds);
        if (IsFighting) action();
    }

    static IEnumerator DoContinuousDamage(TActor actor)
    {
        while (IsFighting && !actor.Data.IsKilled)
        {
            actor.FightComp.BuffData.CheckContinuousDamage();
            yield return WaitForSecondsCache.Wait(PollTime);
        }
    }

    static IEnumerator DoPlayHeroSkillAuto(TActor actor, SpriteHeroSkillData heroSkill)
    {
        while (IsFighting && heroSkill.AutoPlay && !actor.Data.IsKilled)
        {
            heroSkill.ReadyAttack();
            yield return null;
        }
    }
}
