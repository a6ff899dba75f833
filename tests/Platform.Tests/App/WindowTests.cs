/*
 * Checks two pure functions of Window with plain numbers, so no window is opened: FitToDisplay,
 * which moves and shrinks a remembered rectangle into a display, and IsFormerDefault.
 */
namespace Platform.Tests;

public sealed class WindowTests
{
    static readonly Rect display = new(1600, 0, 1280, 800);

    /// <summary>
    /// The display covers x 1600 to 2880 and y 0 to 800. In the second case 2880 - 400 = 2480 and
    /// 800 - 700 = 100. In the third the height is cut to 800 - 40 = 760, which leaves y at 40.
    /// </summary>
    [Theory]
    [InlineData(1700, 20, 400, 700, "1700 20 400 700")]
    [InlineData(2700, 300, 400, 700, "2480 100 400 700")] // It extended beyond the edge.
    [InlineData(-900, 60, 500, 1000, "1600 40 500 760")] // Its display is gone, and this one has less room.
    public void A_window_reopens_at_its_last_position_but_fully_visible(int x, int y, int width, int height, string expected)
    {
        var place = Window.FitToDisplay(display, new(x, y, width, height));

        Assert.Equal(expected, $"{place.X} {place.Y} {place.Width} {place.Height}");
    }

    /// <summary>
    /// Width and height must both match: 600 x 972 shares only the height, and 506 x 900 only the
    /// proportions.
    /// </summary>
    [Theory]
    [InlineData(547, 972, true)]
    [InlineData(600, 972, false)]
    [InlineData(506, 900, false)]
    public void Only_the_narrow_default_size_of_earlier_versions_is_discarded(int width, int height, bool forgotten) =>
        Assert.Equal(forgotten, Window.IsFormerDefault(new(1920, 1080), new(width, height)));
}
