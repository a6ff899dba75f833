namespace Platform;

/// <summary>The state of a clip on one object that plays it.</summary>
public sealed class ClipState
{
    readonly SceneObject player;
    readonly string below;

    /// <summary>The node that each track changes.</summary>
    readonly SceneObject?[] nodes;

    /// <summary>For each track, the value that its node had when the clip began.</summary>
    readonly Vector4[] starts;

    /// <summary>Whether nodes and starts have been looked up.</summary>
    bool bound;

    /// <summary>True until the first step, in which an event at the very start is still due.</summary>
    bool fresh;

    float time;

    /// <param name="below">Path from the player to the node that the clip plays on.</param>
    internal ClipState(Clip clip, SceneObject player, string below = "")
    {
        Clip = clip;
        this.player = player;
        this.below = below;
        nodes = new SceneObject?[clip.Tracks.Length];
        starts = new Vector4[clip.Tracks.Length];
    }

    public Clip Clip { get; }
    public string Name => Clip.Name;
    public float Length => Clip.Length;

    /// <summary>In seconds. It exceeds the length if the clip loops.</summary>
    public float Time
    {
        get => time;
        set
        {
            time = value;
            IsDirty = true;
        }
    }

    /// <summary>Negative to play backward.</summary>
    public float Speed { get; set; } = 1;

    public bool IsPlaying { get; private set; }

    /// <summary>Whether code has set the time but no pose has been shown for it yet.</summary>
    internal bool IsDirty { get; private set; }

    internal void Start(float from)
    {
        time = from;
        IsPlaying = true;
        fresh = true;
        if (Speed >= 0) bound = false;
    }

    internal void Stop()
    {
        time = 0;
        IsPlaying = false;
        IsDirty = false;
    }

    /// <summary>Shows the last pose. For a looping clip, that is the first one.</summary>
    internal void End()
    {
        time = Length;
        Show();
    }

    /// <summary>Advances the time, shows the pose and raises events in between. Unless it loops, the clip stops at either end.</summary>
    internal void Advance(float seconds, float weight = 1)
    {
        float before = time;
        float after = before + seconds * Speed;
        if (!Clip.Loop) after = Math.Clamp(after, 0, Length);

        bool withStart = fresh;
        fresh = false;
        time = after;
        Show(weight);

        bool isAtEnd = Speed < 0 ? after <= 0 : after >= Length;
        if (!Clip.Loop && isAtEnd) Stop();
        RaiseEvents(before, after, withStart);
    }

    /// <summary>Raises the events between two times, sorted by their time in the clip, or in reverse if it plays backward.</summary>
    void RaiseEvents(float before, float after, bool withStart)
    {
        var events = Clip.Events;
        for (int i = 0; i < events.Length; i++)
        {
            var call = events[after < before ? ^(i + 1) : i];
            if ((withStart && call.Time == before) || Passes(call.Time, before, after)) call.Raise(player);
        }
    }

    internal void Show(float weight = 1)
    {
        if (!bound) Bind();

        IsDirty = false;
        float moment = Clip.Loop && Length > 0
            ? time - MathF.Floor(time / Length) * Length
            : Math.Clamp(time, 0, Length);
        for (int i = 0; i < nodes.Length; i++)
            if (nodes[i].Alive is { } node) Clip.Tracks[i].Show(node, moment, starts[i], weight);
    }

    bool Passes(float moment, float before, float after)
    {
        if (after < before) return Passes(-moment, -before, -after);

        return Clip.Loop && Length > 0
            ? MathF.Floor((after - moment) / Length) > MathF.Floor((before - moment) / Length)
            : before < moment && moment <= after;
    }

    void Bind()
    {
        bound = true;
        var root = player.FindChild(below);
        for (int i = 0; i < nodes.Length; i++)
        {
            var track = Clip.Tracks[i];
            nodes[i] = root?.FindChild(track.Node);
            if (nodes[i] is { } node) starts[i] = track.Read(node);
        }
    }
}
