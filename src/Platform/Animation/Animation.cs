namespace Platform;

/// <summary>Plays clips, one at a time. Stops when its object is hidden.</summary>
public sealed class Animation : Component
{
    readonly List<ClipState> states = [];

    /// <summary>In the order of the template.</summary>
    public IReadOnlyList<ClipState> Clips => states;

    /// <summary>Plays the first clip whenever the object becomes active, unless one is already playing.</summary>
    public bool PlayOnEnable { get; set; }

    /// <summary>Keeps playing while the game is paused.</summary>
    public bool Unscaled { get; set; }

    /// <summary>If the object is hidden in the middle of a clip, it reappears in the final pose of that clip.</summary>
    public bool EndsWhenHidden { get; set; }

    public bool IsPlaying => states.Exists(static state => state.IsPlaying);

    public ClipState? Find(string name) => states.Find(state => state.Name == name);

    /// <summary>Replaces a clip of the same name.</summary>
    public void Add(Clip clip)
    {
        int place = states.FindIndex(state => state.Name == clip.Name);
        if (place < 0)
            states.Add(new(clip, SceneObject));
        else
            states[place] = new(clip, SceneObject);
    }

    /// <summary>
    /// Plays a clip; the first one if no name is given. It starts at the time that code has set, otherwise at its start, or at its end if
    /// it runs backward. Does nothing if the clip is already playing.
    /// </summary>
    public void Play(string name = "")
    {
        var chosen = name == "" ? states.FirstOrDefault() : Find(name);
        if (chosen == null)
        {
            Log.Warning($"{SceneObject.Path} has no clip \"{name}\".");
            return;
        }

        if (chosen.IsPlaying) return;

        foreach (var state in states)
        {
            if (state != chosen) state.Stop();
        }

        bool beginsAtEnd = chosen.Speed < 0 && chosen.Time == 0;
        chosen.Start(beginsAtEnd ? chosen.Length : chosen.Time);

        // Otherwise, if this is called late in a frame, the previous pose would remain visible for one frame.
        bool switchesPlayer = Array.Exists(chosen.Clip.Tracks, static track => track is { Kind: TrackKind.Active, Node: "" });
        if (IsRunning && !switchesPlayer) chosen.Show();
    }

    /// <summary>Keeps the current pose, but resets all times to 0.</summary>
    public void Stop()
    {
        foreach (var state in states) state.Stop();
    }

    /// <summary>Shows the clips that are playing or whose time code has set, even while disabled.</summary>
    public void ApplyPose()
    {
        foreach (var state in states)
            if (state.IsPlaying || state.IsDirty) state.Show();
    }

    protected override void OnEnable()
    {
        if (PlayOnEnable && states.Count > 0 && !IsPlaying) Play();
    }

    protected override void OnDisable()
    {
        if (SceneObject.IsActiveInScene) return;

        if (EndsWhenHidden) states.Find(static state => state.IsPlaying)?.End();
        Stop();
    }

    internal override void OnAnimate()
    {
        for (int i = 0; i < states.Count; i++)
        {
            if (!states[i].IsPlaying) continue;

            states[i].Advance(Unscaled ? Clock.RealDelta : Clock.Delta);
            return;
        }
    }

    internal override void CopyFrom(Component original, CloneMap map)
    {
        base.CopyFrom(original, map);
        foreach (var state in ((Animation)original).states)
            states.Add(new(state.Clip, SceneObject) { Speed = state.Speed });
    }
}
