using BenchmarkDotNet.Attributes;
using cspb;
using DeepUI;
using Logic;
using Skeln.UI;
using Testing;
using UI;

namespace Benchmarks;

/// <summary>A frame of the mail window with 1,000 letters: idle, and while it scrolls by 40 units.</summary>
public class MailBenchmarks : InterfaceBenchmarks
{
    const int Letters = 1000, FramesEachWay = 300;

    SkelnLoopListView list = null!;
    int frame;

    [Benchmark(Baseline = true)]
    public void Rest() => Stage.Step();

    [Benchmark]
    public void Scroll()
    {
        list.ContainerTrans.AnchoredPosition += new Vector2(0, frame++ / FramesEachWay % 2 == 0 ? 40 : -40);
        Stage.Step();
    }

    protected override void Prepare()
    {
        LMail.I.Init();
        var box = LMail.I.GetMailBoxCacheController(MailBoxTypePersonal)!;
        for (int id = 1; id <= Letters; id++)
        {
            var title = new MailTitle { mailCfgID = 17111001, headline = new(), icon = new() };
            var head = new MailHead { mailID = id, createdAt = id * 60_000L, from = new(), title = title, isRead = true };
            box.Add(new MailData(head, new MailModules(), box.m_MailType));
        }

        PopupManager.I.ShowLayer<UIMail>();
        while (!PopupManager.I.IsOnTop<UIMail>()) Stage.Step();
        Stage.Step(60);
        var window = PopupManager.I.FindPopup<UIMail>()!.sceneObject;
        list = window.Get<SkelnLoopListView>("content/centre_other/content/canvas_list/scroll_view");
    }
}
