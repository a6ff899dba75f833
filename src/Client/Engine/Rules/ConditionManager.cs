using static GameEngine.ConditionType;

namespace GameEngine;

/// <summary>Makes conditions, and tests whole lists of them.</summary>
public sealed class ConditionManager : Singleton<ConditionManager>
{
    /// <summary>Character conditions are the only kind that can be made.</summary>
    public Condition? createCondition(ConditionType type)
    {
        if (type == CT_Character) return PoolUtil.take<ConditionPropertyCharacter>();

        Exception.GE_EXCEPT(ExceptionCodes.ERR_INVALIDPARAMS, "This condition type is invalid.", "ConditionManager::createCondition");
        return null;
    }

    public void destroyCondition(Condition condition) => PoolUtil.giveBack(condition);

    /// <summary>"And" binds closer than "or", nothing is tested needlessly, and an empty list passes.</summary>
    /// <param name="c">The character that the conditions are about. Without one they keep theirs.</param>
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
