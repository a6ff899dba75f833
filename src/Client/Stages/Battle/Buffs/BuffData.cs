using Dizi.Game.Sprite.Fight;
using Dizi.Game.Sprite.Skill;
using static Dizi.Game.Sprite.Fight.BuffEffectTypeEnum;

namespace Dizi.Game.Sprite;

/// <summary>The buffs of one unit, and their combined effect. Use <see cref="BuffManager"/> to add one.</summary>
public sealed class BuffData(TActor actor)
{
    readonly List<TBaseBuffInfo> buffs = [];

    /// <summary>The attack without and with buffs. Null while no buff changes it.</summary>
    (int Plain, int Buffed)? attack;

    public IReadOnlyList<TBaseBuffInfo> Buffs => buffs;

    /// <summary>Relative change: 0.2 stands for 20% more.</summary>
    public float DeltaAtkSpeedScale { get; private set; }

    /// <inheritdoc cref="DeltaAtkSpeedScale"/>
    public float DeltaMoveSpeedScale { get; private set; }

    public bool InFreeze { get; private set; }
    public bool InDizzy { get; private set; }
    public bool InContinuousDamage { get; private set; }
    public bool CanMove => !InFreeze && !InDizzy;
    public bool CanAttack => CanMove;
    public bool CanRepelled => !InFreeze && !actor.FightComp.InHeroSkillAction();

    /// <summary>
    /// Health points that are subtracted from the damage of every hit. Depends on the unit's attack, and is never used up.
    /// </summary>
    public int ShieldValue =>
        int.CreateSaturating((long)Sum(Shield) * actor.Data.GetAttribute(SpriteConfig.SPRITE_ATK) / ArmyFormationUtils.Whole);

    /// <summary>Share by which the remaining damage is reduced, in ten-thousandths.</summary>
    public int ShieldPercentValue => (int)Math.Min(Sum(ShieldPercent), ArmyFormationUtils.Whole);

    public bool IsContainBuffType(BuffEffectTypeEnum type) => buffs.Exists(buff => buff.Type == type);

    /// <summary>Deals the damage of all ticks that are due.</summary>
    public void CheckContinuousDamage()
    {
        long total = 0;
        foreach (var buff in buffs.OfType<TContinuousDamageBuffInfo>())
        {
            int damage = buff.CalcDamage();
            FightRecord.I.RecordHit(buff.sender, actor, damage);
            total += damage;
        }

        SkillEffectBox.MakeHurt(actor, int.CreateSaturating(total));
    }

    /// <summary>Ends all buffs on the unit.</summary>
    public void Reset()
    {
        while (buffs.Count > 0) buffs[^1].Remove();
    }

    internal void AddBuff(TBaseBuffInfo buff)
    {
        buffs.Add(buff);
        UpdateEffect(buff);
    }

    internal void RemoveBuff(TBaseBuffInfo buff)
    {
        buffs.Remove(buff);
        UpdateEffect(buff);
    }

    void UpdateEffect(TBaseBuffInfo changed)
    {
        switch (changed.Type)
        {
            case AttackSpeed: UpdateAttackSpeed(); break;
            case MoveSpeed: UpdateMoveSpeed(); break;
            case Frozen: InFreeze = UpdateHold(Frozen, InFreeze, actor.StateComp.StartFrozen); break;
            case Dizzy: InDizzy = UpdateHold(Dizzy, InDizzy, actor.StateComp.StartDizzy); break;
            case ContinuousDamage: UpdateContinuousDamage(); break;
            case AttackPower: UpdateAttackPower(); break;
        }

        UpdateDisplayEffect(changed);
    }

    void UpdateAttackSpeed()
    {
        DeltaAtkSpeedScale = Sum(AttackSpeed);
        actor.AnimComp.AttackSpeedScale = 1 + DeltaAtkSpeedScale;
    }

    void UpdateMoveSpeed()
    {
        float before = DeltaMoveSpeedScale;
        DeltaMoveSpeedScale = Sum(MoveSpeed);
        actor.MoveComp.UpdateMoveSpeedScale(before, DeltaMoveSpeedScale);
    }

    /// <summary>Returns whether the unit is held. A hero who is using their skill can't be held.</summary>
    bool UpdateHold(BuffEffectTypeEnum type, bool isHeld, Action hold)
    {
        if (!IsContainBuffType(type)) return false;
        if (isHeld) return true;
        if (actor.FightComp.InHeroSkillAction()) return false;

        hold();
        return true;
    }

    void UpdateContinuousDamage()
    {
        if (InContinuousDamage == IsContainBuffType(ContinuousDamage)) return;

        InContinuousDamage = !InContinuousDamage;
        if (InContinuousDamage)
            actor.EffectComp.EffectPlayer.Alive?.PlayContinuousDamage(actor);
        else
            actor.EffectComp.EffectPlayer.Alive?.StopContinuousDamage();
    }

    void UpdateAttackPower()
    {
        // If the attack has been changed elsewhere in the meantime, that is its new value without buffs.
        int present = actor.Data.GetAttribute(SpriteConfig.SPRITE_ATK);
        int plain = attack?.Buffed == present ? attack.Value.Plain : present;
        int raised = int.CreateSaturating(plain * (1.0 + Sum(AttackPower)));
        attack = raised == plain ? null : (plain, raised);
        actor.Data.SetAttribute(SpriteConfig.SPRITE_ATK, raised);
    }

    void UpdateDisplayEffect(TBaseBuffInfo changed)
    {
        if (Logic.Common.IsEmptyConfig(changed.buffCfg.BuffEffect)) return;

        bool takesEffect = changed.Type switch { Frozen => InFreeze, Dizzy => InDizzy, _ => true };
        if (takesEffect && buffs.Exists(buff => buff.buffId == changed.buffId))
            actor.EffectComp.AddBuffEffect(changed.buffCfg);
        else
            actor.EffectComp.RemoveBuffEffect(changed.buffId);
    }

    float Sum(BuffEffectTypeEnum type)
    {
        float sum = 0;
        foreach (var buff in buffs)
            if (buff.Type == type) sum += buff.Param(0);
        return sum;
    }
}
