/*
 * Checks that FramePacing rounds display rate / wanted rate to a whole number of refreshes, at
 * least 1: 100 / 60 = 1.67 gives 2, 144 / 60 = 2.4 gives 2.
 */
namespace Platform.Tests;

public class RhythmTests
{
    [Theory]
    [InlineData(59.94, 60, 1)]
    [InlineData(75, 60, 1)]
    [InlineData(100, 60, 2)]
    [InlineData(144, 60, 2)]
    [InlineData(240, 60, 4)]
    [InlineData(60, 30, 2)]
    [InlineData(50, 60, 1)]
    [InlineData(0, 60, 1)] // refresh rate unknown
    public void Each_frame_is_shown_for_a_constant_number_of_display_refreshes(double display, double wanted, int expected)
    {
        var rhythm = FramePacing.On(display, wanted);

        Assert.Equal(expected, rhythm.Pictures);
        // The sleep ends within the last half refresh before the picture is due: for 144 Hz and 2
        // refreshes, between 10.4 and 13.9 ms.
        if (display > 0) Assert.InRange(rhythm.Sleep, (expected - .5) / display, expected / display);
        else Assert.Equal(1 / wanted, rhythm.Sleep);
    }
}
