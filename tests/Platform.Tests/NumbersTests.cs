/*
 * Checks that a Color built from three channels gets an alpha of 1.
 */
namespace Platform.Tests;

public sealed class NumbersTests
{
    [Fact]
    public void A_color_is_opaque_unless_told_otherwise() => Assert.Equal(1, new Color(0, 0, 0).A);
}
