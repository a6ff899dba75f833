using Dizi.Game.Sprite;
using Dizi.Game.Sprite.Skill;
using Game.Effect;

namespace Dizi.Game.Comp;

/// <summary>What a unit shows besides its figure: its skills, its death, the effects on its model and those of its buffs.</summary>
public sealed class SpriteEffectComp : SpriteComp
{
    readonly Dictionary<int, TSEffect1> buffEffects = [];
    Dictionary<int, TSEffect1> soldierEffects = [];
    Dictionary<int, SkillInfoMgr> skills = [];
    TSEffect1? dieEffect;

    /// <summary>Sits on the model, so it is there from the unit's start-up on.</summary>
    public SkillEffectPlayer EffectPlayer { get; private set; } = null!;

    public void Init(TSEffect1? modelDieEffect, Dictionary<int, TSEffect1> modelEffects)
    {
        EffectPlayer = actor.LoadComp.GoChar.GetOrAdd<SkillEffectPlayer>();
        dieEffect = modelDieEffect;
        soldierEffects = modelEffects;
        LearnSkills();
        Reset();
    }

    /// <summary>Ends all that the unit has under way.</summary>
    public void Reset()
    {
        EffectPlayer.Alive?.StopAllEffect();
        foreach (var skill in skills.Values) skill.ResetEffect();
        PlayDieEffect(false);
        foreach (var effect in soldierEffects.Values) Play(effect, active: false, ended: null);
        ResetBuffEffect();
    }

    public override void Dispose()
    {
        Reset();
        foreach (var skill in skills.Values) skill.Dispose();
        skills.Clear();
    }

    /// <summary>Null for a skill that isn't one of this unit's.</summary>
    public SkillInfoMgr? GetSkillActionMgr(int skillId) => skills.GetValueOrDefault(skillId);

    public void PlaySkillEffect(int skillId, TActor? target)
    {
        if (GetSkillActionMgr(skillId) is not { } skill) return;

        skill.PlaySkillEffect(target);
        BattleSound.Play(skill.skill.ActionSound);
    }

    public void PlayDieEffect(bool active, Action<object?, TSEffect1>? ended = null) => Play(dieEffect, active, ended);

    /// <summary>Switches one of the numbered effects on the model, if it has that one.</summary>
    public void PlaySoliderEffect(bool active, int index, Action<object?, TSEffect1>? ended = null) =>
        Play(soldierEffects.GetValueOrDefault(index), active, ended);

    /// <summary>One effect shows for a buff, however often the unit carries it.</summary>
    public void AddBuffEffect(CArmyBuff buff)
    {
        if (buffEffects.ContainsKey(buff.Id) || !SpriteEffectMgr.I.TryGetEffect(buff.BuffEffect, out var effect))
            return;

        var model = actor.LoadComp.GoChar;
        buffEffects[buff.Id] = effect;
        effect.Src = model;
        effect.AttachTo(MountPoint.Find(model, effect.startMountPoint).Alive ?? model.Transform);
        effect.Transform.LocalScale = Vector3.One;
    }

    public void RemoveBuffEffect(int buffId)
    {
        if (buffEffects.Remove(buffId, out var effect)) SpriteEffectMgr.I.ReleaseEffect(effect);
    }

    public void ResetBuffEffect()
    {
        foreach (var effect in buffEffects.Values) SpriteEffectMgr.I.ReleaseEffect(effect);
        buffEffects.Clear();
    }

    public void SetBuffEffectVisible(bool active)
    {
        foreach (var effect in buffEffects.Values) effect.EffectActiveControl.ShowObjActivity(active);
    }

    /// <summary>Shows or hides the unit's bullets and buffs, and its death if it has fallen.</summary>
    public void ShowEffectObjActivity(bool active)
    {
        foreach (var skill in skills.Values) skill.ShowEffectObjActivity(active);
        dieEffect.Alive?.EffectActiveControl.ShowObjActivity(active && Data.IsDie);
        SetBuffEffectVisible(active);
    }

    /// <summary>
    /// Makes the skills that the unit's data names. A reused unit keeps those that it had already, and with them their bullets.
    /// </summary>
    void LearnSkills()
    {
        var known = skills;
        skills = [];
        foreach (int id in (int[])[Data.commonAttackId, Data.skillId, Data.heroSkill?.SkillID ?? 0])
        {
            if (skills.ContainsKey(id)) continue;

            var skill = known.Remove(id, out var kept) ? kept : SpriteSkillUtils.GetSkillInfoMgr(actor, id);
            if (skill != null) skills[id] = skill;
        }

        foreach (var forgotten in known.Values) forgotten.Dispose();
    }

    static void Play(TSEffect1? effect, bool active, Action<object?, TSEffect1>? ended)
    {
        if (effect == null) return;

        effect.EffectDestroyCallBack.ClearDestroyCallBack();
        effect.EffectActiveControl.ShowObjActivity(active);
        if (!active)
        {
            effect.OnClear();
            return;
        }

        if (ended != null) effect.EffectDestroyCallBack.SetDestroyCallBack(ended, null);
        effect.Init();
    }
}
