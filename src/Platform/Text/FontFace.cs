using System.Runtime.InteropServices;
using HarfBuzzSharp;
using SkiaSharp;
using Buffer = HarfBuzzSharp.Buffer;

namespace Platform;

/// <summary>One font file. Shapes text into glyphs.</summary>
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

    /// <summary>The font size in units of the shaper.</summary>
    public float Em { get; }

    public bool Has(int codePoint) => shaper.TryGetNominalGlyph(codePoint, out _);

    /// <summary>
    /// Returns the glyphs from left to right, valid until the next call on any face. The text around the run determines how its ends are
    /// joined.
    /// </summary>
    public Buffer Shape(ReadOnlySpan<char> text, int start, int length, bool rightToLeft)
    {
        buffer.ClearContents();
        buffer.AddUtf16(text, start, length);
        buffer.Direction = rightToLeft ? Direction.RightToLeft : Direction.LeftToRight;
        buffer.GuessSegmentProperties();
        shaper.Shape(buffer);
        return buffer;
    }

    // Loads single tables, as the outlines of a Chinese font are large but aren't needed for shaping.
    Blob ReadTable(Tag tag)
    {
        int size = Typeface.GetTableSize(tag);
        if (size == 0) return Blob.Empty;

        nint table = Marshal.AllocHGlobal(size);
        Typeface.TryGetTableData(tag, 0, size, table);
        return new Blob(table, size, MemoryMode.ReadOnly, () => Marshal.FreeHGlobal(table));
    }
}
