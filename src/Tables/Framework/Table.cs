using System.Text;

namespace Cfg.H;

/// <summary>One loaded table of a <see cref="TableSet"/>, for callers that know its row class only at run time.</summary>
public abstract class Table
{
    public const int HeaderLines = 9;

    public TableSet Set { get; private protected set; } = null!;
    public string Path { get; private protected set; } = "";

    public abstract IEnumerable<TBaseConfigEx> Rows { get; }

    public abstract TBaseConfigEx? Find(int id);

    /// <summary>Puts a row that was made in code under its id, in place of the one that is there.</summary>
    public abstract void Put(TBaseConfigEx row);

    internal abstract void Load(TableSet set, string? repointedPath);

    internal abstract void Clear();

    /// <summary>The stream as UTF-8 without a byte-order mark. Rows keep slices of it, so no line is decoded before it is used.</summary>
    private protected static ReadOnlyMemory<byte> ReadText(Stream stream)
    {
        var copy = new MemoryStream(stream.CanSeek ? (int)stream.Length : 0);
        stream.CopyTo(copy);
        var bytes = copy.GetBuffer().AsMemory(0, (int)copy.Length);
        if (bytes.Span is not ([0xFF, 0xFE, ..] or [0xFE, 0xFF, ..] or [0, 0, 0xFE, 0xFF, ..]))
            return bytes.Span.StartsWith(Encoding.UTF8.Preamble) ? bytes[Encoding.UTF8.Preamble.Length..] : bytes;

        copy.Position = 0;
        return Encoding.UTF8.GetBytes(new StreamReader(copy).ReadToEnd());
    }

    /// <summary>Cuts the first line off the text; it may end with LF, CR or CR LF.</summary>
    private protected static ReadOnlyMemory<byte> TakeLine(ref ReadOnlyMemory<byte> text)
    {
        var rest = text.Span;
        int end = rest.IndexOfAny((byte)'\n', (byte)'\r');
        var line = end < 0 ? text : text[..end];
        text = end < 0 ? default : text[(end + (rest[end..].StartsWith("\r\n"u8) ? 2 : 1))..];
        return line;
    }
}

/// <summary>The rows of one table by id. Of several lines with the same id the first counts.</summary>
public sealed class Table<T> : Table where T : TBaseConfigEx, new()
{
    static readonly T Sample = new();

    List<T>? list;

    public Dictionary<int, T> Map { get; } = [];

    /// <summary>In file order. Rows that are made on demand after the first call don't join it.</summary>
    public List<T> List => list ??= [.. Map.Values];

    public override IEnumerable<TBaseConfigEx> Rows => Map.Values;

    /// <summary>Null for a missing id, unless the row class makes missing rows.</summary>
    public override T? Find(int id)
    {
        if (Map.TryGetValue(id, out var row) || !Sample.IsGenerateConfig) return row;

        // In the map before it is filled, so that a row which looks itself up isn't made again.
        Map[id] = row = new T();
        row.AddedTo(this);
        row.GenerateConfig(id);
        return row;
    }

    public override void Put(TBaseConfigEx row)
    {
        row.AddedTo(this);
        Map[row.Id] = (T)row;
        list = null;
        Set.DropIndexes();
    }

    internal override void Load(TableSet set, string? repointedPath)
    {
        Set = set;
        Path = repointedPath ?? Sample.Schema.Path;
        // A class that only derives from a row class has no file: code fills its table.
        if (repointedPath == null && Sample.Schema.RowType != typeof(T)) return;

        using var stream = set.Source.Open(Path);
        if (stream == null)
            set.Report($" Load Config Fail {Path}");
        else
            AddRows(ReadText(stream));
    }

    internal override void Clear()
    {
        Map.Clear();
        list?.Clear();
    }

    void AddRows(ReadOnlyMemory<byte> text)
    {
        Map.EnsureCapacity(text.Span.Count((byte)'\n'));
        for (int index = -HeaderLines; !text.IsEmpty; index++)
        {
            var line = TakeLine(ref text);
            if (index < 0) continue;

            var row = new T();
            row.KeepLine(this, index, line);
            Map.TryAdd(row.Id, row);
        }
    }
}
