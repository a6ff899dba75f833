using System.Text;

namespace Cfg.H;

/// <summary>The lines of a table file after the header, and their ids. They are stored as UTF-8 and only decoded when needed.</summary>
sealed class TableLines
{
    readonly ReadOnlyMemory<byte> text;
    readonly List<int> starts;
    readonly List<int> ids;

    public TableLines(Stream file, bool hasIdColumn)
    {
        text = ReadUtf8(file);
        var bytes = text.Span;
        int expected = bytes.Count((byte)'\n') + 1;
        starts = new(expected);
        ids = new(expected);

        for (int start = 0, index = -Table.HeaderLines; start < bytes.Length; index++)
        {
            var rest = bytes[start..];
            if (index >= 0)
            {
                starts.Add(start);
                ids.Add(hasIdColumn ? CParse.LeadingDigits(rest) : index);
            }

            int length = LineLength(rest);
            int lineEnd = rest[length..] is [(byte)'\r', (byte)'\n', ..] ? 2 : 1;
            start += length + lineEnd;
        }
    }

    public IReadOnlyList<int> Ids => ids;

    public ReadOnlyMemory<byte> this[int index] => text.Slice(starts[index], LineLength(text.Span[starts[index]..]));

    /// <summary>Returns the index of the first line with this id, or -1 if there is none.</summary>
    public int IndexOf(int id) => ids.IndexOf(id);

    static int LineLength(ReadOnlySpan<byte> rest)
    {
        int end = rest.IndexOfAny((byte)'\n', (byte)'\r');
        return end < 0 ? rest.Length : end;
    }

    /// <summary>Reads the file as UTF-8. A byte-order mark determines its encoding and is removed.</summary>
    static ReadOnlyMemory<byte> ReadUtf8(Stream file)
    {
        var copy = new MemoryStream(file.CanSeek ? (int)file.Length : 0);
        file.CopyTo(copy);
        var bytes = copy.GetBuffer().AsMemory(0, (int)copy.Length);

        bool isUtf16Or32 = bytes.Span is [0xFF, 0xFE, ..] or [0xFE, 0xFF, ..] or [0, 0, 0xFE, 0xFF, ..];
        if (isUtf16Or32)
        {
            copy.Position = 0;
            return Encoding.UTF8.GetBytes(new StreamReader(copy).ReadToEnd());
        }

        bool hasMark = bytes.Span.StartsWith(Encoding.UTF8.Preamble);
        return hasMark ? bytes[Encoding.UTF8.Preamble.Length..] : bytes;
    }
}
