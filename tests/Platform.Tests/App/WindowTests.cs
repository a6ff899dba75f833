namespace Platform.Tests;

public sealed class WindowTests
{
    static readonly Rect display = new(1600, 0, 1280, 800);

    [Theory]
    [InlineData(1700, 20, 400, 700, "1700 20 400 700")]
    [InlineData(2700, 300, 400, 700, "2480 100 400 700")] // It reached beyond the edge.
    [InlineData(-900, 0, 500, 1000, "1600 0 500 800")] // Its display is gone.
    public void A_window_opens_as_it_was_but_wholly_in_sight(int x, int y, int width, int height, string expected)
    {
        var place = Window.Within(display, new(x, y, width, height));

        Assert.Equal(expected, $"{place.X} {place.Y} {place.Width} {place.Height}");
    }
}
