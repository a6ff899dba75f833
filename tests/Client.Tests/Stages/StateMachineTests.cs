using HFSM;
using Machine = HFSM.StateMachine<int, string>;

namespace Dizi.Tests;

public class StateMachineTests
{
    readonly List<string> steps = [];
    readonly Machine machine = new(-1) { Agent = "me" };
    bool free = true;

    [Fact]
    public void One_tick_runs_a_global_transition_and_then_one_of_the_new_state()
    {
        Add(machine, 1, 2, 3);
        machine.Parameters.SetOrCreate("hp", 0);
        var hurt = new AllConditionBase<int, string>();
        hurt.AddCondition(new ParameterConditionBase<int, string, int>("hp", 1, (hp, limit) => hp < limit));
        hurt.AddCondition(new NotConditionBase<int, string>(new AnyConditionBase<int, string>()));
        machine.AddTransition(new(0, 2) { Condition = hurt });
        machine.AddTransition(new(2, 3));
        machine.Init();
        machine.OnExecute();

        Assert.Equal(["+1", "-1", "+2", "-2", "+3", "me runs 3"], steps);
    }

    [Fact]
    public void A_refused_state_change_waits_until_the_innermost_state_can_exit()
    {
        var inner = new Machine(1);
        Add(inner, 10);
        machine.AddState(inner);
        Add(machine, 2, 3);
        machine.Init();
        free = false;
        machine.RequestStateChange(2);
        machine.RequestStateChange(3);
        machine.OnExecute();
        free = true;
        inner.StateCanExit();

        Assert.Equal(["+10", "me runs 10", "-10", "+3"], steps);
    }

    [Fact]
    public void An_id_without_a_state_stops_the_machine_until_it_is_started_again()
    {
        Add(machine, 1, 2);
        machine.SetStartState(2);
        machine.AddTransition(new(0, 1));
        machine.Init();
        free = false;
        machine.RequestStateChange(0, forceInstantly: true);
        machine.OnExecute();
        machine.Init();

        Assert.Equal(["+2", "-2", "+2"], steps);
    }

    [Fact]
    public void A_parameter_keeps_the_type_of_its_first_value()
    {
        var parameters = machine.Parameters;
        parameters.SetOrCreate("place", Vector3.One);
        parameters.SetOrCreate("place", 5);
        parameters.Set("absent", 5);

        Assert.Equal((Vector3.One, 0), (parameters.Get<Vector3>("place"), parameters.Get<int>("place")));
        Assert.False(parameters.TryGet<int>("absent", out _));
    }

    void Add(Machine to, params int[] ids)
    {
        foreach (int id in ids)
        {
            to.AddState(new DelegateState<int, string>(
                id, _ => steps.Add($"+{id}"), state => steps.Add($"{state.Agent} runs {id}"), _ => steps.Add($"-{id}"), _ => free));
        }
    }
}
