using Skeln.Analytics;
using static Logic.LSetting.NotifiSettingType;

namespace Testing;

public sealed class ServiceTests
{
    [Fact]
    public void Push_settings_are_sent_to_the_server_only_when_changed_and_restored_from_it() => Play.AsNewPlayer(game =>
    {
        ToggleSetting(LSetting.NotifiSettingType.Rally);
        ToggleSetting(LSetting.NotifiSettingType.Rally);
        LSetting.I.MessagePushSwitch();
        ToggleSetting(BeingAttacked);
        LSetting.I.MessagePushSwitch();
        game.Frames(2);
        Assert.Equal([1, 2],
            Assert.Single(game.Recorder.All<MessagePushSwitchReq>()).state.funcSwitch.Where(push => !push.Value).Select(push => push.Key));

        game.Restart();

        Assert.Equal(0, LSetting.I.GetSettingValue(BeingAttacked));
    });

    [Fact]
    public void Analytics_records_have_their_fixed_lengths() => Play.AsNewPlayer(_ =>
    {
        var sink = new Records();
        Proxy.Sink = sink;

        SDK.I.TraceEvent("", "control", "from", "to", "", "200", ["1", "2", "3", "4", "5", "6"]);
        SDK.I.TraceFTEEvent("", "7", "task", "2", new("k", "v"));
        SDK.I.TraceEventEvent("", "name", null);
        Script.Logo.FPSSummary.RecordFPS();
        SDK.I.TraceFPSDetail(new("1", "2", "3", "4", "5", "6", "7", "8"));

        Assert.Equal([24, 42, 21, 39, 22], sink.Select(record => record.Length));
        Assert.Equal(["control", "5", ""], [sink[0][9], sink[0][18], sink[0][19]]);
        Assert.Equal(["task", "0", "0", "0", """{"key":"k","value":"v"}"""], [sink[1][9], .. sink[1][26..29], sink[1][32]]);
        Assert.Equal("null", sink[2][10]);
    });

    static void ToggleSetting(LSetting.NotifiSettingType type)
    {
        LSetting.I.SetSetting(type, 1 - LSetting.I.GetSettingValue(type));
        LSetting.I.UpdateMessagePushFlag(type);
    }

    sealed class Records : List<string[]>, IEventSink
    {
        public void Record(Proxy service, string name, List<SDKAnalyticsParameter> parameters)
        {
            if (service.mode == SDKAnalytics.Mode.Kinesis) Add(parameters[0].Text.Split('|'));
        }
    }
}
