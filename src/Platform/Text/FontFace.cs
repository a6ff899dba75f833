using System.Runtime.InteropServices;
using HarfBuzzSharp;
using SkiaSharp;
using Buffer = HarfBuzzSharp.Buffer;

namespace Platform;

/// <summary>One font file: which characters it has, and the glyphs that a run of them becomes.</summary>
sealed class FontFace
{
    static readonly Buffer buffer = new();

    readonly HarfBuzzSharp.Font shaper;

    public FontFace(SKTypeface typeface)
    {
        Typeface = typeface;
        Em = typeface.UnitsPerEm;
        shaper = new HarfBuzzSharp.Font(new Face((_, tag) => ReadTable(tag)) { UnitsPerEm = typeface.UnitsPerEm });
        shaper.SetScale(typeface.UnitsPerEm, typeface.UnitsPerEm);
    }

    public SKTypeface Typeface { get; }

    /// <summary>How many of the shaper's units the font size is.</summary>
    public float Em { get; }

    public bool Has(int codePoint) => shaper.TryGetNominalGlyph(codePoint, out _);

    /// <summary>The glyphs from left to right, valid until the next call. The text around the run decides how its ends join.</summary>
    public Buffer Shape(ReadOnlySpan<char> text, int start, int length, bool rightToLeft)
    {
        buffer.ClearContents();
        buffer.AddUtf16(text, start, length);
        buffer.Direction = rightToLeft ? Direction.RightToLeft : Direction.LeftToRight;
        buffer.GuessSegmentProperties();
        shaper.Shape(buffer);
        return buffer;
    }

    // Table by table: the outlines of a Chinese font are 15 MB that shaping never reads.
    Blob ReadTable(Tag tag)
    {
        int size = Typeface.GetTableSize(tag);
        if (size == 0) return Blob.Empty;

        nint table = Marshal.AllocHGlobal(size);
        Typeface.TryGetTableData(tag, 0, size, table);
        return new Blob(table, size, MemoryMode.ReadOnly, () => Marshal.FreeHGlobal(table));
    }
}
