using Cfg.H;

namespace Testing;

/// <summary>Table sets for tests. Client code reads <see cref="TableSet.Current"/>, so its tests assign one of these there.</summary>
public static class TestTables
{
    /// <summary>Only the given rows: <c>TestTables.Of(new CArmy { Id = 102001, Quality = 1 })</c>.</summary>
    public static TableSet Of(params IEnumerable<TBaseConfigEx> rows) => new TableSet(new EmptyTableSource()).With(rows);

    /// <summary>A fresh set of the game's own tables, with the given rows put in. A missing file or a broken line fails the test.</summary>
    public static TableSet Shipped(params IEnumerable<TBaseConfigEx> rows) =>
        new TableSet(new FolderTableSource(Repo.Content)) { Report = Xunit.Assert.Fail }.With(rows);
}
