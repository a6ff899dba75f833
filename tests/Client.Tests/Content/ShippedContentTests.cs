namespace Client.Tests;

public class ShippedContentTests
{
    [Fact]
    public void No_template_contains_an_error() => Stage.Run(() =>
    {
        string[] mistakes = [.. Templates.Files.SelectMany(Templates.Check).Distinct()];

        Assert.NotEmpty(Templates.Files);
        Assert.True(mistakes.Length == 0, string.Join('\n', mistakes));
    });

    [Fact]
    public void Every_drawing_can_be_loaded_also_through_its_links() => Stage.Run(() =>
        Assert.All(Content.Files().Where(path => path.EndsWith(".svg")), path => Assert.NotNull(Content.Load<Picture>(path))));
}
