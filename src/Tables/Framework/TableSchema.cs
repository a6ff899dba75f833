namespace Cfg.H;

/// <summary>Schema of a table: its row class, file and columns.</summary>
public sealed partial class TableSchema(Type rowType, string file, Column[] columns)
{
    public const string Folder = "Assets/Res/Config/";

    /// <summary>The row class of every table, by the table's name.</summary>
    public static IReadOnlyDictionary<string, Type> RowTypes => field ??= Registered().ToDictionary();

    public Type RowType => rowType;
    public string Path { get; } = Folder + file;
    public Column[] Columns => columns;

    /// <summary>If false, the id of a row is its position in the file.</summary>
    public bool HasIdColumn { get; } = columns[0].IsId;

    public static TableSchema Of(Type rowType) => ((TBaseConfigEx)Activator.CreateInstance(rowType)!).Schema;

    /// <summary>Returns -1 if there is no such column.</summary>
    public int IndexOf(string key) => Array.FindIndex(columns, column => column.Key == key);

    private static partial (string Name, Type Row)[] Registered();
}
