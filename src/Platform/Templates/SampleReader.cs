namespace Platform;

/// <summary>Modifies the elements of a template as described by its sample, and builds them on the stage.</summary>
/// <param name="shows">Receives the actions that have to wait until the stage is in the world.</param>
sealed class SampleReader(Mistakes mistakes, SceneObject stage, List<Action> shows)
{
    readonly Expander expander = new(mistakes);
    readonly Stack<ContentFile> open = [];

    public void Read(ContentFile file)
    {
        if (open.Contains(file)) throw new TemplateException($"{file.Path} includes itself as its background");

        string folder = file.Path[..(file.Path.LastIndexOf('/') + 1)];
        var subject = ShortNames.TemplateFile(folder + file.Name.Split('.')[0]);
        if (expander.Expand(subject) is not { } root) return;

        open.Push(file);
        var steps = Steps(file);
        foreach (var step in steps.Where(step => step.Tag != "play"))
            mistakes.Try(step.Origin, () => Apply(step, root, subject.Name));
        open.Pop();

        var result = Build(root);
        foreach (var play in steps.Where(step => step.Tag == "play"))
            shows.Add(() => mistakes.Try(play.Origin, () => Play(new(play, mistakes), result)));
    }

    /// <summary>If the sample is like another one, it starts with the steps of that one.</summary>
    List<Element> Steps(ContentFile file, bool mayBeLike = true)
    {
        if (!Sample.IsSample(file.Path) || expander.Expand(file) is not { } sample) return [];

        var attributes = new Attributes(sample, mistakes);
        var before = mayBeLike ? attributes.Thing("like", name => Steps(Sample.Find(name), mayBeLike: false)) : null;
        attributes.ReportUnused();
        return [.. before ?? [], .. sample.Children];
    }

    void Apply(Element step, Element root, string owner)
    {
        if (step.Tag == "set")
            expander.Set(root, step, owner);
        else if (step.Tag == "rows")
            MakeRows(new(step, mistakes), root, owner);
        else if (step.Tag == "behind")
            PutBehind(new(step, mistakes));
        else
            Build(step);
    }

    /// <summary>Builds a tree on the stage. Each interface gets its own canvas, in front of the previous ones.</summary>
    SceneObject Build(Element root)
    {
        bool needsWindow = root.Tag != "window" && TemplateBuilder.IsInterface(root);
        var whole = needsWindow ? new Element("window", root.Origin) { Children = [root] } : root;
        foreach (var node in whole.DescendantsAndSelf().ToList()) node.Children.RemoveAll(IsForWideScreens);

        var result = new TemplateBuilder(mistakes, Classes.Plain, gameless: true).Build(whole, "", stage);
        if (result.Find<Canvas>() is { } canvas)
        {
            if (stage.Children[0].Find<Camera>() == null) AddCamera();
            canvas.Camera = stage.Children[0].Get<Camera>();
            canvas.PlaneDistance = 100 - stage.Children.Count;
        }

        return needsWindow ? result.Children[0] : result;
    }

    /// <summary>Whether a class of the game only shows the node on wide screens or broad pages. Samples leave that class out.</summary>
    static bool IsForWideScreens(Element node) => node.Children.Exists(part => part.Find("Only")?.Value == "yes");

    void AddCamera()
    {
        var camera = new SceneObject("", stage) { SiblingIndex = 0 }.Add<Camera>();
        camera.Orthographic = true;
        camera.HalfHeight = Screen.DesignHeight / 200f;
        camera.Depth = 100;
        camera.Far = 200;
        camera.Mask = Layers.Mask("UI");
        camera.Background = new(.33f, .5f, .56f);
        camera.Clear = stage.AllBelow<Camera>().Length > 1 ? CameraClear.Depth : CameraClear.Color;
    }

    /// <summary>Builds what is behind the template: a picture, another template, and a shade over both.</summary>
    void PutBehind(Attributes attributes)
    {
        var origin = attributes.Element.Origin;
        attributes.Use("picture", name => Build(new Element("image", origin).With("sprite", name).With("stretch", "yes")));
        attributes.Use("template", name => Read(Sample.Find(name)));
        attributes.Use("dim", share => Build(new Element("image", origin).With("color", $"#20282E/{share}").With("at", "fill -1170 0")));
        attributes.ReportUnused();
    }

