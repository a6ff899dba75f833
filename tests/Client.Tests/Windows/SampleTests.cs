using System.Text.RegularExpressions;

namespace Client.Tests;

/// <summary>The tests shown in docs/windows.md and docs/wide.md.</summary>
public class SampleTests
{
    [Fact]
    public void Agreeing_closes_the_note_and_calls_back() => WindowStage.Run(stage =>
    {
        bool agreed = false;
        stage.OpenPanel<UINote>(new UINoteData { words = "The harvest is in.", onAgreed = () => agreed = true });

        stage.Click("Root/OKBtn");

        Assert.True(agreed);
        Assert.False(PopupManager.I.AnyPopup);
    });

    [Fact]
    public void Tour() => WindowStage.Picture("note", stage => stage.OpenPanel<UINote>(new UINoteData { words = "The harvest is in." }));

    [Fact]
    public void A_row_passes_its_name_to_the_callback() => WindowStage.Run(stage =>
    {
        string? chosen = null;
        stage.OpenPanel<UIRoster>(new UIRosterData { names = ["Marigold", "Tamsin"], onChosen = name => chosen = name });

        stage.Click(stage.All("GoBtn")[1]);

        Assert.Equal("Tamsin", chosen);
    });

    [Fact]
    public void A_list_shows_that_it_is_empty_until_the_answer_arrives() => WindowStage.Run(stage =>
    {
        LFavorites.I.Init();
        stage.OpenPanel<UIPlaces>();
        Assert.True(stage.IsShown("Root/Empty"));

        TestClient.Hear(new CoordsFavoritesAck { coords = [new() { id = 1, coord = new(), desc = "A rich mine" }] });
        stage.Frames(2);

        Assert.Equal("1. A rich mine", stage.Text("Item(Clone)/Name"));
        Assert.False(stage.IsShown("Root/Empty"));
    });

    [Fact]
    public void A_part_starts_over_each_time_its_window_opens() => WindowStage.Run(stage =>
    {
        foreach (int seconds in (int[])[3, 1])
        {
            stage.OpenPanel<UIVisit>();
            Assert.Equal("0", stage.Text("Root/Words"));
            stage.Seconds(seconds);
            Assert.Equal($"{seconds}", stage.Text("Root/Words"));
            PopupManager.I.ClosePopup<UIVisit>();
            stage.Seconds(2);
        }
    });

    [Fact]
    public void A_click_outside_the_notice_hides_it_and_one_on_it_does_not() => WindowStage.Run(stage =>
    {
        var notice = stage.OpenWindow<UINotice>(new UINoticeData { words = "The gate is open." });

        stage.Tap(stage.PositionOf("Root/Words"));
        Assert.True(notice.IsShow);
        stage.Tap(new(20, 20));
        Assert.False(notice.IsShow);
    });

    [Fact]
    public void On_a_wide_screen_the_goods_of_two_days_are_shown_as_cards() => WindowStage.Run(stage =>
    {
        stage.Resize(1080, 1920);
        stage.OpenLayer<UIMarket>(new UIMarketData { today = ["Barley", "Honey"], tomorrow = ["Wool"] });
        Assert.Equal((false, false), Look());

        stage.Resize(1920, 1080);
        stage.Seconds(1);
        Assert.Equal((true, true), Look());

        (bool AreSideBySide, bool ShowsTomorrow) Look()
        {
            var goods = stage.All("Today/Content/Item(Clone)");
            return (stage.PositionOf(goods[0]).Y == stage.PositionOf(goods[1]).Y, stage.IsShown("Tomorrow"));
        }
    });

    [Fact]
    public void Every_code_example_of_the_documentation_is_in_a_compiled_file()
    {
        string[] files =
        [
            .. Directory.GetFiles(Path.Combine(Repo.Root, "tests/Client.Tests/Windows"), "Sample*.cs"),
            .. Directory.GetFiles(Path.Combine(Repo.Root, "content/Assets/q5/Q5R7/Res/UI/Panel/Samples")),
        ];
        string built = Bare(string.Concat(files.Select(File.ReadAllText)));
        string[] pages = [.. new[] { "windows", "wide" }.Select(page => File.ReadAllText(Path.Combine(Repo.Root, $"docs/{page}.md")))];
        var examples = Regex.Matches(string.Concat(pages), "```\\w+([^`]+)```")
            // Leave out the examples for the main screen.
            .Where(example => !example.Value.Contains("Harvest"));

        Assert.NotEmpty(examples);
        Assert.All(examples, example => Assert.Contains(Bare(example.Groups[1].Value), built));

        static string Bare(string code) => Regex.Replace(code, @" = null!|\s", "");
    }
}
