namespace Platform;

/// <summary>Gives templates and code access to theme.xml. An unknown name throws with a suggestion.</summary>
public static class Theme
{
    internal const string File = "theme.xml";

    /// <summary>The attributes that are only allowed in styles.</summary>
    internal static readonly string[] Looks =
        ["radius", "edge", "margin", "shadow", "thread", "threadColor", "tray", "shine", "off", "font", "fontSize", "lineSpacing", "soft"];

    static ThemeFile? current;

    internal static ThemeFile Current
    {
        get
        {
            if (current != null) return current;

            // Must be set before reading the file, since its later parts refer to earlier ones.
            current = new();
            if (Content.Find(File) is { } file) current.Read(file);
            return current;
        }
    }

    public static float Number(string name) => Look(Current.Numbers, name, "number");

    /// <summary>Accepts "gold", "gold/.8" with an alpha value, "#RRGGBB" and "#RRGGBBAA".</summary>
    public static Color Color(string name) => Tone(name).Face;

    /// <summary>
    /// Finds a picture by its short name, such as "icon/gold", its path or its display key. Returns null if there is none.
    /// </summary>
    public static Picture? FindPicture(string name) => ShortNames.Find<Picture>(name);

    /// <summary>The paper of an image style, in the style's colour unless another is given.</summary>
    public static Picture Paper(string style, string? color = null) => Paper(Style("image", style), color);

    /// <summary>
    /// Changes the colour of a piece of paper, and adapts the texts on it that follow the paper's colour. Any other image is tinted.
    /// </summary>
    public static void Recolor(Image image, string color)
    {
        if (image.Picture?.Drawing is not PaperDrawing { Paper: var old })
        {
            image.Color = Color(color);
            return;
        }

        image.Picture = Current.PictureOf(old with { Tone = Tone(color) });
        ColorTexts(image);
    }

    /// <summary>Updates the texts that follow the colour of this paper.</summary>
    internal static void ColorTexts(Image paper)
    {
        foreach (var ink in (paper.SceneObject.Parent ?? paper.SceneObject).AllBelow<PaperInk>(inactive: true))
            if (ink.Paper == paper) ink.Follow();
    }

    /// <summary>Returns a copy, so that events added by one window don't affect the others.</summary>
    internal static Clip Clip(string name) => Look(Current.Clips, name, "clip").Copy();

    internal static Tone Tone(string name)
    {
        if (name.Split('/') is [var plain, var alpha])
        {
            var tone = Tone(plain);
            return tone with { Face = tone.Face with { A = Values.Number(alpha) } };
        }

        if (Current.Tones.TryGetValue(name, out var existing)) return existing;

        var face = name switch
        {
            "white" => Platform.Color.White,
            "black" => Platform.Color.Black,
            "clear" => Platform.Color.Clear,
            ['#', .. var digits] when digits.Length is 6 or 8 && digits.All(char.IsAsciiHexDigit) => Platform.Color.Parse(name),
            _ => throw new TemplateException($"no colour \"{name}\"", name, Current.Tones.Keys),
        };
        var edge = face * new Color(.72f, .7f, .66f);
        return new(face, edge, Text: IsLight(face) ? Current.Ink.Face : Current.Cream.Face);
    }

    internal static bool IsLight(Color color) => .3f * color.R + .59f * color.G + .11f * color.B > .6f;

    /// <summary>Returns the settings of a named style, including the defaults for the tag.</summary>
    internal static IReadOnlyList<Setting> Style(string tag, string name)
    {
        if (Current.Styles.TryGetValue((tag, name), out var style)) return style;
        if (name == "") return [];

        var knownNames = Current.Styles.Keys.Where(key => key.Tag == tag).Select(key => key.Name);
        throw new TemplateException($"no style \"{name}\" for <{tag}>", name, knownNames);
    }

    internal static Picture Paper(IReadOnlyList<Setting> style, string? color)
    {
        var paper = new Paper(
            Tone: Tone(color ?? Text("color") ?? "white"),
            Rim: Current.Cream,
            Shade: Current.Ink.Face,
            Radius: Size("radius"),
            Edge: Size("edge"),
            Margin: Size("margin"),
            Shadow: Size("shadow"),
            Thread: Size("thread"),
            ThreadColor: Text("threadColor") is { } thread ? Color(thread) : null,
            Tray: Size("tray"),
            Shine: Values.Flag(Text("shine") ?? "no"),
            Off: Text("off") is { } off ? Tone(off) : null);
        return Current.PictureOf(paper);

        string? Text(string name) => style.FirstOrDefault(setting => setting.Name == name)?.Value;
        float Size(string name) => Values.Number(Text(name) ?? "0");
    }

    /// <summary>Returns the text for a key from the table named in the theme, or the key itself if no table is named.</summary>
    internal static string Words(string key)
    {
        if (Current.Texts is not { } texts) return key;

        string stored = key.StartsWith(Current.KeyPrefix) ? key[Current.KeyPrefix.Length..] : key;
        return Look(texts, stored, "text key");
    }

    internal static void ClearCache() => current = null;

    static T Look<T>(Dictionary<string, T> table, string name, string kind) =>
        table.TryGetValue(name, out var found) ? found : throw new TemplateException($"no {kind} \"{name}\"", name, table.Keys);
}
