using static Dizi.Game.Sprite.Skill.SkillAttackTargetTypeEnum;

namespace Dizi.Game.Sprite.Skill;

/// <summary>Chooses the units that a skill or a special effect aims at.</summary>
public sealed class SkillLockTargetMgr(TActor actor, int targetType, int targetNum)
{
    TActor[] targets = [];

    /// <summary>The units that were chosen last. An array that has been returned doesn't change when new targets are chosen.</summary>
    public TActor[] GetTargetList() => targets;

    /// <summary>Chooses new targets. Returns false if there are none.</summary>
    public bool UpdateTargetList(TActor? target)
    {
        var own = SpriteManager.I[actor.Data.SpriteCamp];
        var other = SpriteManager.I[actor.Data.SpriteCamp.Opponent];
        targets = (SkillAttackTargetTypeEnum)targetType switch
        {
            NONE => target == null ? [] : [target],
            SELF => [actor],
            SELF_GROUP_RANDOM_N => [.. own.FindRandomTargetN(targetNum)],
            ENEMY_GROUP_RANDOM_N => [.. other.FindRandomTargetN(targetNum)],
            SELF_GROUP_LOWHP_N => [.. own.FindLowHpTargetN(targetNum)],
            ENEMY_GROUP_LOWHP_N => [.. other.FindLowHpTargetN(targetNum)],
            _ => ReportUnsupported(),
        };
        return targets.Length > 0;
    }

    TActor[] ReportUnsupported()
    {
        BattleAssets.Report($"更新锁定目标异常 actor={actor.Data.ArmyTable.Id}, 不支持的TargetType={targetType}");
        return [];
    }
}
