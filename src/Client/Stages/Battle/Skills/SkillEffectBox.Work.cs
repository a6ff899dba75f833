using Dizi.Game.Sprite.Fight;
using static Dizi.Game.Sprite.Skill.SkillDamage;

namespace Dizi.Game.Sprite.Skill;

// Applies a box to one unit.
public sealed partial class SkillEffectBox
{
    /// <summary>Duration of a full knock-back, in seconds.</summary>
    const float RepelTime = .8f;

    /// <summary>Applies damage over time, which has no attacker and isn't reduced by shields.</summary>
    public static void MakeHurt(TActor target, int damage)
    {
        if (damage != 0 && !target.IsGone) target.FightComp.Hurt(damage, attacker: null);
    }

    public void HandleSkillEffect(TActor target)
    {
        switch (EffectType)
        {
            case EffectTypeEnum.REPEL: Handle_Repel(target, distance: row.EffectParams[0]); break;
            case EffectTypeEnum.ADD_BUFF: Handle_AddBuff(target); break;
            case EffectTypeEnum.SUMMON: Handle_Summon(target, (int)row.EffectParams[0]); break;
            case EffectTypeEnum.NONE: break;
            default: SkillCalculateHurt(target); break;
        }
    }

    /// <summary>Damages or heals the target, as defined by the type of the box.</summary>
    public void SkillCalculateHurt(TActor target)
    {
        if (!SceneBattleManager.I.IsFighting || target.IsGone) return;

        int ratio = (int)row.EffectParams[0];
        int damage = EffectType switch
        {
            EffectTypeEnum.NORMAL_HURT => Hurt_Normal(actor, target, ratio),
            EffectTypeEnum.HEAL => Hurt_Heal(actor, target, ratio),
            EffectTypeEnum.SUCK_BLOOD => CalcValueByRatio10000(BaseDamage(actor, target), ratio),
            EffectTypeEnum.SPEED_HURT => Hurt_ExtraSpeed(actor, target, ratio),
            _ => 0,
        };

        int dealt = ApplyShields(damage, target.FightComp.BuffData);
        if (dealt != 0) target.FightComp.Hurt(dealt, actor);

        // Shields don't reduce the health that is drained. A caster who has fallen isn't revived by it.
        if (EffectType == EffectTypeEnum.SUCK_BLOOD && !actor.IsGone)
            actor.FightComp.Hurt(-CalcValueByRatio10000(damage, (int)row.EffectParams[1]), actor);
    }

    /// <summary>Pushes the target directly away from the caster, but not beyond the edge of the battlefield.</summary>
    void Handle_Repel(TActor target, float distance)
    {
        if (distance == 0 || !target.FightComp.BuffData.CanRepelled) return;

        var start = target.MoveComp.WorldPos;
        var away = (start - actor.MoveComp.WorldPos).XZ.Unit;
        if (away == default) away = Vector2.UnitX;

        var end = start + away.OnGround * distance;
        if (!GameConfig.ValidateBattleAreaPos(start, end, out var stop)) end = stop;

        float pathLength = Vector3.Distance(start, end);
        if (pathLength <= .001f) return;

        var model = target.LoadComp.GoChar.Transform;
        var data = target.Data;
        float seconds = RepelTime * pathLength / Math.Abs(distance);
        Tween.KillAll(model);
        Tween.Move(model, end, seconds).Ease(Ease.OutSine).OnEnd(() => data.RepelledState = RepelledStateEnum.None);
        data.RepelledState = RepelledStateEnum.Sliding;
    }

    void Handle_AddBuff(TActor target)
    {
        foreach (int buffId in row.EffectParams)
            if (buffId > 0) BuffManager.I.AddBuff(actor, target, buffId);
    }

    void Handle_Summon(TActor target, int summonId)
    {
        if (summonId == 0) return;

        if (CH<CSummon>.I(summonId) is { } summon)
            SceneBattleManager.ArmyOf(actor)?.SpawnRuntimeSummon(actor, summon, target.MoveComp.WorldPos + FixedOffset);
        else
            BattleAssets.Report($"召唤配置读取错误 summonId={summonId}");
    }
}
