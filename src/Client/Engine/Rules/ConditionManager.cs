using static GameEngine.ConditionType;

namespace GameEngine;

/// <summary>Makes conditions, and tests whole lists of them.</summary>
public sealed class ConditionManager : Singleton<ConditionManager>
{
    /// <summary>Only supports character conditions.</summary>
    public Condition? createCondition(ConditionType type)
    {
        if (type == CT_Character) return PoolUtil.take<ConditionPropertyCharacter>();

        Exception.GE_EXCEPT(ExceptionCodes.ERR_INVALIDPARAMS, "This condition type is invalid.", "ConditionManager::createCondition");
        return null;
    }

    public void destroyCondition(Condition condition) => PoolUtil.returnToPool(condition);

    /// <summary>"And" takes precedence over "or". Conditions that can't change the result aren't tested. An empty list passes.</summary>
    /// <param name="c">The character to test. If null, the conditions keep their current one.</param>
    public bool isPass(List<Condition> list, Actor? c, SceneObject? creator, object? parent)
    {
        bool passes = true;
        for (int i = 0; i < list.Count; i++)
        {
            var condition = list[i];
            if (c is Character character && condition.getType() == CT_Character)
                condition.setCharacter(character);

            bool alternative = condition.getLogic() == LogicType.LT_Or;
            if (alternative && passes) return true;
            if (alternative || passes) passes = condition.isPass(parent, creator);
        }

        return passes;
    }
}
