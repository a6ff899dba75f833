namespace Testing;

public class SampleTour
{
    [Fact, Trait("Long", "yes")]
    public void Every_sample_is_shown_without_errors() => Stage.Run(() =>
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

    [Fact]
    public void A_sample_can_be_scrolled_and_typed_into() => Stage.Run(() =>
    {
        var game = new GameDriver();
        Sample.Show("Alliance/AllianceList_q5");
        game.Frames();
        var row = game.Node("Main/AllianceName").Transform;
        float before = row.Position.Y;

        game.Drag("Canvas/ScrollView", new Vector2(0, 200));
        game.Seconds(1);
        game.Type("Animation/Input", "Oak");

        Assert.True(row.Position.Y > before);
        Assert.Equal("Oak", game.Node("Animation/Input").Get<InputField>().Value);
    });
}
