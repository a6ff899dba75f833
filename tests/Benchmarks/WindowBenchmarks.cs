using BenchmarkDotNet.Attributes;
using DeepUI;
using Skeln.UI;
using Testing;

namespace Benchmarks;

/// <summary>Windows without a game behind them, up to the finished layout. Drawing isn't counted.</summary>
public abstract class InterfaceBenchmarks
{
    TempFolder data = null!;

    [GlobalSetup]
    public void Open()
    {
        data = new TempFolder();
        Host.Open(new(Repo.Content, data.Path, FirstScene: "", [typeof(PopupManager).Assembly], HasWindow: false) { IsStepped = true });
        WindowStage.Start();
        Prepare();
    }

    [GlobalCleanup]
    public virtual void Close()
    {
        WindowStage.Stop();
        Host.Close();
        data.Dispose();
    }

    protected static T Show<T>() where T : BasePopup
    {
        PopupManager.I.ShowPanel<T>();
        while (!PopupManager.I.IsOnTop<T>()) Stage.Step();
        Stage.Step();
        return PopupManager.I.FindPopup<T>()!;
    }

    protected abstract void Prepare();
}

/// <summary>One frame of a list that scrolls back and forth by 40 units, with a hundred and with ten thousand rows.</summary>
public class ListBenchmarks : InterfaceBenchmarks
{
    const int FramesEachWay = 300;

    static readonly string[] Names = [.. Enumerable.Range(0, 100).Select(i => $"Rider {i}")];

    SkelnLoopListView list = null!;
    int frame;

    [Params(100, 10_000)]
    public int Rows { get; set; }

    [Benchmark]
    public void ScrollFrame()
    {
        list.ContainerTrans.AnchoredPosition += new Vector2(0, frame++ / FramesEachWay % 2 == 0 ? 40 : -40);
        Stage.Step();
    }

    protected override void Prepare()
    {
        list = Show<Roster>().SceneObject.Get<SkelnLoopListView>("Root/List");
        list.SetRows(Rows, (row, index) => row.Get<Text>("Name").Value = Names[index % Names.Length]);
    }

    [Popup("Samples/Roster")]
    sealed class Roster : BasePopup;
}

/// <summary>Opens and closes a popup of 300 nodes, including its first frame: rebuilt from its template, or cached.</summary>
public class OpeningBenchmarks : InterfaceBenchmarks
{
    [Benchmark(Baseline = true)]
    public void Uncached() => Show<Disposed>().Close();

    [Benchmark]
    public void Cached() => Show<Kept>().Close();

    protected override void Prepare() => Cached();

    [Popup("Samples/Note")]
    class Kept : BasePopup
    {
        protected override void OnStart()
        {
            var button = SceneObject.Child("Root/OKBtn");
            int missing = 300 - SceneObject.AllBelow<Transform>(inactive: true).Length;
            for (int each = button.AllBelow<Transform>(inactive: true).Length; missing > 0; missing -= each)
                button.Clone(button.Parent);
        }
    }

    sealed class Disposed : Kept
    {
        public override bool DisposeOnClose => true;
    }
}
