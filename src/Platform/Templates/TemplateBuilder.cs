namespace Platform;

/// <summary>Creates the objects of an expanded file: first all nodes with their components, then the references between them.</summary>
/// <param name="gameless">Ignores all references to classes of the game, for previews.</param>
sealed partial class TemplateBuilder(Mistakes mistakes, Classes classes, bool gameless = false)
{
    static readonly string[] InterfaceTags = ["window", "canvas", "image", "raw", "text", "toggle", "slider", "scroll", "input"];
    static readonly string[] Tags = [.. InterfaceTags, "node", "scene", "sprite", "particles", "camera"];

    /// <summary>Work that needs the whole tree, such as resolving references to other nodes. Done once all nodes exist.</summary>
    readonly List<(Origin Origin, Action Work)> links = [];

    public SceneObject Build(Element element, string name, SceneObject? parent = null)
    {
        var root = Node(element, parent, null);
        if (root.Name == "") root.Name = name;
        foreach (var (origin, work) in links) mistakes.Try(origin, work);
        foreach (var component in root.AllBelow<ITemplateAware>(inactive: true))
            Frame.Guard(component.OnTemplateBuilt);
        return root;
    }

    /// <param name="paper">The paper below the texts in this node.</param>
    SceneObject Node(Element element, SceneObject? parent, Image? paper)
    {
        bool rect = parent is { IsRect: true } || IsInterface(element);
        var sceneObject = SceneObject.CreateDetached(element.Name, parent, rect);
        sceneObject.Layer = LayerUnder(parent, rect);
        foreach (var scope in element.Scopes) scope.Root = sceneObject;

        IReadOnlyList<Setting> style = Theme.Style(element.Tag, "");
        if (element.Find("style") is { } named)
            mistakes.Try(named.Origin, () => style = Theme.Style(element.Tag, named.Value));
        RejectLooks(element);

        var node = new Draft(sceneObject, new(element, mistakes, style), style, paper);
        if (mistakes.Try(element.Origin, () => MakeElement(node)))
        {
            ReadCommon(node);
            node.Attributes.ReportUnused();
        }

        foreach (var component in element.Children.Where(child => child.IsComponent))
            mistakes.Try(component.Origin, () => AddComponent(sceneObject, component));

        // Paper that fills the node is below all children that follow it.
        paper = PaperOf(sceneObject) ?? paper;
        foreach (var child in element.Nodes)
        {
            var below = Node(child, sceneObject, paper);
            if (PaperOf(below) is { } sheet && Fills(sheet.RectTransform)) paper = sheet;
        }

        return sceneObject;
    }

    /// <summary>A node has the layer of its parent. The root of an interface, however, is moved from the default layer to "UI".</summary>
    static int LayerUnder(SceneObject? parent, bool rect)
    {
        int inherited = parent?.Layer ?? 0;
        bool beginsInterface = rect && parent is not { IsRect: true };
        return beginsInterface && inherited == 0 ? Layers.Number("UI") : inherited;
    }

    /// <summary>Whether the element becomes a rectangle, because of its tag, its attributes or its children.</summary>
    public static bool IsInterface(Element element)
    {
        if (InterfaceTags.Contains(element.Tag)) return true;
        if (element.Settings.Exists(setting => setting.Name is "at" or "size" or "layout" or "touch")) return true;
        if (element.Tag != "node" || element.Find("pos") != null) return false;

        return element.Nodes.Any(child => child.Tag is not ("window" or "canvas") && IsInterface(child));
    }

    /// <summary>Returns the node's image if it shows paper; otherwise null.</summary>
    static Image? PaperOf(SceneObject node)
    {
        var image = node.Find<Image>();
        return PaperInk.ToneOf(image) != null ? image : null;
    }

    void RejectLooks(Element element)
    {
        foreach (var misplaced in element.Settings.FindAll(setting => Theme.Looks.Contains(setting.Name)))
        {
            mistakes.Add(misplaced.Origin, $"\"{misplaced.Name}\" defines appearance, which belongs into a style in theme.xml");
            element.Settings.Remove(misplaced);
        }
    }

    void MakeElement(Draft node)
    {
        Action<Draft>? build = node.Element.Tag switch
        {
            "node" or "scene" => null,
            "window" => MakeWindow,
            "canvas" => MakeCanvas,
            "image" => MakeImage,
            "raw" => MakeRaw,
            "text" => MakeText,
            "toggle" => MakeToggle,
            "slider" => MakeSlider,
            "scroll" => MakeScroll,
            "input" => MakeInput,
            "sprite" => MakeSprite,
            "particles" => MakeParticles,
            "camera" => MakeCamera,
            "set" => throw new TemplateException("<set> can only be used directly inside a part's tag or an <include>"),
            var tag => throw new TemplateException($"no element or part <{tag}>", tag, [.. Tags, "include", .. Expander.PartNames]),
        };
        build?.Invoke(node);
        AddTaggedComponents(node.Object, node.Element.Tag);
    }

