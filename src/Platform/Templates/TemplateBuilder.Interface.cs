namespace Platform;

// The elements of windows.
sealed partial class TemplateBuilder
{
    static readonly (string, FillFrom)[] FillModes =
    [
        ("left", FillFrom.Left), ("right", FillFrom.Right), ("bottom", FillFrom.Bottom), ("top", FillFrom.Top),
        ("radial", FillFrom.Radial),
    ];

    void MakeWindow(Draft node)
    {
        node.Object.Add<Canvas>();
        node.Object.Add<CanvasGroup>();
        var scaler = node.Object.Add<CanvasScaler>();
        scaler.ReferenceSize = new(Screen.DesignWidth, Screen.DesignHeight);
        node.Attributes.Use("match", text => scaler.Match = Values.Number(text));
        node.Attributes.Use("wide", text => scaler.Wide = Values.Flag(text));

        // The different layout of a broad page depends on classes of the game. Without them, it stays a column.
        node.Attributes.Use("broad", text => scaler.Broad = gameless ? 0 : Values.Number(text));
        node.Attributes.Use("least", text => scaler.Least = Values.Number(text));
        node.Attributes.Use("covered", text => scaler.Covered = Values.Flag(text));
    }

    void MakeCanvas(Draft node)
    {
        var canvas = node.Object.Add<Canvas>();
        if (node.Object.Parent is { IsRect: false }) canvas.Mode = CanvasMode.World;
        node.Attributes.Use("sorting", name =>
        {
            canvas.SortingLayer = FindSortingLayer(name);
            canvas.OverrideSorting = true;
        });
        node.Attributes.Use("order", text =>
        {
            canvas.SortingOrder = Values.Whole(text);
            canvas.OverrideSorting = true;
        });
    }

    void MakeImage(Draft node)
    {
        var image = Make<Image>(node);
        var attributes = node.Attributes;
        if (attributes.Take("sprite") == null && attributes.Take("radius") is { } radius)
        {
            // Start with the style's colour, which remains if the given one is invalid.
            mistakes.Try(radius.Origin, () => image.Picture = Theme.Paper(node.Style, null));
            attributes.Use("color", name => ColorPaper(image, node.Style, name));
        }
        else
        {
            image.Picture = PictureOf(node);
            attributes.Use("color", name => image.Color = Theme.Color(name));
            image.IsLeftBlank = attributes.Take("color") == null;
        }

        ReadGraphic(image, attributes);
        attributes.Use("stretch", text => image.KeepAspect = !Values.Flag(text));
        attributes.Use("flip", text => (image.FlipX, image.FlipY) = Flip(text));
        attributes.Use("fill", text => Fill(image, text));
    }

    /// <summary>Sets the colour of the paper. Its alpha is applied to the image instead.</summary>
    static void ColorPaper(Image image, IReadOnlyList<Setting> style, string color)
    {
        image.Picture = Theme.Paper(style, color.Split('/')[0]);
        image.Color = Color.White with { A = color.Contains('/') ? Theme.Color(color).A : 1 };
    }

    static void Fill(Image image, string text)
    {
        string[] words = Values.Words(text);
        if (words.Length is not (1 or 2))
            throw new TemplateException($"\"{text}\" should be a direction and a fraction, such as \"left .6\"");

        var from = Values.Choice(words[0], FillModes);
        image.Fill = words.Length == 2 ? Values.Number(words[1]) : 1;
        image.FillFrom = from;
    }

    void MakeRaw(Draft node)
    {
        var raw = Make<RawImage>(node);
        var attributes = node.Attributes;
        ReadGraphic(raw, attributes);
        attributes.Use("sprite", name => raw.Texture = ShortNames.Load<Texture>(name));
        attributes.Use("color", name => raw.Color = Theme.Color(name));
        raw.IsLeftBlank = attributes.Take("color") == null;
        attributes.Use("flip", text =>
        {
            var (x, y) = Flip(text);
            raw.Uv = new(x ? 1 : 0, y ? 1 : 0, x ? -1 : 1, y ? -1 : 1);
        });
    }

    static void ReadGraphic(Graphic graphic, Attributes attributes)
    {
        attributes.Use("grey", text => graphic.Grey = Values.Flag(text));
        attributes.Use("material", name => graphic.Material = ShortNames.Load<Material>(name));
    }

    static Picture? PictureOf(Draft node) =>
        node.Attributes.Text("sprite") is null or "" ? null : node.Attributes.Thing("sprite", ShortNames.Load<Picture>) ?? Picture.Missing;

    static (bool X, bool Y) Flip(string text) =>
        Values.Choice(
            text, ("yes", (true, false)), ("no", (false, false)), ("x", (true, false)), ("y", (false, true)), ("both", (true, true)));

