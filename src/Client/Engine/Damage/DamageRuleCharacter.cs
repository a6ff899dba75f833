using static GameEngine.CharacterAttribute;

namespace GameEngine;

/// <summary>Changes properties of characters. Losses of hit points are shared with the target's link group.</summary>
public sealed class DamageRuleCharacter() : DamageRule(DamageRuleType.DR_Character)
{
    Character? lastTarget;
    byte fromKind;

    public void setFromParent(bool fromParent) => mIsFromParent = fromParent;
    public byte getFromKind() => fromKind;
    public void setFromKind(byte kind) => fromKind = kind;

    /// <summary>Also undoes the last changes to the last target's properties that recover.</summary>
    public override void stop()
    {
        base.stop();
        if (lastTarget?.getAttribute() is { } attribute)
        {
            foreach (var entry in mPropertyList.Values)
            {
                if (entry.total.Count > 0 && attribute.getProperty(entry.id) is { } property)
                    restore(lastTarget, property, entry);
            }
        }

        lastTarget = null;
    }

    public override DamageRule? clone(Damage damage)
    {
        if (base.clone(damage) is not DamageRuleCharacter copy) return null;

        copy.mIsFromParent = mIsFromParent;
        copy.fromKind = fromKind;
        return copy;
    }

    protected override void calcImpl(Actor? c)
    {
        if (c == null || c.isDestroy()) return;

        lastTarget = c as Character;
        var results = getPropertyCalcDataList(c);

        // Use an index: a change can end the damage, which clears the list.
        for (int i = 0; i < results.Count; i++)
        {
            if (results[i].info.id == ID_HP && c is Character character)
                hit(character, results[i]);
            else
                apply(c, results[i]);

            if (isDestroy() || lastTarget?.isDie() == true) break;
        }
    }

    protected override bool isSetOnly(int proId) => proId == ID_State;

    /// <summary>Revivals only apply to dead characters.</summary>
    protected override bool _doPropertyCalc(BaseObject obj, int proId, PropertyInfo info)
    {
        bool isDead = (obj as Character)?.isDie() == true;
        bool isRevival = proId == ID_NirvanaTime;
        return isDead == isRevival;
    }

    void apply(Actor target, PropertyCalcData result)
    {
        var entry = result.info;
        write(target, result);
        if (entry.total.Count == 0) return;

        // An increase of an airborne speed is undone in full, even if a limit reduced it.
        bool isSpeedOffGround = entry.id is ID_FlySpeed or ID_JumpSpeed or ID_SkywalkSpeed;
        bool measured = isSpeedOffGround
            ? entry.total[0] < 0
            : target.getAttributeBase()?.getProperty(entry.id) is not Property<bool>;
        if (measured) recordActualChange(target, result);
    }

    void hit(Character target, PropertyCalcData result)
    {
        // The hurt is the amount by which the result is below 0.
        float change = result.info.total[0];
        target.getAttribute()?.setHPHurt(Math.Max(0, -result.val[0]), creator as Character, data: this);
        if (change < 0) change = _calcLink(target, change);
        _calcHP(target, change);
    }

    /// <summary>
    /// Deals an equal share of the loss to each player in the target's link group. Returns the loss for the caller to deal to the target.
    /// </summary>
    float _calcLink(Character target, float loss)
    {
        if (target.getLinkGroup() is not { } group || group.isDestroy() || target.getLevelInstance() is not { } level)
            return loss;

        var members = group.getCharacterList().Keys.Select(level.getCharacter).OfType<Character>().ToArray();
        float share = loss / Math.Max(1, members.Length);
        foreach (var member in members) _calcHP(member, share);
        return share;
    }

    void _calcHP(Character character, float change)
    {
        if (character.getAttribute() is not { } attribute) return;

        attribute.setHP((uint)Math.Max(0, (double)attribute.getHP() + change), data: this);
        attribute.setHPDelta(change, creator as Character);
    }

    void restore(Character target, PropertyBase property, PropertyInfo entry)
    {
        bool isText = !string.IsNullOrEmpty(entry.valList[0].str);
        if (!isText && !shouldRecover(property, entry)) return;

        if (property is Property<string>)
            property.recover();
        else
            undo(target, entry);
    }
}
