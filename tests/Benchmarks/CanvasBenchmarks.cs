/*
 * Measures how the cost of a canvas frame depends on how much has changed. Open runs once: it
 * starts a stepped host, fills a grid with 2,500 cards of one image and one text, and calls Frame
 * so that the first build stays out of the results. The benchmarks share that canvas and differ
 * only in what they alter before Frame steps the host and rebuilds.
 */
using BenchmarkDotNet.Attributes;
using Testing;

namespace Benchmarks;

/// <summary>Builds the vertices of a canvas with 5,000 nodes, half of them texts. The work of the graphics card isn't counted.</summary>
public class CanvasBenchmarks
{
    const int Cards = 2500;

    TempFolder data = null!;
    Canvas canvas = null!;
    Text counter = null!;

    [GlobalSetup]
    public void Open()
    {
        data = new TempFolder();
        Host.Open(new(Repo.Content, data.Path, FirstScene: "", Classes: [], HasWindow: false) { IsStepped = true });
        var window = new SceneObject("Window");
        canvas = window.Add<Canvas>();
        window.Add<LayoutGroup>().Kind = LayoutKind.Grid;
        for (int i = 0; i < Cards; i++)
        {
            var card = new SceneObject("Card", window);
            card.RectTransform.Place(new() { Width = 40, Height = 19 });
            card.Add<Image>();
            // Overwritten in each pass, so the field ends up holding the text of the last card.
            counter = new SceneObject("Count", card).Add<Text>();
            counter.RectTransform.Place(default);
            counter.Value = $"x{i}";
            counter.FontSize = 12;
        }

        Frame();
    }

    [GlobalCleanup]
    public void Close()
    {
        Host.Close();
        data.Dispose();
    }

    [Benchmark(Baseline = true)]
    public void FullRebuild()
    {
        Canvas.RebuildAll();
        canvas.RectTransform.LayoutNow();
        Frame();
    }

    [Benchmark]
    public void OneTextChanges()
    {
        // Alternates so that the text differs at each call: "x2499" becomes "1", then "2", then
        // "1" again.
        counter.Value = counter.Value == "1" ? "2" : "1";
        Frame();
    }

    [Benchmark]
    public void NothingChanges() => Frame();

    void Frame()
    {
        Host.Step(Stage.FrameTime);
        canvas.Rebuild();
    }
}
