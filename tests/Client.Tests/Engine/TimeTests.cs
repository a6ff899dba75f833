using static GameEngine.Tests.TestEngine;
using static GameEngine.TimerEventType;

namespace GameEngine.Tests;

public sealed class TimeTests
{
    static Timer Timer => Engine.getSingletonPtr().getTimer();

    [Theory]
    [InlineData(TEVE_ONCE, 0, 0, "-")]
    [InlineData(TEVE_ONCE, 1, 0, "-")]
    [InlineData(TEVE_ONCE, 4, 0, "")]
    [InlineData(TEVE_UNTIL, 2.5f, 1, "---+")]
    [InlineData(TEVE_DELAY, 1.5f, 1, "+-")]
    public void A_timer_event_calls_back_as_its_type_defines(TimerEventType type, float second, float span, string expected) => Run(() =>
    {
        string calls = "";
        Timer.addTimerEvent(type, second, span, (_, _, isPass) => calls += isPass ? '+' : '-');

        Pass(3);

        Assert.Equal(expected, calls);
    });

    [Fact]
    public void Slow_frames_skip_no_repetition() => Run(() =>
    {
        int calls = 0;
        Timer.addTimerEvent(TEVE_DELAY, 0, 1, (_, _, _) => calls++);

        for (int frame = 0; frame < 13; frame++)
        {
            Host.Step(.27f);
            Timer.update();
        }

        Assert.Equal(4, calls);
    });

    [Fact]
    public void Pausing_delays_a_timer_event_and_removing_cancels_it() => Run(() =>
    {
        int calls = 0;
        var removed = Timer.addTimerEvent(TEVE_ONCE, 1, 0, (_, _, _) => calls += 100);
        var paused = Timer.addTimerEvent(TEVE_ONCE, 1, 0, (_, _, _) => calls++)!;
        Timer.addTimerEvent(TEVE_ONCE, 1, 0, (_, _, _) => Timer.removeTimerEvent(removed));

        paused.setPause(true);
        Pass(2);
        paused.setPause(false);
        Pass(.5f);
        Assert.Equal(0, calls);
        Pass(1);
        Assert.Equal(1, calls);
    });

    [Theory]
    [InlineData(TimeCycleType.TC_None, 1)]
    [InlineData(TimeCycleType.TC_Day, 14)]
    [InlineData(TimeCycleType.TC_Week, 2)]
    [InlineData(TimeCycleType.TC_Month, 1)]
    public void A_reminder_fires_on_its_days(TimeCycleType cycle, int expected) => Run(() =>
    {
        var first = new DateTime(2030, 1, 1, 8, 30, 0);
        int calls = 0;
        var remind = Schedule.getSingletonPtr().createRemind(cycle, _ => calls++);
        remind.addTimePoint(first.Ticks);
        remind.addTimeDay(3);

        for (int halfDay = 0; halfDay < 28; halfDay++)
        {
            Schedule.getSingletonPtr().setTime(first.AddHours(12 * halfDay));
            Pass(.1f);
        }

        Assert.Equal(expected, calls);
    });
}
