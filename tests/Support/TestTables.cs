using Cfg.H;

namespace Testing;

/// <summary>
/// Creates table sets for tests. Client code reads <see cref="TableSet.Current"/>, so its tests assign one of them to it.
/// </summary>
public static class TestTables
{
    /// <summary>Returns a set with only the given rows: <c>TestTables.Of(new CArmy { Id = 102001, Quality = 1 })</c>.</summary>
    public static TableSet Of(params IEnumerable<TBaseConfigEx> rows) => new TableSet(new EmptyTableSource()).With(rows);

    /// <summary>
    /// Returns a new set of the shipped tables, with the given rows added. A missing file or an invalid line fails the test.
    /// </summary>
    public static TableSet Shipped(params IEnumerable<TBaseConfigEx> rows) =>
        new TableSet(new FolderTableSource(Repo.Content)) { Report = Xunit.Assert.Fail }.With(rows);
}
