using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using BenchmarkDotNet.Attributes;
using Raylib_cs;
using Testing;

namespace Benchmarks;

/// <summary>
/// The corners of 20,000 trees in sight of the map's camera at its full height: by the renderer that they share, and by the window library's
/// single calls. Neither side's drawing is counted.
/// </summary>
[WarmupCount(5), IterationCount(15)]
public unsafe class StandingBenchmarks
{
    const int Count = 20_000;

    Camera camera = null!;
    StandingRenderer trees = null!;
    RenderBatch* batch;
    Texture2D page;

    [GlobalSetup]
    public void Open() => Stage.OnEngineThread(() =>
    {
        Host.Open(new(Repo.Content, Directory.CreateTempSubdirectory().FullName, "", []) { Stepped = true });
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
            var place = new Vector3(Dice.Between(3480f, 3720f), 0, Dice.Between(3350f, 3900f));
            trees.Add(new(place.X, place.Z, 1, 0, 0, i, uint.MaxValue));
        }

        if (trees.Fill(camera) != Count) throw new InvalidOperationException("Not all trees are in sight.");

        page = Raylib.LoadTextureFromImage(Raylib.GenImageColor(4, 4, Raylib_cs.Color.White));

        // Large enough that the library never has to draw in between.
        batch = (RenderBatch*)NativeMemory.Alloc((nuint)sizeof(RenderBatch));
        *batch = Rlgl.LoadRenderBatch(1, Count + 1);
        Rlgl.SetRenderBatchActive(batch);
    });

    [IterationSetup(Target = nameof(SingleCalls))]
    public void EmptyTheBatch() => Stage.OnEngineThread(Rlgl.DrawRenderBatchActive);

    // A run is a single call, too few for the runtime to optimize it by itself.
    [Benchmark(Baseline = true), MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void SingleCalls()
    {
        for (int i = 0; i < Count; i++) Raylib.DrawTexturePro(page, new(0, 0, 4, 4), new(i, 0, 8, 8), default, 0, Raylib_cs.Color.White);
    }

    [Benchmark]
    public int OneRenderer() => trees.Fill(camera);
}
