using System.Text.RegularExpressions;

namespace Platform.Tests;

/// <summary>Checks the shipped theme and art.</summary>
public sealed partial class LookTests
{
    const double MinContrast = 4.5;

    [Fact]
    public void Text_can_be_read_on_every_colour_of_the_theme() => Stage.Run(() =>
    {
        var tones = Theme.Current.Tones;
        Assert.NotEmpty(tones);
        Assert.Empty(tones.Where(tone => Contrast(tone.Value.Text, tone.Value.Face) < MinContrast).Select(tone => tone.Key));
    });

    [Theory]
    [InlineData("good")]
    [InlineData("bad")]
    [InlineData("link")]
    public void Coloured_text_is_readable_on_a_panel(string color) =>
        Stage.Run(() => Assert.InRange(Contrast(Theme.Color(color), Theme.Color("parch")), MinContrast, 21));

    [Fact]
    public void Every_picture_draws_something() => Stage.Run(() =>
    {
        string[] paths = [.. Content.Files("Art/").Where(path => !LaterFrame().IsMatch(path))];
        Assert.NotEmpty(paths);
        Assert.Empty(paths.Where(path => !Pixels(path, 48, leastAlpha: 20).Any()));
    });

    [Theory]
    [InlineData("shield1", true)]
    [InlineData("archer2", true)]
    [InlineData("rider3", true)]
    [InlineData("surgeon1", true)]
    [InlineData("fire2", true)]
    [InlineData("catapult3", true)]
    [InlineData("gravedigger", false)]
    [InlineData("golem", false)]
    public void Soldiers_have_grey_areas_for_the_team_colour_and_other_units_a_grey_outline(string unit, bool tinted) =>
        Stage.Run(() =>
    {
        double grey = OpaquePixels($"Art/unit/{unit}_stand_up_1.svg", 160)
            .Average(pixel => pixel[..3].Max() - pixel[..3].Min() < 4 ? 1 : 0);
        Assert.InRange(grey, .06, tinted ? .5 : .2);
    });

    [Fact]
    public void The_review_sheet_shows_without_errors() => Stage.Run(() =>
    {
        var sheet = Sample.Show("Review/Look");
        Stage.Step();

        Assert.Contains(sheet.AllBelow<Image>(), image => image.Picture == Theme.FindPicture("icon/gold"));
        Tour.Add("Look");
    }, window: true);

    static IEnumerable<byte[]> OpaquePixels(string path, int size) => Pixels(path, size, leastAlpha: 40);

    static IEnumerable<byte[]> Pixels(string path, int size, byte leastAlpha) =>
        RecordedDrawing.Read(Content.Find(path)!, Content.Read(path)!).Rasterise(size, size).Rgba.Chunk(4)
            .Where(pixel => pixel[3] > leastAlpha);

    static double Contrast(Color one, Color other)
    {
        double first = Luminance(one) + .05, second = Luminance(other) + .05;
        return Math.Max(first, second) / Math.Min(first, second);
    }

    static double Luminance(Color color) => .2126 * Linear(color.R) + .7152 * Linear(color.G) + .0722 * Linear(color.B);

    static double Linear(float channel) => channel <= .04045 ? channel / 12.92 : Math.Pow((channel + .055) / 1.055, 2.4);

    [GeneratedRegex(@"(?<!_stand)_(up|down)_\d\.svg$")]
    private static partial Regex LaterFrame();
}
