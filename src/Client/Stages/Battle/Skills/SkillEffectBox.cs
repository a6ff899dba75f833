using Dizi.Game.Comp;
using Dizi.Game.Sprite.Fight;
using Game.Effect;
using static Dizi.Game.Sprite.Skill.SkillAttackRangeStyleEnum;
using DirUtils = Dizi.Game.Utils.DirUtils;

namespace Dizi.Game.Sprite.Skill;

/// <summary>
/// One step of a skill. When it is played on a unit, it shows its effect there, finds a group of targets around that unit, and affects each
/// of them. It may be followed by special effects, which have their own boxes.
/// </summary>
public sealed partial class SkillEffectBox : IEffectPayload
{
    /// <summary>Shorter delays, in seconds, are ignored.</summary>
    const float MinDelay = .1f;

    /// <summary>In seconds.</summary>
    const float DefaultEffectTime = 1;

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
        if (cfg.EffectParams.Count < RequiredParamCount)
            throw new InvalidDataException($"box {cfg.Id} needs {RequiredParamCount} effect_params");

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

    /// <summary>Position of the box's effect or of a summon, relative to the target. Mirrored for the enemy.</summary>
    public Vector3 FixedOffset => actor.Data.SpriteCamp == SpriteCampEnum.CAMP_SELF ? offset : offset with { X = -offset.X };

    bool AimsAtEnemies => row.TargetCamp == (int)SkillTargetTypeEnum.ENEMY;

    int RequiredParamCount => EffectType switch
    {
        EffectTypeEnum.NONE or EffectTypeEnum.ADD_BUFF => 0,
        EffectTypeEnum.SUCK_BLOOD => 2,
        _ => 1,
    };

    public CArmySkillEffectBox GetCfgEffectBox() => row;

    /// <summary>Plays the box on each target, and applies it after its delay.</summary>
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

    /// <summary>Plays the box without its delay, for an aimed bullet.</summary>
    public void Land(TActor target)
    {
        PlayBoxEffect(target);
        Apply(FindGroupTarget(target), target);
    }

    /// <summary>Plays the box for a bullet on a fixed line. Only this unit is hit.</summary>
    public void Touch(TActor target)
    {
        PlayBoxEffect(target);
        Apply([target], target);
    }

    /// <summary>If the box has no shape, returns the unit itself, whichever camp it belongs to.</summary>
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

    /// <summary>Plays the box's effect and sound at the unit, except for fights in the background.</summary>
    internal void PlayBoxEffect(TActor target)
    {
        if (SceneBattleManager.I.IsBackgroundBattle) return;

        BattleSound.Play(row.BoxSound);
        float seconds = row.LiveTime > 0 ? row.LiveTime : DefaultEffectTime;
        if (!NeedBoxEffect || !SpriteEffectMgr.I.TryGetEffect(row.BoxEffect, out var effect, seconds)) return;

        effect.Transform.Position = target.MoveComp.WorldPos + FixedOffset;
        DirUtils.SetEffectRotationDirection(effect.Transform, actor.AnimComp.AnimDirection);
    }

    internal void ApplyAfterDelay(List<TActor> group, TActor aimedAt)
    {
        if (row.DelayTime < MinDelay)
            Apply(group, aimedAt);
        else
            actor.EffectComp.EffectPlayer.Delay(row.DelayTime, () => Apply(group, aimedAt, delayed: true));
    }

    bool IEffectPayload.HasNoEffectOn(object? target) =>
        row.RangeStyle == (int)SINGLE_ACTOR && AimsAtEnemies && target is TActor { IsGone: true };

    /// <summary>
    /// Applies the box to all units, even if the caster has fallen during the delay. In that case, no special effects follow. Kills never
    /// count for special effects if there was a delay.
    /// </summary>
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

    /// <summary>Shows an effect on a unit that is hit. Only the hits of heroes have one.</summary>
    void PlayHitEffect(TActor target)
    {
        if (!actor.Data.IsHero || Logic.Common.IsEmptyConfig(row.HitEffect)) return;

        var mount = MountPoint.Find(target.MoveComp.agentGo, MountPoint.MountPointEnum.EFFECT_1);
        if (SpriteEffectMgr.I.TryGetEffect(row.HitEffect, out var effect, DefaultEffectTime))
            effect.Transform.Position = mount.Alive?.Position ?? target.MoveComp.WorldPos;
    }
}
