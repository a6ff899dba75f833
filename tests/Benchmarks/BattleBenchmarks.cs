/*
 * Open builds the scene once, and both benchmarks keep stepping that same scene on the engine
 * thread, so each call starts where the last one ended.
 */
using BenchmarkDotNet.Attributes;
using Testing;

namespace Benchmarks;

/// <summary>A frame of the largest battle, 441 against 441 in one crowd: movement alone, and with its sprites drawn.</summary>
public class BattleBenchmarks
{
    TempFolder data = null!;

    [GlobalSetup]
    public void Open() => Stage.OnEngineThread(() =>
    {
        data = new();
        Host.Open(new(Repo.Content, data.Path, "", []) { IsStepped = true, Height = 960 });
        var camera = new SceneObject("camera").Add<Camera>();
        (camera.Transform.Position, camera.Transform.Euler) = (new(0, 30, -30), new(45, 0, 0));
        new SceneObject("field").Add<NavSurface>().Areas.Add([new(-30, -20), new(30, -20), new(30, 20), new(-30, 20)]);

        for (int i = 0; i < 2 * 441; i++)
        {
            // Even numbers stand on the left and odd ones on the right, each side in 21 columns
            // and 21 rows. For i = 45, i / 2 is 22, so column 1 and row 1 give x = 6 and z = -9.
            var unit = new SceneObject("unit");
            (unit.Transform.Position, unit.Transform.LocalScale) = (new((i % 2 * 2 - 1) * (5 + i / 2 % 21), 0, i / 2 / 21 - 10), new(30));
            unit.Add<SpriteRenderer>().Picture = Picture.White;
            var agent = unit.Add<NavAgent>();
            agent.Radius = .35f;
            agent.GoTo(Vector3.Zero);
        }

        // Lets both sides advance on the centre before measuring starts.
        Stage.Step(300);
    });

    [GlobalCleanup]
    public void Close() => Stage.OnEngineThread(() =>
    {
        // The host was opened on this folder, so it closes before the folder is disposed of.
        Host.Close();
        data.Dispose();
    });

    [Benchmark(Baseline = true)]
    public void Walking() => Stage.OnEngineThread(() => Stage.Step());

    [Benchmark]
    public void WalkingAndDrawing() => Stage.OnEngineThread(() =>
    {
        Stage.Step();
        Camera.DrawAll();

        // Reading a pixel waits until the graphics card has finished.
        Screen.Picture.Read(new(0, 0, 1, 1));
    });
}
