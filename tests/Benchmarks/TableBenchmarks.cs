using BenchmarkDotNet.Attributes;
using Cfg.G;
using Cfg.H;
using Testing;

namespace Benchmarks;

/// <summary>Opens a table of 20,000 rows and finds the last one. The baseline reads the lines with the class library.</summary>
public class TableBenchmarks
{
    const int Rows = 20_000;

    readonly TempFolder content = new();
    string file = "";
    Func<TableSet, int> open = null!;

    /// <summary>
    /// One class has lines of about 8 characters, the other of about 375. The shorter the line, the more the overhead per row counts.
    /// </summary>
    [Params(nameof(CArmyDrawCost), nameof(CArmy))]
    public string RowClass { get; set; } = "";

    [GlobalSetup]
    public void WriteTable()
    {
        if (RowClass == nameof(CArmy))
            WriteTable<CArmy>();
        else
            WriteTable<CArmyDrawCost>();
    }

    [GlobalCleanup]
    public void RemoveTable() => content.Dispose();

    [Benchmark(Baseline = true)]
    public int ReadAllLines() => File.ReadAllLines(file).Length;

    [Benchmark]
    public int OpenTable() => open(new TableSet(new FolderTableSource(content.Path)));

    void WriteTable<T>() where T : TBaseConfigEx, new()
    {
        string path = new T().Schema.Path;
        string[] shipped = File.ReadAllLines(Path.Combine(Repo.Content, path));
        string cells = shipped[Table.HeaderLines].Split('\t', 2)[1];

        file = content[path];
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllLines(file, shipped.Take(Table.HeaderLines).Concat(Enumerable.Range(1, Rows).Select(id => $"{id}\t{cells}")));
        open = tables => tables.Get<T>(Rows).Idx;
    }
}
