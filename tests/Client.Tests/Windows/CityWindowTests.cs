namespace Client.Tests;

public sealed class CityWindowTests
{
    [Theory]
    [InlineData(150, new[] { 2, 0 }, 100, 2, 1000, 1)]
    [InlineData(1005, new[] { 1, 1 }, 10, 3, 1000, 1)] // two of the small ones aren't needed
    [InlineData(9999, new[] { 2, 1 }, 100, 2, 1000, 1)]
    [InlineData(0, new[] { 0, 0 }, 100, 2, 1000, 1)]
    [InlineData(70, new[] { 0, 1 }, 0, 5, 100, 3)]
    public void Quick_use_selects_no_superfluous_items(long need, int[] expected, int worth1, int owned1, int worth2, int owned2) =>
        Assert.Equal(expected, UIMainResourceView.CalcFastUseItem(need, [(worth1, owned1), (worth2, owned2)]));
}