    void ReadCommon(Draft node)
    {
        var target = node.Object;
        var attributes = node.Attributes;
        attributes.Take("name");
        attributes.Take("style");
        target.Active = attributes.Flag("active") ?? true;
        attributes.Use("tag", tag => target.Tag = tag);
        attributes.Use("layer", name => target.Layer = FindLayer(name));
        if (target.IsRect) ReadRectangle(node);

        attributes.Use("pos", text => target.Transform.LocalPosition = Values.Triple(text));
        attributes.Use("rot", text => target.Transform.LocalEuler = Values.Triple(text));
        attributes.Use("turn", text => target.Transform.LocalEuler = target.Transform.LocalEuler with { Z = Values.Number(text) });
        attributes.Use("scale", text => target.Transform.LocalScale = Values.Triple(text, third: 1));

        foreach (var name in attributes.Take("clips")?.Split(' ', ',') ?? [])
            mistakes.Try(name.Origin, () => AddClip(target, Theme.Clip(name.Value), name.Origin));
        attributes.Use("play", text => target.GetOrAdd<Animation>().PlayOnEnable = Values.Flag(text));
    }

    void AddComponent(SceneObject node, Element element)
    {
        if (gameless && !classes.Has(element.Tag)) return;

        var type = classes.Find(element.Tag, typeof(Component));
        var component = node.Find(type) ?? node.Add(type);
        string[] ownWords = component switch
        {
            Animation => ReadClips(node, element),
            Animator animator => ReadStates(animator, element),
            NavSurface surface => ReadSurface(surface, element),
            _ => [],
        };
        links.Add((element.Origin, () => new Fields(mistakes, node).Fill(component, element, ownWords)));
    }

    /// <summary>
    /// Adds the component for an element: a subclass given inside it, otherwise one registered for its tag, otherwise the class itself.
    /// </summary>
    T Make<T>(Draft node) where T : Component
    {
        var written = node.Element.Children.Where(child => child.IsComponent).Select(child => classes.FindUnique(child.Tag));
        var type = typeof(T);
        foreach (var other in classes.FindByTag(node.Element.Tag).Concat(written))
            if (other?.IsSubclassOf(typeof(T)) == true && !type.IsSubclassOf(other)) type = other;
        return (T)node.Object.Add(type);
    }

    void AddTaggedComponents(SceneObject node, string word)
    {
        foreach (var type in classes.FindByTag(word))
            if (node.Find(type) == null && !type.IsSubclassOf(typeof(Graphic))) node.Add(type);
    }

    /// <summary>Resolves the reference in an attribute once the whole tree exists.</summary>
    void Link<T>(Draft node, string attribute, Action<T> use)
    {
        if (node.Attributes.Take(attribute) is { } path)
            links.Add((path.Origin, () => use((T)new NodePaths(node.Object).Find(typeof(T), path)!)));
    }

    /// <summary>Reads the clips of an &lt;Animation&gt;, and returns the words that it has handled.</summary>
    string[] ReadClips(SceneObject node, Element element)
    {
        foreach (var clip in element.Children.Where(child => child.Tag == "clip"))
        {
            var others = node.Get<Animation>().Clips.Select(state => state.Clip);
            mistakes.Try(clip.Origin, () => AddClip(node, new ClipReader(mistakes).Clip(clip, others), clip.Origin));
        }

        return ["clip"];
    }

    void AddClip(SceneObject node, Clip clip, Origin origin)
    {
        node.GetOrAdd<Animation>().Add(clip);
        CheckNodes(node, "", clip, origin);
    }

    /// <summary>Reads the states of an &lt;Animator&gt;, and returns the words that it has handled.</summary>
    string[] ReadStates(Animator animator, Element element)
    {
        if (element.Children.Count == 0) return [];

        animator.Controller = new ClipReader(mistakes).Controller(element, animator.SceneObject.Name);
        foreach (var state in animator.Controller.States)
        {
            var written = element.Children.First(child => child.Name == state.Name);
            CheckNodes(animator.SceneObject, state.On, state.Clip, written.Origin);
        }

        return ["start", "state", "clip"];
    }

    /// <summary>Once the whole tree exists, reports a clip that refers to missing nodes, or resizes one that isn't a rectangle.</summary>
    void CheckNodes(SceneObject player, string on, Clip clip, Origin origin)
    {
        links.Add((origin, Check));

        void Check()
        {
            var root = NodeAt(player, on);
            foreach (var track in clip.Tracks)
            {
                var node = NodeAt(root, track.Node);
                if (track.Kind == TrackKind.Size && !node.IsRect)
                    throw new TemplateException($"the clip \"{clip.Name}\" changes the size of a node that isn't a rectangle");
            }
        }
    }

    public static SceneObject NodeAt(SceneObject from, string path) =>
        from.FindChild(path) ?? throw new TemplateException($"no node \"{path}\"", path, from.NamedBelow().Select(entry => entry.Path));

    static int FindLayer(string name)
    {
        int layer = int.TryParse(name, out int number) ? number : Layers.Number(name);
        return layer is >= 0 and < 32 ? layer : throw new TemplateException($"no layer \"{name}\"", name, Layers.Names);
    }

    static int FindSortingLayer(string name)
    {
        int layer = Layers.SortingIndex(name);
        return layer >= 0 ? layer : throw new TemplateException($"no sorting layer \"{name}\"", name, Layers.SortingNames);
    }

    /// <summary>A node that is being built.</summary>
    sealed record Draft(SceneObject Object, Attributes Attributes, IReadOnlyList<Setting> Style, Image? Paper)
    {
        public Element Element => Attributes.Element;
    }
}
