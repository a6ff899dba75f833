namespace Testing;

/// <summary>Road, city and map at several stages. SHAPES=1920x1080,1366x768 shows each of them in several window sizes.</summary>
public sealed class MainScreenTour
{
    static readonly string[] shapes = Environment.GetEnvironmentVariable("SHAPES")?.Split(',') ?? [];
    internal static readonly int[] Stages =
        [.. (Environment.GetEnvironmentVariable("STAGES") ?? "3,9,15,33,45,60").Split(',').Select(int.Parse)];

    [Fact, Trait("Long", "yes")]
    public void Tour_of_the_main_screen()
    {
        foreach (int stage in Stages)
        {
            Play.AtStage(stage, game =>
            {
                game.Seconds(3);
                Look(game, $"main-{stage}-road");
                foreach (string tab in (string[])["Skill", "World"])
                {
                    if (!game.IsShown($"Menu/{tab}")) continue;
                    game.OpenTab(tab);
                    game.Seconds(2);
                    Look(game, $"main-{stage}-{tab}");
                }
            }, window: true, life: Life.New);
        }
    }

    internal static void Look(PlayDriver game, string name)
    {
        if (shapes.Length == 0) Tour.Add(name);
        foreach (string shape in shapes)
        {
            int[] size = [.. shape.Split('x').Select(int.Parse)];
            game.Resize(size[0], size[1]);
            game.Seconds(1.5f);
            Tour.Add($"{name}-{shape}");
        }
    }
}
