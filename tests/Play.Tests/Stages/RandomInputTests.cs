using static Testing.LevelScreen;

namespace Testing;

/// <summary>For a longer search: SEEDS="1 2 3" STAGES="3 60" DAY=2026-12-24 ./test Play RandomInput</summary>
public sealed class RandomInputTests
{
    const int Rounds = 40, FramesPerRound = 500;

    public static MatrixTheoryData<int, int> Starts => new(Numbers("STAGES", "1 7 25"), Numbers("SEEDS", "1"));

    [Theory, Trait("Long", "yes")]
    [MemberData(nameof(Starts))]
    public void Random_input_logs_no_error_and_never_gets_the_game_stuck(int stage, int seed)
    {
        var output = TestContext.Current.TestOutputHelper!;
        output.WriteLine($"STAGES={stage} SEEDS={seed}");
        Play.AtStage(stage, game =>
        {
            var monkey = new Monkey(game, new Random(seed));
            try
            {
                PlayRounds(game, monkey);
            }
            finally
            {
                output.WriteLine(string.Join("\n", monkey.Trail.TakeLast(int.Parse(Environment.GetEnvironmentVariable("TRAIL") ?? "30"))));
            }
        });
    }

    static void PlayRounds(PlayDriver game, Monkey monkey)
    {
        for (int round = 0; round < Rounds; round++)
        {
            monkey.Play(FramesPerRound);
            monkey.ReturnToBoard();
            Assert.Equal(Holdings.Kept(game.LastPlayed), Holdings.Shown());

            // The next round starts during the fight, at its end, on the board with presents to spend, or on the main screen.
            monkey.StartFight();
            if (round % 5 is 1 or 2)
                game.Within(240, () => !Battle.IsFighting || UIGuid.HaveWakeGuid() || PopupManager.I.AnyPopup);
            if (round % 5 >= 2) monkey.ReturnToBoard();
            if (round % 5 == 3) game.Feature<AssetFeature>().Grant(game.LastPlayed, monkey.RandomGifts());
            if (round % 5 == 4) game.Back();
        }
    }

    static int[] Numbers(string variable, string usual) =>
        [.. (Environment.GetEnvironmentVariable(variable) ?? usual).Split(' ').Select(int.Parse)];
}
