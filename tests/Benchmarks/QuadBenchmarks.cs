using System.Runtime.CompilerServices;
using BenchmarkDotNet.Attributes;

namespace Benchmarks;

/// <summary>Builds the vertices of 16,000 quads without drawing them.</summary>
[WarmupCount(5), IterationCount(15)]
public class QuadBenchmarks
{
    const int Count = 16_000;

    static readonly Rect Whole = new(0, 0, 1, 1);

    readonly Vertex[] vertices = new Vertex[4 * Count];

    // Fully optimized from the first call on, so that the runtime doesn't replace the code during the measurement.
    [Benchmark, MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Batched()
    {
        uint color = Vertex.Pack(Color.White);
        for (int i = 0; i < Count; i++)
            Vertex.Quad(vertices.AsSpan(4 * i, 4), new(i, 0, 0), new(8, 0, 0), new(0, 8, 0), Whole, color);
    }
}
