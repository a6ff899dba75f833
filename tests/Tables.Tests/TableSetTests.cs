/*
 * Checks how a TableSet loads its files: finding the rows, decoding the text, parsing cells on
 * first use, reporting errors, and switching paths. A test writes file contents into a dictionary
 * that the set reads through MemorySource, then asks for rows and inspects them or the log.
 * Because a table is kept once loaded, the file has to be written before the first request for its
 * type. The test framework creates a new instance for each test, so files, log and loaded tables
 * are not shared.
 */
using System.Text;

namespace Tables.Tests;

public class TableSetTests
{
    const string Header = "1\n2\n3\n4\n5\n6\n7\n8\n9\n";
    const string Costs = "Assets/Res/Config/ArmyDrawCostCfg.tsv";
    const string Settings = "Assets/Res/Config/R8ConfigCfg.tsv";

    readonly Dictionary<string, byte[]> files = [];
    readonly List<string> log = [];
    readonly TableSet tables;

    public TableSetTests() => tables = new TableSet(new MemorySource(files)) { Report = log.Add };

    /// <summary>
    /// Lines may end in CR, LF or both. A repeated id keeps one row, and 0012 reads as 12. "-4" and
    /// " 6" do not start with a digit, so both read as 0 and collapse into a single row.
    /// </summary>
    [Theory]
    [InlineData("", new int[0])]
    [InlineData("5\t1", new[] { 5 })]
    [InlineData("5\t1\r\n3\t1\r4\t1\n", new[] { 5, 3, 4 })]
    [InlineData("7\t1\n7\t2\n0012\t3\n", new[] { 7, 12 })]
    [InlineData("-4\t1\n\n 6\t1", new[] { 0 })]
    public void Ids_are_the_leading_digits_of_the_lines_after_the_header(string lines, int[] ids)
    {
        Write(Costs, lines);

        Assert.Equal(ids, tables.All<CArmyDrawCost>().Select(row => row.Id));
    }

    [Fact]
    public void A_row_found_by_id_is_the_same_instance_as_in_the_list()
    {
        Write(Costs, "5\t1\n7\t2\n7\t3\n4\t4");

        var found = tables.Get<CArmyDrawCost>(7);

        // The first of two lines with the same id wins, so the cost is 2 and not 3. The dropped
        // line still uses up its position, which is why Idx jumps from 1 to 3.
        Assert.Equal(2, found.Cost);
        Assert.Equal([0, 1, 3], tables.All<CArmyDrawCost>().Select(row => row.Idx));
        Assert.Same(found, tables.All<CArmyDrawCost>()[1]);
    }

    [Theory]
    [InlineData("utf-8")]
    [InlineData("utf-16")]
    [InlineData("utf-16BE")]
    public void A_byte_order_mark_selects_the_encoding(string name)
    {
        var encoding = Encoding.GetEncoding(name);
        files[Costs] = [.. encoding.GetPreamble(), .. encoding.GetBytes(Header + "1\t金")];

        Assert.Equal("1\t金", tables.Get<CArmyDrawCost>(1).LineStr);
    }

    [Fact]
    public void A_row_is_parsed_once_when_first_used()
    {
        Write(Settings, Line<CR8Config>(1, ("array", "[1,2]")) + Line<CR8Config>(2));
        var (used, unused) = (tables.Get<CR8Config>(1), tables.Get<CR8Config>(2));
        // This has to be checked before Array is read, since the first use of a cell parses the
        // row and clears its text.
        Assert.NotNull(used.LineStr);

        Assert.Equal([1, 2], used.Array);

        Assert.Same(used.Array, used.Get("array"));
        Assert.Null(used.LineStr);
        Assert.NotNull(unused.LineStr);
    }

