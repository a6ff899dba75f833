using System.Text;

namespace Cfg.H;

/// <summary>Base class of all rows. Only the id is parsed on loading; the other cells are parsed when one is first accessed.</summary>
public abstract class TBaseConfigEx : ICfg
{
    Table? owner;
    ReadOnlyMemory<byte>? unparsed;
    object?[]? cells;
    Dictionary<string, object?>? kvs;

    public int Id { get; set; }

    /// <summary>Position of the row in its file, from 0.</summary>
    public int Idx { get; private set; }

    /// <summary>The line of the row; null once it has been parsed, and for rows created in code.</summary>
    public string? LineStr => unparsed is { } line ? Encoding.UTF8.GetString(line.Span) : null;

    public abstract TableSchema Schema { get; }

    /// <summary>Whether a missing row is generated with <see cref="GenerateConfig(int)"/> when it is requested.</summary>
    public virtual bool IsGenerateConfig => false;

    public IReadOnlyDictionary<string, object?> Kvs =>
        kvs ??= Schema.Columns.Index().ToDictionary(each => each.Item.Key, each => ValueAt(each.Index));

    /// <summary>Tables for looking up other rows: the set that contains this row, or else that of the client.</summary>
    protected TableSet Tables => owner?.Set ?? TableSet.Current;

    /// <summary>Values by column number. For rows created in code, they start as if the cells were empty.</summary>
    protected object?[] Cells => cells ?? Parse();

    public object? Get(string key)
    {
        int column = Schema.IndexOf(key);
        return column < 0 ? null : ValueAt(column);
    }

    public virtual void GenerateConfig(int id) { }

    public virtual void GenerateConfig(object[] arr) { }

    public void PreInitialize(int idx, string line) => KeepLine(owner, idx, Encoding.UTF8.GetBytes(line));

    public void AfterInitialize() => _ = Cells;

    public void Initialize(int idx, string line)
    {
        Idx = idx;
        Read(line);
    }

    /// <summary>Copies all values except the id. Lists and records are shared, not copied.</summary>
    protected void CopyFrom(TBaseConfigEx other) => other.Cells.CopyTo(Cells, 0);

    internal void SetOwner(Table table) => owner = table;

    internal void KeepLine(Table? table, int idx, ReadOnlyMemory<byte> line)
    {
        owner = table;
        Idx = idx;
        unparsed = line;
        cells = null;
        Id = Schema.HasIdColumn ? CParse.LeadingDigits(line.Span) : idx;
    }

    object? ValueAt(int column) => column == 0 && Schema.HasIdColumn ? Id : Cells[column];

    object?[] Parse()
    {
        if (LineStr is { } line) return Read(line);

        cells = Array.ConvertAll(Schema.Columns, column => column.Read(""));
        return cells;
    }

    object?[] Read(string line)
    {
        var columns = Schema.Columns;
        string[] texts = line.Split(CParse.DataDelimiters);
        var values = new object?[columns.Length];
        List<string>? faults = null;
        for (int i = 0; i < columns.Length; i++)
        {
            string cell = i < texts.Length ? texts[i] : "";
            if (i == texts.Length) AddFault(i, "the line ends before it");
            try
            {
                values[i] = columns[i].Read(cell);
            }
            catch (FormatException)
            {
                values[i] = columns[i].Read("");
                AddFault(i, $"can't read {cell}");
            }
        }

        cells = values;
        unparsed = null;
        kvs = null;
        if (faults != null) Report(faults);
        return values;

        void AddFault(int column, string fault) => (faults ??= []).Add($"column {column + 1} ({columns[column].Key}): {fault}");
    }

    void Report(List<string> faults)
    {
        string file = owner?.Path ?? Schema.Path;
        int lineNumber = Table.HeaderLines + Idx + 1;
        Tables.Report($"{file}, line {lineNumber}, {string.Join("; ", faults)}");
    }
}
