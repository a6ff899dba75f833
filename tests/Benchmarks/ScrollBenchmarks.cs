using BenchmarkDotNet.Attributes;
using Skeln.UI;
using Testing;

namespace Benchmarks;

/// <summary>A frame of an open window: idle, and while its list scrolls back and forth.</summary>
public abstract class ScrollBenchmarks : InterfaceBenchmarks
{
    const int FramesEachWay = 1200;

    protected SkelnLoopListView list = null!;
    int frame;

    [Benchmark(Baseline = true)]
    public void IdleFrame() => Stage.Step();

    [Benchmark]
    public void ScrollingFrame()
    {
        list.ContainerTrans.AnchoredPosition += new Vector2(0, frame++ / FramesEachWay % 2 == 0 ? -40 : 40);
        Stage.Step();
    }
}
