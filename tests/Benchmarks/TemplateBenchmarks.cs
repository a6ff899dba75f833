using BenchmarkDotNet.Attributes;
using Testing;

namespace Benchmarks;

/// <summary>
/// Opens a window of 301 nodes for the second time. The baseline creates the same objects in code. Both end by destroying them.
/// </summary>
public class TemplateBenchmarks
{
    const int Rows = 100;

    TempFolder folder = null!;
    Picture icon = null!;

    [GlobalSetup]
    public void Open()
    {
        folder = new();
        const string Row = """
            <node name="Row" layout="columns" gap="12" size="* 96">
              <image name="Icon" sprite="icon" size="64"/><text name="Count" text="12"/>
            </node>
            """;
        File.WriteAllText(folder["list.xml"], $"""<window layout="rows">{string.Concat(Enumerable.Repeat(Row, Rows))}</window>""");
        File.WriteAllBytes(folder["icon.svg"], Content.ListFolder(Repo.Content).First(file => file.Path == "Art/icon/gold.svg").Read());
        Host.Open(new(folder.Path, folder["data"], FirstScene: "", [], HasWindow: false) { IsStepped = true });
        icon = Content.Load<Picture>("icon")!;
    }

    [GlobalCleanup]
    public void Close()
    {
        Host.Close();
        folder.Dispose();
    }

    [Benchmark(Baseline = true)]
    public void ByHand()
    {
        var window = new SceneObject("list");
        window.Add<Canvas>();
        window.Add<CanvasGroup>();
        window.Add<CanvasScaler>().ReferenceSize = new(1080, 1920);
        window.Add<LayoutGroup>().Kind = LayoutKind.Rows;
        for (int i = 0; i < Rows; i++)
        {
            var row = new SceneObject("Row", window);
            row.RectTransform.Place(new() { Width = Extent.Fill(), Height = 96 });
            var flow = row.Add<LayoutGroup>();
            flow.Kind = LayoutKind.Columns;
            flow.Gap = new(12);

            var image = new SceneObject("Icon", row).Add<Image>();
            image.Picture = icon;
            image.RectTransform.Place(new() { Width = 64, Height = 64 });

            var text = new SceneObject("Count", row).Add<Text>();
            text.Value = "12";
            text.Color = Color.Black;
            text.BestFit = true;
            text.RectTransform.Place(new());
        }

        window.DestroyNow();
    }

    [Benchmark]
    public void FromTemplate() => Content.Load<SceneObject>("list.xml")!.Clone().DestroyNow();
}
