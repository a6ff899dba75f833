namespace Client.Tests;

public class AllianceFlagTests
{
    [Fact]
    public void Each_patch_of_the_colour_strip_has_the_colour_of_its_cloth() => WindowStage.Run(stage =>
    {
        stage.OpenPanel<UIAllianceCreateFlag>(new AllianceCreateFlagData());

        for (int cloth = 1; cloth <= 8; cloth++)
        {
            var (red, green, blue, _) = stage.Node($"ColorBar/Color{cloth}").Get<Image>().Color;
            string drawing = File.ReadAllText(Path.Combine(Repo.Content, $"Art/flag/cloth{cloth}.svg"));
            Assert.Contains($"#{Hex(red)}{Hex(green)}{Hex(blue)}", drawing);
        }

        static string Hex(float part) => $"{(int)MathF.Round(255 * part):X2}";
    });
}
