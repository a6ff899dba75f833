using Dizi.Game.Sprite.Fight;

namespace Dizi.Game.Sprite.Skill;

/// <summary>Plays the next box with each release, directly on the targets.</summary>
public sealed class NonBulletSkillInfo(TActor caster, CArmySkill row, IEnumerable<CArmySkillEffectBox> boxes)
    : BaseSkillInfo(caster, row, boxes)
{
    /// <summary>Value of <see cref="CArmySkill.ReleaseType"/>.</summary>
    const int ReleaseAtAllTargets = 2;

    internal override IReadOnlyList<float> ReleaseTimes => skill.RealseTime;
    internal override bool CyclesTargets => skill.ReleaseType != ReleaseAtAllTargets;
    internal override bool CanBeInterrupted => !CyclesTargets;

    internal override void Release(int number, ReadOnlySpan<TActor> targets)
    {
        ShakeCamera(number);
        if (number < effectBoxList.Count)
        {
            effectBoxList[number].Play(targets);
        }
        else
        {
            BattleAssets.Report(
                $"技能{skill.Id}配置错误：第{number + 1}({number + 1})个效果盒没有取到, EffectBox数量={skill.EffectBox.Count}");
        }
    }

    void ShakeCamera(int number)
    {
        if (SceneBattleManager.I.IsBackgroundBattle) return;

        bool shakes = skill.ShockTime is [> 0, ..] && skill.ShockTime.Count == ReleaseTimes.Count;
        if (shakes) CameraShakeUtils.ShakeCamera(skill.ShockTime[number] - ReleaseTimes[number]);
    }
}
