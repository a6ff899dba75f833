using BenchmarkDotNet.Attributes;

namespace Benchmarks;

/// <summary>A frame of the largest battle, 441 against 441 in one heap: the walking alone, and with the drawing of its sprites.</summary>
public class BattleBenchmarks
{
    const float FrameTime = 1 / 30f;

    Testing.TempFolder data = null!;

    [GlobalSetup]
    public void Open()
    {
        data = new();
        Host.Open(new(Testing.Repo.Content, data.Path, "", []) { Stepped = true, Height = 960 });
        var camera = new SceneObject("camera").Add<Camera>();
        (camera.Transform.Position, camera.Transform.Euler) = (new(0, 30, -30), new(45, 0, 0));
        new SceneObject("field").Add<NavSurface>().Areas.Add([new(-30, -20), new(30, -20), new(30, 20), new(-30, 20)]);

        for (int i = 0; i < 2 * 441; i++)
        {
            var unit = new SceneObject("unit");
            (unit.Transform.Position, unit.Transform.LocalScale) = (new((i % 2 * 2 - 1) * (5 + i / 2 % 21), 0, i / 2 / 21 - 10), new(30));
            unit.Add<SpriteRenderer>().Picture = Picture.White;
            var agent = unit.Add<NavAgent>();
            agent.Radius = .35f;
            agent.GoTo(Vector3.Zero);
        }

        for (int frame = 0; frame < 300; frame++) Host.Step(FrameTime);
    }

    [GlobalCleanup]
    public void Close()
    {
        Host.Close();
        data.Dispose();
    }

    [Benchmark(Baseline = true)]
    public void Walking() => Host.Step(FrameTime);

    [Benchmark]
    public void WalkingAndDrawing()
    {
        Host.Step(FrameTime);
        Camera.DrawAll();

        // Reading a pixel waits for the graphics card.
        Screen.Picture.Read(new(0, 0, 1, 1));
    }
}
