using System.Globalization;
using System.Runtime.InteropServices;
using System.Text;

namespace Platform;

/// <summary>A glyph and its offset from the left end of its letter's baseline, as a multiple of the font size.</summary>
readonly record struct ShapedGlyph(FontFace Face, ushort Id, Vector2 Offset);

/// <summary>
/// The glyphs of a text with their widths, as multiples of the font size. Independent of font size and available space, so it is cached.
/// </summary>
sealed class ShapedText
{
    const int MaxCached = 4096;
    const int FirstSkinTone = 0x1F3FB, LastSkinTone = 0x1F3FF;

    static readonly Dictionary<(string Text, Font Font, bool Tags), ShapedText> cache = [];

    readonly List<ShapedGlyph> glyphs = [];
    readonly (int Start, int Count)[] glyphRanges;

    ShapedText(string source, Font font, bool tags)
    {
        SourceLength = source.Length;
        Letters = [.. Markup.Read(source, tags)];
        Advances = Array.ConvertAll(Letters, letter => letter.BoxWidth);
        Levels = new byte[Letters.Length];
        HasCjk = Letters.Any(letter => letter.Char is >= '\u4E00' and <= '\u9FFF');
        glyphRanges = new (int, int)[Letters.Length];

        ReadOnlySpan<char> text = Array.ConvertAll(Letters, letter => letter.Char);
        foreach (var paragraph in text.Split('\n')) Bidi.Resolve(text[paragraph], Levels.AsSpan(paragraph));

        var faces = ChooseFaces(text, font);
        for (int start = 0, end; start < text.Length; start = end)
        {
            end = start + 1;
            while (end < text.Length && faces[end] == faces[start] && Levels[end] == Levels[start]) end++;
            if (faces[start] is { } face) ShapeRun(text, start, end, face);
        }
    }

    public int SourceLength { get; }
    public Letter[] Letters { get; }
    public float[] Advances { get; }
    public byte[] Levels { get; }

    /// <summary>Whether the text contains Chinese characters.</summary>
    public bool HasCjk { get; }

    public static ShapedText Of(string text, Font font, bool tags)
    {
        if (cache.TryGetValue((text, font, tags), out var cached)) return cached;
        if (cache.Count >= MaxCached) cache.Clear();
        return cache[(text, font, tags)] = new ShapedText(text, font, tags);
    }

    public ReadOnlySpan<ShapedGlyph> GlyphsOf(int letter) =>
        CollectionsMarshal.AsSpan(glyphs).Slice(glyphRanges[letter].Start, glyphRanges[letter].Count);

    /// <summary>Whether the character is part of the previous one, so that the two can't be separated.</summary>
    public static bool IsContinuation(char c) =>
        char.IsLowSurrogate(c) || c == '\u200D' || char.GetUnicodeCategory(c) == UnicodeCategory.NonSpacingMark;

    // Line breaks and empty boxes have no face. Neither have skin tones, as emoji are drawn in a single colour.
    FontFace?[] ChooseFaces(ReadOnlySpan<char> text, Font font)
    {
        var faces = new FontFace?[text.Length];
        for (int i = 0; i < text.Length; i++)
        {
            if (Letters[i].BoxWidth > 0 || char.IsControl(text[i])) continue;

            Rune.DecodeFromUtf16(text[i..], out var rune, out _);
            if (rune.Value is >= FirstSkinTone and <= LastSkinTone) continue;

            var own = Letters[i].Style.Bold ? Font.Default : font;
            faces[i] = i > 0 && IsContinuation(text[i]) ? faces[i - 1] : own.FaceFor(rune.Value);
        }

        return faces;
    }

    void ShapeRun(ReadOnlySpan<char> text, int start, int end, FontFace face)
    {
        bool rightToLeft = Levels[start] % 2 == 1;
        var shaped = face.Shape(text, start, end - start, rightToLeft);
        var infos = shaped.GetGlyphInfoSpan();
        var places = shaped.GetGlyphPositionSpan();
        for (int first = 0, next; first < infos.Length; first = next)
        {
            float pen = 0;
            for (next = first; next < infos.Length && infos[next].Cluster == infos[first].Cluster; next++)
            {
                var place = places[next];
                var offset = new Vector2(pen + place.XOffset, place.YOffset) / face.Em;
                glyphs.Add(new(face, (ushort)infos[next].Codepoint, offset));
                pen += place.XAdvance;
            }

            // The letters of a ligature share its width equally, and the leftmost one draws it.
            int following = rightToLeft ? first - 1 : next;
            int from = (int)infos[first].Cluster;
            int to = following >= 0 && following < infos.Length ? (int)infos[following].Cluster : end;
            Advances.AsSpan(from..to).Fill(pen / face.Em / (to - from));

            int leftmost = rightToLeft ? to - 1 : from;
            int count = next - first;
            glyphRanges[leftmost] = (glyphs.Count - count, count);
        }
    }
}
