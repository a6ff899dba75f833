using Dizi.Game.Sprite;
using Dizi.Game.Sprite.Skill;
using Game.Effect;

namespace Dizi.Game.Comp;

/// <summary>Shows a unit's effects: those of its skills, its death, its model and its buffs.</summary>
public sealed class SpriteEffectComp : SpriteComp
{
    readonly Dictionary<int, TSEffect1> buffEffects = [];
    Dictionary<int, TSEffect1> soldierEffects = [];
    Dictionary<int, SkillInfoMgr> skills = [];
    TSEffect1? dieEffect;

    /// <summary>Part of the model, so it is available once the unit has been started up.</summary>
    public SkillEffectPlayer EffectPlayer { get; private set; } = null!;

    public void Init(TSEffect1? modelDieEffect, Dictionary<int, TSEffect1> modelEffects)
    {
        EffectPlayer = actor.LoadComp.GoChar.GetOrAdd<SkillEffectPlayer>();
        dieEffect = modelDieEffect;
        soldierEffects = modelEffects;
        CreateSkills();
        Reset();
    }

    /// <summary>Stops the unit's skills and hides its effects.</summary>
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

    /// <summary>Returns null if the unit doesn't have that skill.</summary>
    public SkillInfoMgr? GetSkillActionMgr(int skillId) => skills.GetValueOrDefault(skillId);

    public void PlaySkillEffect(int skillId, TActor? target)
    {
        if (GetSkillActionMgr(skillId) is not { } skill) return;

        skill.PlaySkillEffect(target);
        BattleSound.Play(skill.skill.ActionSound);
    }

    public void PlayDieEffect(bool active, Action<object?, TSEffect1>? ended = null) => Play(dieEffect, active, ended);

    /// <summary>Turns one of the model's numbered effects on or off, if the model has it.</summary>
    public void PlaySoliderEffect(bool active, int index, Action<object?, TSEffect1>? ended = null) =>
        Play(soldierEffects.GetValueOrDefault(index), active, ended);

    /// <summary>Shows the effect of a buff, but only once even if the unit has several of the same buff.</summary>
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

    /// <summary>Shows or hides the unit's bullets and buff effects and, if it has fallen, the effect of its death.</summary>
    public void ShowEffectObjActivity(bool active)
    {
        foreach (var skill in skills.Values) skill.ShowEffectObjActivity(active);
        dieEffect.Alive?.EffectActiveControl.ShowObjActivity(active && Data.IsDie);
        SetBuffEffectVisible(active);
    }

    /// <summary>
    /// Creates the skills that the unit's data specifies. A reused unit keeps the ones that it has, with their pooled bullets.
    /// </summary>
    void CreateSkills()
    {
        var previousSkills = skills;
        skills = [];
        foreach (int id in (int[])[Data.commonAttackId, Data.skillId, Data.heroSkill?.SkillID ?? 0])
        {
            if (skills.ContainsKey(id)) continue;

            var skill = previousSkills.Remove(id, out var existing) ? existing : SpriteSkillUtils.GetSkillInfoMgr(actor, id);
            if (skill != null) skills[id] = skill;
        }

        foreach (var forgotten in previousSkills.Values) forgotten.Dispose();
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
