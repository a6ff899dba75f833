namespace GameEngine;

/// <summary>Creates and owns damages. A game can set its own formula and area search.</summary>
public sealed class DamageManager : Singleton<DamageManager>
{
    /// <summary>
    /// Returns the change to the entry's property. Set the kind to <see cref="KindMiss"/> to cancel the whole rule for this target.
    /// </summary>
    public delegate float OnCalculateFunc(DamageRule rule, BaseObject target, PropertyInfo entry, ref byte kind);

    /// <summary>Called after each area search; it may change the damage's list of characters.</summary>
    public delegate void OnCharactersInAreaFunc(Damage damage);

    public const byte KindMiss = 3;

    readonly List<Damage> damages = [];
    OnCalculateFunc? func;
    OnCharactersInAreaFunc? onCharactersInAreaFunc;

    /// <summary>
    /// Creates the character's basic attack, with one rule that changes the enemy's hit points by the result of the formula.
    /// </summary>
    public Damage createDamage(Character character)
    {
        var damage = PoolUtil.take<Damage>();
        var range = character.getAttribute()?.getAttackRange() ?? Vector3.Zero;
        damage.setCreator(character);
        damage.setType(DamageType.DT_Attack);
        damage.setAreaType(SearchAreaType.SA_Point);
        damage.setArea(range.X, range.Y, range.Z);
        damages.Add(damage);

        var rule = damage.createRule(DamageRuleType.DR_Character)!;
        rule.setRelation(CharacterRelation.CR_Enemy);
        rule.addProperty(CharacterAttribute.ID_HP, null, [0], ValueType.VT_Num);
        return damage;
    }

    public void destroyDamage(Damage damage)
    {
        if (damages.Remove(damage)) PoolUtil.returnToPool(damage);
    }

    public List<Damage> getDamageList() => damages;
    public List<Damage> getDamageList(LevelInstance level) => damages.FindAll(damage => damage.getCreator()?.getLevelInstance() == level);
    public OnCalculateFunc? getCalcFunc() => func;
    public void setCalcFunc(OnCalculateFunc? func) => this.func = func;
    public OnCharactersInAreaFunc? getCharactersInAreaFunc() => onCharactersInAreaFunc;
    public void setCharactersInAreaFunc(OnCharactersInAreaFunc? func) => onCharactersInAreaFunc = func;

    public override void destroy()
    {
        PoolUtil.returnAllToPool(damages);
        base.destroy();
    }
}

public sealed class DamageRuleManager : Singleton<DamageRuleManager>
{
    /// <summary>Only supports character rules.</summary>
    public DamageRule? createRule(DamageRuleType type)
    {
        if (type == DamageRuleType.DR_Character) return PoolUtil.take<DamageRuleCharacter>();

        Exception.GE_EXCEPT(ExceptionCodes.ERR_INVALIDPARAMS, "This rule type is invalid.", "DamageRuleManager::createRule");
        return null;
    }

    public void destroyRule(DamageRule rule) => PoolUtil.returnToPool(rule);
}
