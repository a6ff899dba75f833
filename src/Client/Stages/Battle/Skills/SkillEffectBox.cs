using Dizi.Game.Comp;
using Dizi.Game.Sprite.Fight;
using Dizi.Game.Utils;
using Game.Effect;
using static Dizi.Game.Sprite.Skill.SkillAttackRangeStyleEnum;
using DirUtils = Dizi.Game.Utils.DirUtils;

namespace Dizi.Game.Sprite.Skill;

/// <summary>
/// One step of a skill. Played on a unit, it shows itself there, gathers a group around that unit and does its work to each member.
/// Then its special effects may follow, with boxes of their own.
/// </summary>
public sealed partial class SkillEffectBox : IEffectLoad
{
    /// <summary>A shorter delay is none.</summary>
    const float ShortestDelay = .1f;

    /// <summary>In seconds.</summary>
    const float UsualEffectTime = 1;

    readonly CArmySkillEffectBox row;
    readonly SpecialEffect[] specialEffects;
    readonly Vector3 offset;

    /// <exception cref="InvalidDataException">The row is incomplete, or names a special effect that is missing.</exception>
    public SkillEffectBox(BaseSkillInfo part, CArmySkillEffectBox cfg)
    {
        skillInfo = part;
        row = cfg;
        if (cfg.Offset.Count < 2)
            throw new InvalidDataException($"box {cfg.Id} needs an offset of two numbers");
        if (cfg.EffectParams.Count < ParamsNeeded)
            throw new InvalidDataException($"box {cfg.Id} needs {ParamsNeeded} effect_params");

        offset = cfg.Offset is [var x, var z] ? new(x, 0, z) : default;
        specialEffects =
        [
            .. SpriteSkillUtils.Rows<CArmySkillSpeEffect>(cfg.SpecialEffectList).Select(special => new SpecialEffect(special, part)),
        ];
    }

    public BaseSkillInfo skillInfo { get; }
    public TActor actor => skillInfo.actor;
    public EffectTypeEnum EffectType => (EffectTypeEnum)row.EffectType;
    public bool NeedBoxEffect => !Logic.Common.IsEmptyConfig(row.BoxEffect);

    /// <summary>Where the box's effect and a summon stand. The enemy's is mirrored.</summary>
    public Vector3 FixedOffset => actor.Data.SpriteCamp == SpriteCampEnum.CAMP_SELF ? offset : offset with { X = -offset.X };

    bool AimsAtEnemies => row.TargetCamp == (int)SkillTargetTypeEnum.ENEMY;

    int ParamsNeeded => EffectType switch
    {
        EffectTypeEnum.NONE or EffectTypeEnum.ADD_BUFF => 0,
        EffectTypeEnum.SUCK_BLOOD => 2,
        _ => 1,
    };

    public CArmySkillEffectBox GetCfgEffectBox() => row;

    /// <summary>Plays the box on each unit aimed at, and does its work after its delay.</summary>
    public void Play(ReadOnlySpan<TActor> aimedAt)
    {
        if (row.TargetLim < 1) return;

        List<TActor> group = [];
        foreach (var target in aimedAt)
        {
            PlayBoxEffect(target);
            group.AddRange(FindGroupTarget(target));
        }

        ApplyAfterDelay(group, aimedAt[^1]);
    }

    /// <summary>Called when an aimed bullet arrives. The box does its work without its delay.</summary>
    public void Land(TActor target)
    {
        PlayBoxEffect(target);
        Apply(FindGroupTarget(target), target);
    }

    /// <summary>Called when a bullet on a fixed line touches a unit. Only that unit is hit.</summary>
    public void Touch(TActor target)
    {
        PlayBoxEffect(target);
        Apply([target], target);
    }

    /// <summary>A box without a shape gives the unit itself, whatever its camp.</summary>
    public List<TActor> FindGroupTarget(TActor target)
    {
        if (row.TargetLim < 1 || target.IsDestroy) return [];

        var camp = SpriteManager.I[AimsAtEnemies ? actor.Data.SpriteCamp.Opponent : actor.Data.SpriteCamp];
        return (SkillAttackRangeStyleEnum)row.RangeStyle switch
        {
            FORWARD_RECT => camp.FindForwardRectTarget(target, row.Width, row.Length, row.TargetLim),
            SURROUND_RECT => camp.FindSurroundRectTarget(target, row.Width, row.Length, row.TargetLim),
            SURROUND_CIRCLE => camp.FindSurroundCircleTarget(target, radius: row.Length, row.TargetLim),
            SECTOR_AREA => camp.FindSectorAreaTarget(target, radius: row.Length, angle: row.Width, row.TargetLim),
            _ => [target],
        };
    }

    /// <summary>Plays the box's effect and sound at the unit. A fight in the background has neither.</summary>
    internal void PlayBoxEffect(TActor target)
    {
        if (SceneBattleManager.I.IsBackgroundBattle) return;

        BattleSound.Play(row.BoxSound);
        float seconds = row.LiveTime > 0 ? row.LiveTime : UsualEffectTime;
        if (!NeedBoxEffect || !SpriteEffectMgr.I.TryGetEffect(row.BoxEffect, out var effect, seconds)) return;

        effect.Transform.Position = target.MoveComp.WorldPos + FixedOffset;
        DirUtils.SetEffectRotationDirection(effect.Transform, actor.AnimComp.AnimDirection);
    }

    internal void ApplyAfterDelay(List<TActor> group, TActor aimedAt)
    {
        if (row.DelayTime < ShortestDelay)
            Apply(group, aimedAt);
        else
            actor.EffectComp.EffectPlayer.Delay(row.DelayTime, () => Apply(group, aimedAt, delayed: true));
    }

    bool IEffectLoad.IsWastedOn(object? target) =>
        row.RangeStyle == (int)SINGLE_ACTOR && AimsAtEnemies && target is TActor { IsGone: true };

    /// <summary>A delayed box strikes even if its caster has fallen since; but then nothing follows, and its kills never count.</summary>
    void Apply(List<TActor> group, TActor aimedAt, bool delayed = false)
    {
        if (!SceneBattleManager.I.IsFighting) return;

        foreach (var unit in group)
        {
            if (unit.IsDestroy) continue;

            PlayHitEffect(unit);
            HandleSkillEffect(unit);
        }

        bool hasCasterFallen = delayed && actor.Data.IsKilled;
        if (specialEffects.Length == 0 || hasCasterFallen) return;

        bool killed = !delayed && group.Any(unit => unit.Data.KillerId == actor.Data.Id);
        foreach (var special in specialEffects)
            if (special.CheckPassSpecialEffectTrigger(killed)) special.Play(group, aimedAt);
    }

    /// <summary>Only heroes mark each unit they hit.</summary>
    void PlayHitEffect(TActor target)
    {
        if (!actor.Data.IsHero || Logic.Common.IsEmptyConfig(row.HitEffect)) return;

        var mount = MountPoint.Find(target.MoveComp.agentGo, MountPoint.MountPointEnum.EFFECT_1);
        if (SpriteEffectMgr.I.TryGetEffect(row.HitEffect, out var effect, UsualEffectTime))
            effect.Transform.Position = mount.Alive?.Position ?? target.MoveComp.WorldPos;
    }
}
