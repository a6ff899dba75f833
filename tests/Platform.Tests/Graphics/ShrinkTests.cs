namespace Platform.Tests;

public sealed class ShrinkTests
{
    static readonly byte[] Photo = new Texture(300, 200).Encode();

    [Theory]
    [InlineData(150, 150, false, 150, 100)]
    [InlineData(128, 128, true, 128, 128)]
    [InlineData(900, 900, false, 300, 200)]
    public void A_photo_keeps_its_proportions_unless_cropped_and_is_never_enlarged(
        int width, int height, bool isCut, int expectedWidth, int expectedHeight)
    {
        var shrunk = Texture.Decode(PhotoFile.Shrink(Photo, width, height, isCut));

        Assert.Equal((expectedWidth, expectedHeight), (shrunk!.Width, shrunk.Height));
    }

    [Fact]
    public void A_file_that_isnt_a_photo_yields_nothing() => Assert.Null(PhotoFile.Shrink([1, 2, 3], 10, 10, isCut: false));
}
