namespace Dizi.Game.State;

/// <summary>The states of a unit's AI, and the parameters of its machine.</summary>
public static class StateConfig
{
    /// <summary>Not a real state: requesting it stops the machine, and transitions from it apply to all states.</summary>
    public const int STATE_NONE = 0;
    public const int STATE_STAND = 1;
    public const int STATE_MOVE = 2;
    public const int STATE_ATTACK = 4;
    public const int STATE_HERO_SKILL_ATTACK = 5;
    public const int STATE_DIE = 6;
    public const int STATE_WIN = 7;
    public const int STATE_IDLE = 8;
    public const int STATE_ASSIGN_TARGET = 9;
    public const int STATE_FROZEN = 29;
    public const int STATE_DIZZY = 30;

    // States between the opening and the fight
    public const int PREWAR_BEHAVIOR_FOLLOW_STATE = 10;
    public const int PREWAR_BEHAVIOR_FLY_TO_POS_STATE = 11;
    public const int PREWAR_BEHAVIOR_FLASH_TO_POS_STATE = 12;
    public const int PREWAR_BEHAVIOR_MOVETO_POS_STATE = 13;

    // The openings
    public const int STATE_BEHAVIOR_FRONT_NEAREST = 21;
    public const int STATE_BEHAVIOR_BACK_FARTHEST = 22;
    public const int STATE_BEHAVIOR_FRONT_FRONT = 23;
    public const int STATE_BEHAVIOR_FRONT_MIDDLE = 24;
    public const int STATE_BEHAVIOR_FRONT_BACK = 25;
    public const int STATE_BEHAVIOR_FRONT_MIDDLE_OUTSIDE = 26;
    public const int STATE_BEHAVIOR_FRONT_BACK_VERTEX = 27;
    public const int STATE_BEHAVIOR_FRONT_FRONT_POINT = 28;

    /// <summary>The opening that the machine was built for.</summary>
    public const string Param_BeginTarget = "BeginTarget";

    /// <summary>The point that the opening has chosen.</summary>
    public const string Param_MoveToPos = "MoveToPos";
}

/// <summary>The openings, with the numbers used in the army table.</summary>
public enum SoliderPrewarBehaviorEnum
{
    BEHAVIOR_FRONT_NEAREST = 1,
    BEHAVIOR_BACK_FARTHEST,
    BEHAVIOR_FRONT_FRONT,
    BEHAVIOR_FRONT_MIDDLE,
    BEHAVIOR_FRONT_BACK,
    BEHAVIOR_FRONT_MIDDLE_OUTSIDE,
    BEHAVIOR_FRONT_BACK_VERTEX,
    BEHAVIOR_FRONT_FRONT_POINT,
}
