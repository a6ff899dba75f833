using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using BenchmarkDotNet.Attributes;
using Raylib_cs;
using Testing;
using Color = Platform.Color;

namespace Benchmarks;

/// <summary>The vertices of 16,000 quads, ours against the window library's single calls. Neither side's drawing is counted.</summary>
[WarmupCount(5), IterationCount(15)]
public unsafe class QuadBenchmarks
{
    const int Count = 16_000;

    static readonly Rect Whole = new(0, 0, 1, 1);

    readonly Vertex[] vertices = new Vertex[4 * Count];
    RenderBatch* batch;
    Texture2D page;

    [GlobalSetup]
    public void Open() => Stage.OnEngineThread(() =>
    {
        Window.Open(new("", "", "", []) { Stepped = true });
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
    public void Batched()
    {
        uint color = Vertex.Pack(Color.White);
        for (int i = 0; i < Count; i++) Vertex.Quad(vertices.AsSpan(4 * i, 4), new(i, 0, 0), new(8, 0, 0), new(0, 8, 0), Whole, color);
    }
}
