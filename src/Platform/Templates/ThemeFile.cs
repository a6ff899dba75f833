namespace Platform;

/// <summary>The content of theme.xml.</summary>
sealed class ThemeFile
{
    readonly Dictionary<string, string[]> paths = [];
    readonly Dictionary<Paper, Picture> papers = [];
    ContentFile? textTable;

    public Mistakes Mistakes { get; } = new();
    public string? Font { get; private set; }
    public Dictionary<string, float> Numbers { get; } = [];
    public Dictionary<string, Tone> Tones { get; } = [];
    public Dictionary<string, Clip> Clips { get; } = [];

    /// <summary>The settings of each style. If a setting occurs twice, the first one counts.</summary>
    public Dictionary<(string Tag, string Name), Setting[]> Styles { get; } = [];

    /// <summary>The colour of texts and shadows.</summary>
    public Tone Ink => Tones.GetValueOrDefault("ink", new(Color.Black, Color.Black, Color.White));

    /// <summary>The colour of margins, and of texts on dark backgrounds.</summary>
    public Tone Cream => Tones.GetValueOrDefault("cream", new(Color.White, Color.White, Color.Black));

    /// <summary>A prefix that text keys may have but that is missing in the table.</summary>
    public string KeyPrefix { get; private set; } = "";

    /// <summary>The texts by key, in the language used for checking keys. Null if the theme names no table.</summary>
    public Dictionary<string, string>? Texts => field ??= textTable == null ? null : ReadTexts(textTable);

    /// <summary>Each ends with a slash, except the last one: "", the root of the content.</summary>
    public IEnumerable<string> Folders(string kind) => paths.GetValueOrDefault(kind, []).Select(folder => folder + "/").Append("");

    public Picture PictureOf(Paper paper) => papers.GetOrAdd(paper, static paper => new("Paper", new PaperDrawing(paper)));

    public void Read(ContentFile file)
    {
        var root = new Expander(Mistakes).Read(file);
        Font = root?.Find("font")?.Value;
        foreach (var part in root?.Children ?? []) Mistakes.Try(part.Origin, () => ReadPart(part));
        foreach (string line in Mistakes.Lines) Log.Error(line);
    }

    void ReadPart(Element part)
    {
        switch (part.Tag)
        {
            case "paths":
                foreach (var setting in part.Settings) paths[setting.Name] = Values.Words(setting.Value);
                break;
            case "texts":
                string table = new Attributes(part, Mistakes).Need("file").Value;
                textTable = Content.Find(table) ?? throw new TemplateException($"no file \"{table}\"");
                KeyPrefix = part.Find("prefix")?.Value ?? "";
                break;
            case "numbers":
                foreach (var setting in part.Settings)
                    Mistakes.Try(setting.Origin, () => Numbers[setting.Name] = Values.Number(setting.Value));
                break;
            case "colors":
                ReadColors(part.Settings);
                break;
            case "styles":
                foreach (var style in part.Children) Mistakes.Try(style.Origin, () => ReadStyle(style));
                break;
            case "clips":
                foreach (var clip in part.Children)
                    Mistakes.Try(clip.Origin, () => Clips[clip.Name] = new ClipReader(Mistakes).Clip(clip, []));
                break;
            default:
                throw new TemplateException($"<{part.Tag}> should be paths, texts, numbers, colors, styles or clips");
        }
    }

    /// <summary>
    /// Reads each colour: a face, optionally followed by the colours of its edge and of text on it. All faces are read first, since the
    /// other two may refer to colours defined later.
    /// </summary>
    void ReadColors(List<Setting> colors)
    {
        foreach (var color in colors)
            Mistakes.Try(color.Origin, () => Tones[color.Name] = Theme.Tone(Values.Words(color.Value).FirstOrDefault("")));

        foreach (var color in colors.Where(color => Tones.ContainsKey(color.Name)))
        {
            Mistakes.Try(color.Origin, () =>
            {
                var (face, edge, _) = Tones[color.Name];
                string[] words = Values.Words(color.Value);
                if (words.Length > 1) edge = Theme.Color(words[1]);
                var text = words.Length > 2 ? Theme.Color(words[2]) : Ink.Face;
                Tones[color.Name] = new(face, edge, text);
            });
        }
    }

    void ReadStyle(Element style)
    {
        string name = style.Find("style")?.Value ?? "";
        string model = style.Find("like")?.Value ?? "";
        var own = style.Settings.Where(setting => setting.Name is not ("style" or "like"));
        Styles[(style.Tag, name)] = [.. own, .. Theme.Style(style.Tag, model)];
    }

    /// <summary>Each line of the table consists of a key, a tab and a text.</summary>
    static Dictionary<string, string> ReadTexts(ContentFile table) => table.ReadText().Split('\n')
        .Select(line => line.TrimEnd('\r').Split('\t'))
        .Where(cells => cells.Length > 1)
        .DistinctBy(cells => cells[0])
        .ToDictionary(cells => cells[0], cells => cells[1].Replace("\\n", "\n"));
}
