using Dizi.Game.Sprite;
using Testing;
using static Dizi.Game.Sprite.SpriteCampEnum;

namespace Benchmarks;

/// <summary>
/// Repeats the same fights at 30, 60 and 144 frames per second. The frame rate should change neither the winners nor the duration:
/// <c>dotnet run -c Release --project tests/Benchmarks -- rates [SEEDS]</c>.
/// </summary>
static class FrameRates
{
    /// <summary>Shields, archers, fire and catapults.</summary>
    static readonly int[] kinds = [101001, 102001, 105001, 106001];

    public static void Run(int seeds) => Stage.Run(() =>
    {
        using var field = new Battlefield();
        foreach (int size in (int[])[6, 42])
        {
            foreach (int rate in (int[])[30, 60, 144])
            {
                var fights = Enumerable.Range(1, seeds).Select(seed => Fight(field, size, seed, 1f / rate)).ToList();
                Console.WriteLine(
                    $"{size,2} against {size,2}, {rate,3} frames a second: {fights.Count(fight => fight.Lead > 0),3} of {seeds} won, "
                    + $"{Show(fights, fight => fight.Seconds)} s, {Show(fights, fight => fight.Lead)} ahead at the end");
            }
        }
    });

    /// <returns>The duration of the fight, and the player's surviving soldiers minus the enemy's.</returns>
    static (float Seconds, int Lead) Fight(Battlefield field, int size, int seed, float frameTime)
    {
        Dice.Seed(seed);
        field.Army(CAMP_SELF, size, kinds);
        field.Army(CAMP_ENEMY, size, kinds);
        field.Start();
        float seconds = 0;
        for (; !field.IsOver; seconds += frameTime) Host.Step(frameTime);
        int lead = Battlefield.Standing(CAMP_SELF) - Battlefield.Standing(CAMP_ENEMY);
        field.EndFight();
        return (seconds, lead);
    }

    static string Show<T>(List<T> fights, Func<T, double> number)
    {
        double average = fights.Average(number);
        double spread = fights.Average(fight => Math.Pow(number(fight) - average, 2));
        return $"{average:0.00} ± {Math.Sqrt(spread / fights.Count):0.00}";
    }
}
