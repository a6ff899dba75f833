namespace Play.Tests;

public class SampleTour
{
    [Fact]
    public void Every_sample_shows_without_a_mistake() => Stage.Run(() =>
    {
        Assert.NotEmpty(Sample.Files);
        foreach (string file in Sample.Files)
        {
            var shown = Sample.Show(file);
            Stage.Step(Sample.FramesToSettle);
            Tour.Add($"sample-{Sample.NameOf(file)}");
            shown.DestroyNow();
        }
    }, window: true);
}
