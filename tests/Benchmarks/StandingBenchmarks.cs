using BenchmarkDotNet.Attributes;
using Testing;

namespace Benchmarks;

/// <summary>Calculates the corners of 20,000 trees that a camera like the map's sees from a height of 800, without drawing them.</summary>
[WarmupCount(5), IterationCount(15)]
public class StandingBenchmarks
{
    const int Count = 20_000;

    Camera camera = null!;
    StandingRenderer trees = null!;

    [GlobalSetup]
    public void Open() => Stage.OnEngineThread(() =>
    {
        Host.Open(new(Repo.Content, Directory.CreateTempSubdirectory().FullName, "", []) { IsStepped = true });
        camera = new SceneObject("Camera").Add<Camera>();
        camera.FieldOfView = 30;
        camera.Transform.Euler = new(45, 0, 0);
        camera.Transform.Position = new(3600, 800, 2800);

        trees = new SceneObject("Trees").Add<StandingRenderer>();
        trees.Depth = 7200;
        trees.Page = new([Picture.Missing], pixelsPerUnit: 50);
        trees.Page.Wait();
        Dice.Seed(1);
        for (int i = 0; i < Count; i++)
        {
            float x = Dice.Between(3480f, 3720f);
            float z = Dice.Between(3350f, 3900f);
            trees.Add(new(x, z, Size: 1, Turn: 0, Piece: 0, Id: i, Tint: uint.MaxValue));
        }

        if (trees.Fill(camera) != Count) throw new InvalidOperationException("Some trees aren't in view.");
    });

    [Benchmark]
    public int OneRenderer() => trees.Fill(camera);
}
