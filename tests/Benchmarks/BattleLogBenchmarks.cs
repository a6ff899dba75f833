using BenchmarkDotNet.Attributes;
using Common;
using cspb;
using DeepUI;
using Logic;
using Skeln.UI;
using Testing;
using UI;

namespace Benchmarks;

/// <summary>The log of a battle with 2,000 events: an idle frame, the frame that opens it, and one that scrolls by a line.</summary>
public class BattleLogBenchmarks : InterfaceBenchmarks
{
    const int Events = 2000;

    static readonly BLog Blow = new()
    {
        typ = BlogType.BRlogTypeDmg,
        args = [Number(101), Words("OAK"), Words("Tamsin Holt"), Number(0), Number(12)],
    };

    readonly BReportLogAck answer = new() { log = new() { ID = 1, roundLogs = [.. Enumerable.Repeat(Blow, Events)] } };
    ScrollViewPro list = null!;
    int frame;

    [Benchmark(Baseline = true)]
    public void IdleFrame() => Stage.Step();

    [Benchmark]
    public void OpenStory()
    {
        MessageMgr.Notify(typeof(BReportLogAck), answer);
        Stage.Step();
    }

    [Benchmark]
    public void ScrollingFrame()
    {
        list.index = 1 + frame++ % Events;
        Stage.Step();
    }

    protected override void Prepare()
    {
        LMail.I.Init();
        PopupManager.I.ShowDialog<UIMailBattleLog>(new UIMailBattleLogData { ReportID = 1, mailID = 1 });
        while (!PopupManager.I.IsOnTop<UIMailBattleLog>()) Stage.Step();
        Stage.Step(60);
        list = PopupManager.I.FindPopup<UIMailBattleLog>()!.sceneObject.Get<ScrollViewPro>("centre_other/board/canvas/panel_list");
        MessageMgr.Notify(typeof(BReportLogAck), answer);

        // Wait until all lines are written, so that the idle frame really is idle.
        Stage.Step(Events + 100);
    }

    static BLogArg Number(int number) => new() { type = 2, i32v = number };
    static BLogArg Words(string words) => new() { type = 5, strv = words };
}
