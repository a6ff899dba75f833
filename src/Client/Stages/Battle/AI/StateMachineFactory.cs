using Dizi.Game.Sprite;
using Dizi.Game.State.ConditionImpl;
using Dizi.Game.State.StateImpl;
using static Dizi.Game.State.SoliderPrewarBehaviorEnum;
using static Dizi.Game.State.StateConfig;
using Machine = HFSM.StateMachine<int, Dizi.Game.Sprite.TActor>;

namespace Dizi.Game.State;

/// <summary>
/// Builds a unit's AI: for some units an opening, and then a loop of choosing a target, approaching it, attacking and reloading.
/// If several transitions of a state are possible, the one that was added first is used.
/// </summary>
public static class StateMachineFactory
{
    public static Machine Create(TActor actor)
    {
        var machine = new Machine(STATE_NONE) { Agent = actor };
        if (actor is not TSummon) AddOpening(machine, actor.Data);

        ActorState[] states =
            [
                new AssignAttackTargetState(), new AttackState(), new IdleState(), new FrozenState(), new DizzyState(), new DieState(),
                new WinState(),
            ];
        foreach (var state in states) machine.AddState(state);

        machine.Link(STATE_NONE, STATE_DIE, new DeadCondition(), force: true);
        machine.Link(STATE_ATTACK, STATE_IDLE);
        machine.Link(STATE_IDLE, STATE_ASSIGN_TARGET, new InvalidAttackTargetCondition(), force: true);
        machine.Link(STATE_FROZEN, STATE_IDLE, new ExitFrozenCondition());
        machine.Link(STATE_DIZZY, STATE_IDLE, new ExitDizzyCondition());

        switch (actor)
        {
            case THero: BuildForHero(machine); break;
            case TSummon summon: BuildForSummon(machine, summon); break;
            default: BuildForNormal(machine); break;
        }

        return machine;
    }

    /// <summary>Returns the state with which a unit starts the fight; null if the value doesn't stand for one.</summary>
    public static PrewarBaseState? CreatePrewarState(SoliderPrewarBehaviorEnum type) => type switch
    {
        BEHAVIOR_FRONT_NEAREST => new PrewarFrontNearestState(),
        BEHAVIOR_BACK_FARTHEST => new PrewarBackFarthestState(),
        BEHAVIOR_FRONT_FRONT => new PrewarFrontFrontState(),
        BEHAVIOR_FRONT_MIDDLE => new PrewarFrontMiddleState(),
        BEHAVIOR_FRONT_BACK => new PrewarFrontBackState(),
        BEHAVIOR_FRONT_MIDDLE_OUTSIDE => new PrewarFrontMiddleOutsideState(),
        BEHAVIOR_FRONT_BACK_VERTEX => new PrewarFrontBackVertexState(),
        BEHAVIOR_FRONT_FRONT_POINT => new PrewarFrontFrontPointState(),
        _ => null,
    };

    /// <summary>Returns the state that leads a unit from its opening into the fight.</summary>
    /// <param name="isPos">Whether the opening has chosen a point instead of a target.</param>
    public static ActorState CreateSpecialArriveState(int spriteType, bool isPos) => spriteType switch
    {
        _ when !isPos => new PrewarSpeedCloseToTargetState(),
        _ when FlashToPosState.IsUsedBy(spriteType) => new FlashToPosState(),
        SpriteConfig.SPRITE_TYPE_ICE_MASTER => new FlyToPosState(flyDuration: 1),
        _ => new MoveToPosState(),
    };

    static void AddOpening(Machine machine, SpriteData data)
    {
        if (CreatePrewarState((SoliderPrewarBehaviorEnum)data.ArmyTable.BeginTarget) is not { } opening)
            return;

        var arrival = CreateSpecialArriveState(data.SpriteType, opening is PrewarPointState);
        machine.AddState(opening);
        machine.AddState(arrival);
        machine.Link(opening.Id, arrival.Id);
        if (opening is PrewarTargetState)
            machine.Link(arrival.Id, STATE_MOVE, new ValidAttackTargetCondition());
        machine.Link(arrival.Id, STATE_ASSIGN_TARGET);
    }

    static void BuildForNormal(Machine machine)
    {
        AddPursuit(machine);
        machine.Link(STATE_IDLE, STATE_MOVE);
    }

    static void BuildForHero(Machine machine)
    {
        AddPursuit(machine);
        AddHeroSkill(machine);
        machine.Link(STATE_IDLE, STATE_MOVE);
    }

    static void BuildForSummon(Machine machine, TSummon summon)
    {
        if (summon.HasMoveAbility)
        {
            BuildForNormal(machine);
            return;
        }

        // A unit that can't walk attacks without approaching its target.
        machine.Link(STATE_ASSIGN_TARGET, STATE_ATTACK);
        machine.Link(STATE_IDLE, STATE_ATTACK, new ValidAttackTargetCondition(), force: true);
    }

    static void AddPursuit(Machine machine)
    {
        machine.AddState(new CloseToTargetState());
        machine.Link(STATE_ASSIGN_TARGET, STATE_MOVE);
        machine.Link(STATE_MOVE, STATE_ATTACK, new CanAttackCondition());
        machine.Link(STATE_MOVE, STATE_ASSIGN_TARGET, new TargetDeadCondition());
        machine.Link(STATE_MOVE, STATE_ASSIGN_TARGET, new OutTimeCondition(GameConfig.FIND_NEW_TARGET_INTERAL_TIME));
    }

    static void AddHeroSkill(Machine machine)
    {
        machine.AddState(new HeroSkillState());
        machine.Link(STATE_HERO_SKILL_ATTACK, STATE_IDLE);
        foreach (int from in (int[])[STATE_MOVE, STATE_IDLE, STATE_ATTACK])
            machine.Link(from, STATE_HERO_SKILL_ATTACK, new HeroSkillReadyCondition());
    }

    static void Link(this Machine machine, int from, int to, UnitCondition? condition = null, bool force = false) =>
        machine.AddTransition(new(from, to) { Condition = condition, ForceInstantly = force });
}
