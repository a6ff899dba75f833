using static Client.Tests.TestClient;

namespace Client.Tests;

public sealed class ReportTests
{
    [Theory]
    [InlineData(3723, "1:2:3")]
    [InlineData(90_000, "25:0:0")]
    [InlineData(-5, "0")]
    public void The_remaining_mute_time_counts_days_as_hours(int seconds, string expected) => WindowStage.Run(_ =>
    {
        LSocialReportMgr.I.Init();
        Hear(new ChatMuteNtf { unmuteTime = GameTime.Time + seconds * 1000L + 500 });

        Assert.Equal(expected, LSocialReportMgr.I.FormateHoursTime);
    });

    [Fact]
    public void The_end_of_a_mute_is_announced_once() => WindowStage.Run(stage =>
    {
        int ended = 0;
        EventMgr.RegisterEvent(TEventType.CancelMyMute, () => ended++, this);
        LSocialReportMgr.I.Init();
        Hear(new ChatMuteNtf { unmuteTime = GameTime.Time + 2000 });

        stage.Seconds(1);
        Assert.Equal(0, ended);
        stage.Seconds(5);
        Assert.Equal(1, ended);
    });
}
