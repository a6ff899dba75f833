/*
 * Measures frames of a battle between two armies whose size depends on Armies. Open starts the
 * host, sets up both camps, raises the health of their units, starts the fight and lets it run for
 * a while before the measurement. Frame continues that same fight by thirty frames per call, which
 * BenchmarkDotNet divides out.
 */
using BenchmarkDotNet.Attributes;
using Dizi.Game.Sprite;
using Testing;

namespace Benchmarks;

/// <summary>A whole frame at the height of a fight, without drawing. Half of each army has area attacks. No unit can die.</summary>
public class FightBenchmarks
{
    static readonly int[] kinds = [101001, 102001, 105001, 106001];

    TempFolder data = null!;
    Battlefield field = null!;

    [Params("147 against 84", "441 against 441")]
    public string Armies { get; set; } = "";

    [GlobalSetup]
    public void Open() => Stage.OnEngineThread(() =>
    {
        data = new();
        Host.Open(new(Repo.Content, data.Path, "", [typeof(TActor).Assembly], HasWindow: false) { IsStepped = true });
        field = new();
        // "147 against 84" becomes 147 and 84, and Zip gives the first to the player's camp and
        // the second to the enemy's.
        int[] sizes = [.. Armies.Split(" against ").Select(int.Parse)];
        foreach (var (camp, size) in new[] { SpriteCampEnum.CAMP_SELF, SpriteCampEnum.CAMP_ENEMY }.Zip(sizes))
        {
            field.Army(camp, size, kinds);
            foreach (var unit in SpriteManager.I[camp].Active)
                unit.Data.SetAttribute(SpriteConfig.SPRITE_CURR_HP, int.MaxValue);
        }

        field.Start();
        Stage.Pass(10);
    });

    [GlobalCleanup]
    public void Close() => Stage.OnEngineThread(() =>
    {
        field.Dispose();
        Host.Close();
        data.Dispose();
    });

    [Benchmark(OperationsPerInvoke = 30)]
    public void Frame() => Stage.OnEngineThread(() => Stage.Step(30));
}
