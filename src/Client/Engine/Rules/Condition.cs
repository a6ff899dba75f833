using static GameEngine.ConditionOperator;

namespace GameEngine;

public enum ConditionType { CT_NONE, CT_TIMER, CT_IO, CT_Character, CT_UI, CT_Level, CT_Skill, CT_Buff, CT_Item }

public enum ConditionOperator { CO_Less, CO_LessEqual, CO_Equal, CO_NotEqual, CO_Greater, CO_GreaterEqual }

/// <summary>How a condition is combined with the ones before it in a list.</summary>
public enum LogicType { LT_None, LT_And, LT_Or }

/// <summary>One test in a list of a trigger, a rule or a red dot.</summary>
public abstract class Condition(ConditionType type) : AllocatedObject
{
    LogicType logic;
    ConditionOperator comparison = CO_Equal;
    float value;

    public ConditionType getType() => type;
    public LogicType getLogic() => logic;
    public void setLogic(LogicType logic) => this.logic = logic;
    public ConditionOperator getOperator() => comparison;
    public void setOperator(ConditionOperator op) => comparison = op;
    public float getValue() => value;
    public void setValue(float value) => this.value = value;

    public abstract bool isPass(object? parent, BaseObject? creator);

    /// <summary>Sets the character to test.</summary>
    public virtual void setCharacter(Actor? c) { }

    /// <summary>Clears the object that was tested last.</summary>
    public virtual void reset() { }

    public bool compare(float left, float right) => comparison switch
    {
        CO_Less => left < right,
        CO_LessEqual => left <= right,
        CO_Equal => left == right,
        CO_NotEqual => left != right,
        CO_Greater => left > right,
        CO_GreaterEqual => left >= right,
        _ => reportInvalidOperator(),
    };

    public override void free()
    {
        // If a reused condition kept its "or", every list that begins with it would pass.
        logic = LogicType.LT_None;
        comparison = CO_Equal;
        value = 0;
        base.free();
    }

    static bool reportInvalidOperator()
    {
        LogManager.writeError("Operator of condition is invalid.", "Condition::isPass");
        return false;
    }
}

/// <summary>Replaces a condition with an invalid text or an unknown property. Never passes.</summary>
sealed class ConditionNever() : Condition(ConditionType.CT_NONE)
{
    public override bool isPass(object? parent, BaseObject? creator) => false;
}

/// <summary>Owns a group of conditions that belong together.</summary>
public sealed class ConditionInfo : AllocatedObject
{
    /// <summary>Ids of the properties that the trigger conditions test, without duplicates.</summary>
    public readonly List<int> ids = [];
    public readonly List<Condition> list = [];
    public CharacterRelation relation;
    public int count;

    public override void free()
    {
        ids.Clear();
        relation = CharacterRelation.CR_Null;
        count = 0;
        PoolUtil.returnAllToPool(list);
        base.free();
    }
}