    void MakeText(Draft node)
    {
        var label = Make<Text>(node);
        var attributes = node.Attributes;
        if ((attributes.Text("font") ?? Theme.Current.Font) is { } font) label.Font = Font.Named(font);
        attributes.Use("fontSize", text => label.FontSize = Values.Whole(text));
        attributes.Use("lineSpacing", text => label.LineSpacing = Values.Number(text));
        label.Wrap = attributes.Flag("wrap") ?? false;
        label.BestFit = true;
        ReadGraphic(label, attributes);
        ReadWords(label, attributes);
        ReadInk(label, node);
    }

    static void ReadWords(Text label, Attributes attributes)
    {
        attributes.Use("text", text =>
        {
            label.Value = text;
            if (text.Any(char.IsLetter) && !Sample.IsSample(attributes.Need("text").Origin.File))
                throw new TemplateException($"text=\"{text}\" contains letters; use key= and the text table for words");
        });
        attributes.Use("key", key =>
        {
            if (key == "") return;

            var ownKey = label.GetType().GetProperty("Key", typeof(string));
            if (ownKey == null)
            {
                // If the key has no text, that is reported, and the key itself stays visible.
                label.Value = key;
                label.Value = Theme.Words(key);
                return;
            }

            // The game's text component looks up the text itself. This lookup only reports missing keys.
            ownKey.SetValue(label, key);
            _ = Theme.Words(key);
        });
    }

    static void ReadInk(Text label, Draft node)
    {
        var color = node.Attributes.Value("color", Theme.Color);
        var on = node.Attributes.Value("on", Theme.Tone);
        bool soft = node.Attributes.Flag("soft") ?? false;
        var paper = on ?? PaperInk.ToneOf(node.Paper);
        PaperInk.Write(label, color ?? paper?.Text ?? Theme.Current.Ink.Face, paper, soft && color == null);
        if (color != null || on != null || node.Paper == null) return;

        var ink = node.Object.Add<PaperInk>();
        ink.Paper = node.Paper;
        ink.Soft = soft;
    }

    void MakeToggle(Draft node)
    {
        var toggle = Make<Toggle>(node);
        node.Attributes.Use("on", text => toggle.On = Values.Flag(text));
        Link<Graphic>(node, "mark", mark => toggle.Mark = mark);
        links.Add((node.Element.Origin, () => toggle.ToggleGroup ??= node.Object.FindAbove<ToggleGroup>()));
        Link<ToggleGroup>(node, "group", group => toggle.ToggleGroup = group);
        LinkChanged(node, typeof(bool));
    }

    void MakeSlider(Draft node)
    {
        var slider = Make<Slider>(node);
        var attributes = node.Attributes;
        slider.Max = attributes.Number("max") ?? 1;
        slider.Min = attributes.Number("min") ?? 0;
        slider.Whole = attributes.Flag("whole") ?? false;
        slider.Vertical = attributes.Flag("vertical") ?? false;
        slider.Value = attributes.Number("value") ?? slider.Min;
        Link<RectTransform>(node, "fill", fill => slider.FillPart = fill);
        Link<RectTransform>(node, "handle", handle => slider.Handle = handle);
        LinkChanged(node, typeof(float));
    }

    void MakeScroll(Draft node)
    {
        var scroll = Make<ScrollArea>(node);
        var attributes = node.Attributes;
        scroll.Horizontal = attributes.Flag("horizontal") ?? false;
        scroll.Vertical = attributes.Flag("vertical") ?? !scroll.Horizontal;
        scroll.Elastic = attributes.Flag("elastic") ?? true;
        mistakes.Try(node.Element.Origin, () => attributes.Need("content"));
        Link<RectTransform>(node, "content", content => scroll.Content = content);
        Link<RectTransform>(node, "viewport", viewport => scroll.Viewport = viewport);
    }

    void MakeInput(Draft node)
    {
        var input = Make<InputField>(node);
        var attributes = node.Attributes;
        input.Limit = attributes.Whole("limit") ?? 0;
        input.IsPassword = attributes.Flag("secret") ?? false;
        attributes.Use("lines", text => input.IsMultiline = Values.IsNumber(text, out float lines) ? lines != 1 : Values.Flag(text));
        mistakes.Try(node.Element.Origin, () => attributes.Need("text"));
        Link<Text>(node, "text", text => input.TextPart = text);
        Link<Text>(node, "placeholder", hint => input.Placeholder = hint);
    }

    void LinkChanged(Draft node, Type value)
    {
        if (node.Attributes.Take("changed") is not { } call || gameless) return;

        links.Add((call.Origin, Bind));

        void Bind()
        {
            int colon = call.Value.IndexOf(':');
            int dot = call.Value.LastIndexOf('.');
            if (dot <= colon + 1)
                throw new TemplateException($"\"{call.Value}\" should be Type.Method, or path: Type.Method");

            string path = colon > 0 ? call.Value[..colon] : ".";
            string method = call.Value[(dot + 1)..];
            var type = classes.Find(call.Value[(colon + 1)..dot].Trim(), typeof(Component));
            var target = (Component)new NodePaths(node.Object).Find(type, call.With(path))!;
            node.Object.Add<ChangeCall>().Bind(target, method, value);
        }
    }
}
