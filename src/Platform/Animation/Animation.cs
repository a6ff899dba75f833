namespace Platform;

/// <summary>Plays clips, one at a time. Hiding its object stops it.</summary>
public sealed class Animation : Component
{
    readonly List<ClipState> states = [];

    /// <summary>In the order of the template.</summary>
    public IReadOnlyList<ClipState> Clips => states;

    /// <summary>Plays the first clip whenever the object becomes active.</summary>
    public bool PlayOnEnable { get; set; }

    /// <summary>Plays while the game is paused, too.</summary>
    public bool Unscaled { get; set; }

    /// <summary>Hidden in the middle of a clip, the object comes back as that clip would have left it.</summary>
    public bool EndsWhenHidden { get; set; }

    public bool IsPlaying => states.Exists(static state => state.IsPlaying);

    public ClipState? Find(string name) => states.Find(state => state.Name == name);

    /// <summary>Takes the place of a clip with the same name.</summary>
    public void Add(Clip clip)
    {
        int place = states.FindIndex(state => state.Name == clip.Name);
        if (place < 0)
            states.Add(new(clip, SceneObject));
        else
            states[place] = new(clip, SceneObject);
    }

    /// <summary>
    /// Plays a clip, or the first one without a name. It begins at the time that code has written, else at its start, or at its end when it
    /// runs backward. A clip that is playing goes on.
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

        // A clip that is started late in the frame would otherwise show its end for one picture.
        bool switchesPlayer = Array.Exists(chosen.Clip.Tracks, static track => track is { Kind: TrackKind.Active, Node: "" });
        if (IsRunning && !switchesPlayer) chosen.Show();
    }

    /// <summary>The pose stays as it is; the times go back to 0.</summary>
    public void Stop()
    {
        foreach (var state in states) state.Stop();
    }

    /// <summary>Shows the times that code has written, even while disabled.</summary>
    public void ApplyPose()
    {
        foreach (var state in states)
            if (state.IsPlaying || state.IsWritten) state.Show();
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