    [Fact]
    public void A_broken_line_is_reported_once_and_its_readable_part_is_kept()
    {
        Write(Settings, Line<CR8Config>(1, ("val", "4")) + Line<CR8Config>(2, ("val", "8"), ("array", "[1.5]")) + "3");
        var broken = tables.Get<CR8Config>(2);

        // The text 1.5 does not fit the array, which is left empty rather than null, while val in
        // the same row keeps its 8.
        Assert.Empty(broken.Array);
        Assert.Equal(8, broken.Val);
        Assert.Equal(4, tables.Get<CR8Config>(1).Val);
        Assert.Matches(@"R8ConfigCfg\.tsv, line 11, column \d \(array\)", Assert.Single(log));

        // The last line is a bare id without tabs, so its error is placed at column 2, where the
        // next cell should begin.
        Assert.Empty(tables.Get<CR8Config>(3).Array);
        Assert.Contains("line 12, column 2", log[1]);
    }

    [Fact]
    public void A_missing_file_is_reported_once_and_yields_an_empty_table()
    {
        Assert.Null(tables.Find<CArmyDrawCost>(1));
        Assert.Empty(tables.All<CArmyDrawCost>());
        // Both calls above need the missing file, yet only the first one logs it.
        Assert.Equal([$" Load Config Fail {Costs}"], log);
    }

    [Fact]
    public void A_table_reads_its_new_file_only_after_it_is_unloaded()
    {
        Write(Costs, "1\t1");
        Write("Other.tsv", "2\t1");
        var held = tables.All<CArmyDrawCost>();

        tables.OverridePath(typeof(CArmyDrawCost), "Other.tsv");
        Assert.NotNull(tables.Find<CArmyDrawCost>(1));
        tables.Unload<CArmyDrawCost>();

        // Unloading empties the list that callers already hold, so a list kept across an unload
        // loses its rows.
        Assert.Empty(held);
        Assert.Equal(2, Assert.Single(tables.All<CArmyDrawCost>()).Id);
        Assert.Equal("Other.tsv", tables.Paths()[typeof(CArmyDrawCost)]);
    }

    [Fact]
    public void Rows_without_an_id_column_are_numbered_from_zero()
    {
        Write("Assets/Res/Config/EnCfg.tsv", "7\tseven\n8\teight");

        // With no id column the first cell is ordinary data: the line starting with 8 is the
        // second row and therefore has id 1.
        Assert.Equal(["8", "eight"], tables.Get<CEn>(1).Kvs.Values.Select(value => $"{value}"));
        Assert.Null(tables.Get<CEn>(1).Get("id"));
    }

    /// <summary>
    /// Names are matched with case and follow no single prefix rule: "Item" finds CItem without its
    /// C, but CRandomMapUnit needs its full name. Every table here has a row 1, so a null result
    /// can only come from the name.
    /// </summary>
    [Theory]
    [InlineData("Item", typeof(CItem))]
    [InlineData("item", null)]
    [InlineData("", typeof(C))]
    [InlineData("fightcard", typeof(CFightcard))]
    [InlineData("RandomMapUnit", null)]
    [InlineData("CRandomMapUnit", typeof(CRandomMapUnit))]
    [InlineData(null, null)]
    public void Data_finds_a_table_by_its_exact_name(string? name, Type? expected)
    {
        var set = TestTables.Of(new CItem { Id = 1 }, new C { Id = 1 }, new CFightcard { Id = 1 }, new CRandomMapUnit { Id = 1 });

        Assert.Equal(expected, set.Find(name, 1)?.GetType());
    }

    void Write(string path, string lines) => files[path] = Encoding.UTF8.GetBytes(Header + lines);

    static string Line<T>(int id, params (string Key, string Text)[] cells) where T : TBaseConfigEx, new()
    {
        // Cells are laid out in schema order after the id, so callers name columns instead of
        // counting tabs. A column that is not named becomes an empty cell, and a key that matches
        // no column is ignored.
        var texts = new T().Schema.Columns.Skip(1).Select(column => cells.FirstOrDefault(cell => cell.Key == column.Key).Text);
        return $"{id}\t{string.Join('\t', texts)}\n";
    }

    sealed class MemorySource(Dictionary<string, byte[]> files) : ITableSource
    {
        /// <summary>
        /// Null stands for a missing file, which the missing-file test depends on.
        /// </summary>
        public Stream? Open(string path) => files.TryGetValue(path, out byte[]? bytes) ? new MemoryStream(bytes) : null;
    }
}
