using static GameEngine.Tests.TestEngine;

namespace GameEngine.Tests;

public sealed class TriggerTests
{
    static T New<T>(string kind) where T : Trigger => (T)TriggerManager.getSingletonPtr().createTrigger(kind, 0)!;

    static Event NewHit(float delay = 0) => EventManager.getSingletonPtr().createEvent(EventType.EVE_HIT, delay)!;

    [Theory]
    [InlineData(0, true, "1101", "+-+")]
    [InlineData(1, true, "1000", "+-")]
    [InlineData(0, false, "1100", "+")]
    public void A_triggers_limit_and_recovery_control_its_changes(byte limit, bool recovers, string answers, string changes) => Run(() =>
    {
        var trigger = New<TriggerUI>("UI");
        var passes = new Queue<bool>([true, true, false, true]);
        string heard = "";
        trigger.setCheckFunc(_ => passes.Dequeue());
        trigger.setFunc((_, on) => heard += on ? '+' : '-');
        trigger.setActiveCount(limit);
        trigger.setRecover(recovers);

        Assert.Equal(answers, string.Concat(Enumerable.Range(0, 4).Select(_ => trigger.touch() ? 1 : 0)));
        Assert.Equal(changes, heard);
    });

    [Fact]
    public void A_character_trigger_counts_those_that_pass() => Run(() =>
    {
        var trigger = New<TriggerCharacter>("Character");
        trigger.getConditionList().AddRange(Conditions("gift1>0"));
        trigger.setPropertyId(Gift + 1);
        trigger.setAllowOther(true);
        trigger.setCount(2);
        Player[] players = [NewPlayer(0), NewPlayer(0)];
        foreach (var player in players) player.addTrigger(trigger);

        bool After(int player, int value)
        {
            players[player].getAttribute()!.setProperty(Gift + 1, value);
            return trigger.IsActive();
        }

        Assert.Equal([false, false, true, false], [After(0, 1), After(0, 2), After(1, 1), After(0, 0)]);
    });

    [Fact]
    public void Sequential_hits_strike_one_target_after_another() => Run(() =>
    {
        Player[] targets = [NewPlayer(), NewPlayer(), NewPlayer()];
        List<int> hit = [];
        foreach (var (index, target) in targets.Index()) target.setBeHitFunc((_, _) => hit.Add(index));
        Event first = NewHit(), second = NewHit(delay: .5f);
        foreach (var step in new[] { first, second })
        {
            step.setMyself(false);
            step.setInTurn(true);
        }

        first.addEndEvent(second);
        first.setTargets(targets);
        first.execute(null);
        Assert.Equal([0], hit);
        Pass(1);
        Assert.Equal([0, 1], hit);
    });

    [Fact]
    public void A_change_of_level_state_runs_the_actions_of_its_triggers() => Run(() =>
    {
        TriggerManager.getSingletonPtr().getCreator().addFactory(new TriggerLevelFactory());
        var level = new LevelInstanceManager().createLevel("Plain");
        var trigger = New<TriggerLevel>("Level");
        var player = NewPlayer();
        int hits = 0;
        player.setBeHitFunc((_, _) => hits++);
        trigger.setObject(player);
        trigger.setCheckFunc(_ => level.getState() == LevelState.LS_Run);
        trigger.addAction(NewHit(), result: true);
        level.addTrigger(trigger);

        level.setState(LevelState.LS_Ready);
        Assert.Equal(0, hits);
        level.getAttribute().setProperty(LevelAttribute.ID_State, (byte)LevelState.LS_Run);
        Assert.Equal(1, hits);
    });
}
