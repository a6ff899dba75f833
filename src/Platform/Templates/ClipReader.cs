namespace Platform;

/// <summary>Reads clips and the states of animators.</summary>
sealed class ClipReader(Mistakes mistakes)
{
    /// <summary>
    /// The clip named by "like" is looked for in <paramref name="others"/>, then in the theme. A clip without tracks, events and length
    /// copies the one that has its own name.
    /// </summary>
    public Clip Clip(Element element, IEnumerable<Clip> others)
    {
        var attributes = new Attributes(element, mistakes);
        string name = attributes.Need("name").Value;
        float? length = attributes.Number("length");
        bool? loop = attributes.Flag("loop");
        bool isEmpty = element.Children.Count == 0 && length == null;
        string? like = attributes.Text("like") ?? (isEmpty ? name : null);
        attributes.ReportUnused();

        var model = like == null ? null : FindClip(like, others).Copy(name, length, loop);
        List<Track> tracks = [.. model?.Tracks ?? []];
        List<ClipEvent> events = [.. model?.Events ?? []];
        foreach (var child in element.Children)
        {
            var own = new Attributes(child, mistakes);
            bool read = mistakes.Try(child.Origin, () =>
            {
                if (child.Tag == "event")
                    events.Add(new(Values.Number(own.Need("at").Value), own.Need("call").Value, own.Text("with") ?? ""));
                else
                    tracks.Add(Track(own));
            });
            if (read) own.ReportUnused();
        }

        var ends = tracks.Select(track => track.Times[^1]).Concat(events.Select(call => call.Time));
        float last = ends.Append(model?.Length ?? 0).Max();
        return new(name, length ?? last, loop ?? model?.Loop ?? false, [.. tracks], events);
    }

    /// <summary>Reads an &lt;Animator&gt; with its states and any clips of its own.</summary>
    public AnimatorController Controller(Element animator, string name)
    {
        List<Clip> clips = [];
        foreach (var clip in animator.Children.Where(child => child.Tag == "clip"))
            mistakes.Try(clip.Origin, () => clips.Add(Clip(clip, clips)));

        var written = animator.Children.Where(child => child.Tag == "state").ToArray();
        string[] names = [.. written.Select(state => state.Name)];
        List<StateRule> states = [];
        foreach (var state in written)
            mistakes.Try(state.Origin, () => states.Add(State(new(state, mistakes), clips, names)));

        string? first = new Attributes(animator, mistakes).Thing("start", start => StateName(start, names));
        return new(name, first ?? "", states);
    }

    static Clip FindClip(string name, IEnumerable<Clip> others) => others.FirstOrDefault(clip => clip.Name == name) ?? Theme.Clip(name);

    static StateRule State(Attributes attributes, List<Clip> clips, string[] names)
    {
        string name = attributes.Need("name").Value;
        var clip = attributes.Thing("clip", requested => FindClip(requested, clips)) ?? clips.Find(own => own.Name == name);
        var conditions = attributes.Thing("when", text => Values.Words(text).Select(Condition).ToArray());
        var state = new StateRule(
            name,
            Layer: attributes.Whole("layer") ?? 0,
            Clip: clip ?? new(name, 0, false, [], []),
            On: attributes.Text("on") ?? "",
            Speed: attributes.Number("speed") ?? 1,
            Back: attributes.Flag("back") ?? false,
            When: conditions ?? [],
            From: States("from"),
            After: States("after"));
        attributes.ReportUnused();
        return state;

        string[] States(string attribute) =>
            attributes.Thing(attribute, text => Values.Split(text, ',').Select(other => StateName(other, names)).ToArray()) ?? [];
    }

    static string StateName(string name, string[] names) =>
        names.Contains(name) ? name : throw new TemplateException($"no state \"{name}\"", name, names);

    /// <summary>Parses conditions such as "speed>2", or "running" and "!running" for a flag that is on or off.</summary>
    static Condition Condition(string word)
    {
        int sign = word.IndexOfAny(['=', '<', '>']);
        if (sign > 0) return new(word[..sign], word[sign], Values.Number(word[(sign + 1)..]));

        bool mustBeOff = word.StartsWith('!');
        return new(word.TrimStart('!'), mustBeOff ? '=' : '!', 0);
    }

    static Track Track(Attributes attributes)
    {
        string tag = attributes.Element.Tag;
        if (!Enum.TryParse(tag, ignoreCase: true, out TrackKind kind))
        {
            throw new TemplateException(
                $"a clip can't contain <{tag}>", tag, [.. Enum.GetNames<TrackKind>().Select(name => name.ToLower()), "event"]);
        }

        var keys = Values.Keys(attributes.Need("keys").Value);
        return new(
            kind,
            Node: attributes.Text("node") ?? "",
            Times: [.. keys.Select(key => key.Time)],
            Values: [.. keys.Select((key, place) => KeyValue(kind, key.Value, place))],
            Ease: attributes.Value("ease", ParseEase) ?? Ease.InOutSine,
            Pictures: kind == TrackKind.Sprite ? [.. keys.Select(key => ShortNames.Load<Picture>(key.Value))] : []);
    }

    static Ease ParseEase(string word) => word switch
    {
        "in" => Ease.InQuad,
        "out" => Ease.OutQuad,
        _ => Values.Member<Ease>(word),
    };

    /// <param name="place">The index of the key in its track.</param>
    static Vector4 KeyValue(TrackKind kind, string text, int place) => kind switch
    {
        TrackKind.Move => new(Values.Triple(text), 0),
        TrackKind.Scale => new(Values.Triple(text, third: 1), 0),
        TrackKind.Turn => Values.Numbers(text, 1, 3) is [var degrees] ? new(0, 0, degrees, 0) : new(Values.Triple(text), 0),
        TrackKind.Size => new(Values.Pair(text), 0, 0),
        TrackKind.Alpha => new(Values.Number(text)),
        TrackKind.Color => Theme.Color(text).Vector,
        TrackKind.Active => new(Values.Flag(text) ? 1 : 0),
        _ => new(place),
    };
}