    /// <summary>
    /// Replaces the prototype with one copy per line. If the sample doesn't name a prototype, other uses of the same part are removed too.
    /// </summary>
    void MakeRows(Attributes attributes, Element root, string owner)
    {
        // Taken out, because any text left in an element is reported as an error.
        string table = attributes.Element.Text;
        attributes.Element.Text = "";

        var list = Expander.Node(root, attributes.Need("node").Value, $"rows: {owner}");
        string? item = attributes.Text("item");
        string[] cells = Values.Split(attributes.Text("cells") ?? "", '|');

        var prototype = PrototypeIn(list, item);
        var holder = list.DescendantsAndSelf().First(element => element.Children.Contains(prototype));
        var replaced = holder.Children.FindAll(IsReplaced);
        attributes.ReportUnused();

        var content = ContentOf(holder);
        if (content != null) MakeScroll(holder, content);

        foreach (string line in Values.Split(table, '\n'))
        {
            var row = prototype.Copy().With("active", "yes");
            if (content != null)
                content.Children.Add(row);
            else
                holder.Children.Insert(holder.Children.IndexOf(prototype), row);

            FillCells(row, cells, line.Split('|', StringSplitOptions.TrimEntries), attributes.Element.Origin);
        }

        holder.Children.RemoveAll(replaced.Contains);

        bool IsReplaced(Element node)
        {
            if (node == prototype) return true;
            return item == null && node.Call is { Tag: var part } && part == prototype.Call?.Tag;
        }
    }

    /// <param name="path">Null for the last node of the list.</param>
    static Element PrototypeIn(Element list, string? path)
    {
        if (path != null) return Expander.Node(list, path, "rows: the list");

        return list.Nodes.LastOrDefault() ?? throw new TemplateException("rows: the list has no prototype");
    }

    /// <param name="cells">The paths of the nodes that receive the values, optionally with an attribute, as in "Root/Name@color".</param>
    static void FillCells(Element row, string[] cells, string[] values, Origin origin)
    {
        foreach (var (cell, value) in cells.Zip(values))
        {
            if (value == "") continue;

            string[] address = cell.Split('@');
            var node = Expander.Node(row, address[0], "rows: the prototype");
            string attribute = address is [_, var written] ? written : MainAttribute(node, value);
            node.Set(new(attribute, value, origin));
        }
    }

    /// <summary>The node to which the game's lists add their rows; null if the element isn't such a list.</summary>
    static Element? ContentOf(Element list) =>
        list.Find("mask") == null ? null : list.Paths().FirstOrDefault(entry => entry.Node.Name == "Content").Node;

    /// <summary>Imitates a list of the game with a plain scroll area.</summary>
    static void MakeScroll(Element list, Element content)
    {
        string path = list.Paths().First(entry => entry.Node == content).Path;
        bool sideways = list.Find("layout")?.Value == "columns";
        list.Children.Add(new Element(nameof(ScrollArea), list.Origin)
            .With("Content", path)
            .With("Horizontal", sideways ? "yes" : "no")
            .With("Vertical", sideways ? "no" : "yes"));

        foreach (var setting in list.Settings.Where(setting => setting.Name is "layout" or "gap" or "align" or "pad"))
            content.Set(setting);
        content.With("at", sideways ? "left" : "top").With("size", sideways ? "fit *" : "* fit");
    }

    static string MainAttribute(Element node, string value) => (node.Tag, value) switch
    {
        ("toggle", _) => "on",
        (_, "yes" or "no") => "active",
        ("text", _) => "text",
        ("slider", _) => "value",
        _ => "sprite",
    };

    /// <summary>Shows a clip or state frozen at the given time, or at its end by default.</summary>
    static void Play(Attributes attributes, SceneObject root)
    {
        var node = TemplateBuilder.NodeAt(root, attributes.Text("node") ?? "");
        string? state = attributes.Text("state");
        string? clipName = attributes.Text("clip");
        float? time = attributes.Number("time");
        attributes.ReportUnused();

        if (state != null)
        {
            if (node.Find<Animator>() is not { } animator || !animator.Has(state))
                throw new TemplateException($"play: the node has no state \"{state}\"");

            animator.Play(state, from: time == null ? 1 : 0);
            animator.Step(time ?? 0);
            animator.Enabled = false;
            return;
        }

        string name = clipName ?? throw new TemplateException("<play> needs the attribute \"clip\" or \"state\"");
        var clip = new ClipState(node.Find<Animation>()?.Find(name)?.Clip ?? Theme.Clip(name), node);
        clip.Time = time ?? clip.Length;
        clip.Show();
    }
}
