using SkiaSharp;

namespace Platform;

/// <summary>A typeface in one weight. Missing characters are taken from the system's fonts or the game's emoji font.</summary>
public sealed class Font : Resource
{
    // Tried before matching fonts by character, which could mix the Chinese glyphs of several countries.
    static readonly string[] FallbackFamilies =
    [
        "Noto Sans Arabic", "Noto Sans Hebrew", "Noto Sans Thai", "Noto Sans CJK SC", "Microsoft YaHei", "PingFang SC",
        "Noto Sans Symbols", "Noto Sans Symbols2",
    ];

    static readonly Dictionary<string, Font> named = new(StringComparer.OrdinalIgnoreCase);
    static readonly Dictionary<(string Family, bool Bold), FontFace?> systemFaces = [];

    readonly FontFace face;
    readonly Dictionary<int, FontFace> fallbacks = [];

    Font(string name, SKTypeface typeface)
    {
        Name = name;
        face = new FontFace(typeface);
    }

    public static Font Default => Named("Inter Bold");

    /// <summary>
    /// Accepts "Inter Regular", "Inter Medium", "Inter SemiBold", "Inter Bold" and "Noto Emoji". Any other name logs an error and returns
    /// the default.
    /// </summary>
    public static Font Named(string name)
    {
        if (named.TryGetValue(name, out var font)) return font;

        using var file = typeof(Font).Assembly.GetManifestResourceStream(name);
        if (file == null)
        {
            Log.Error($"There is no font \"{name}\".");
            return named[name] = Default;
        }

        using var data = SKData.Create(file);
        return named[name] = new Font(name, SKTypeface.FromData(data));
    }

    /// <summary>The face that contains this character. If there is none, this font's own, which draws an empty box.</summary>
    internal FontFace FaceFor(int codePoint)
    {
        if (face.Has(codePoint)) return face;
        if (fallbacks.TryGetValue(codePoint, out var cached)) return cached;

        var found = FindFallback(codePoint) ?? face;
        fallbacks[codePoint] = found;
        return found;
    }

    FontFace? FindFallback(int codePoint)
    {
        foreach (string family in FallbackFamilies)
            if (SystemFace(family) is { } candidate && candidate.Has(codePoint)) return candidate;

        // The system's emoji are coloured pictures, of which a text would only show the silhouette. Some systems have none.
        if (Named("Noto Emoji").face is var emoji && emoji.Has(codePoint)) return emoji;

        return SKFontManager.Default.MatchCharacter(codePoint) is { } match ? SystemFace(match.FamilyName) : null;
    }

    FontFace? SystemFace(string family)
    {
        bool bold = face.Typeface.IsBold;
        if (systemFaces.TryGetValue((family, bold), out var cached)) return cached;

        var typeface = SKFontManager.Default.MatchFamily(family, bold ? SKFontStyle.Bold : SKFontStyle.Normal);
        return systemFaces[(family, bold)] = typeface == null ? null : new FontFace(typeface);
    }
}
