namespace Platform;

/// <summary>The states of an animator and the transitions between them.</summary>
public sealed class AnimatorController : Resource
{
    /// <summary>Creates a copy with its own clips.</summary>
    public AnimatorController(AnimatorController original)
        : this(original.Name, original.Start, original.States.Select(state => state with { Clip = state.Clip.Copy() }))
    {
    }

    internal AnimatorController(string name, string start, IEnumerable<StateRule> states)
    {
        Name = name;
        Start = start;
        States = [.. states];
        Clips = [.. States.Select(state => state.Clip).Where(clip => clip.Length > 0).DistinctBy(clip => clip.Name)];
        LayerCount = 1 + States.Select(state => state.Layer).DefaultIfEmpty().Max();
    }

    /// <summary>In the order of the states.</summary>
    public IReadOnlyList<Clip> Clips { get; }

    public IEnumerable<string> StateNames => States.Select(state => state.Name);

    /// <summary>The names of the values that its states test.</summary>
    public IEnumerable<string> ValueNames => States.SelectMany(state => state.When).Select(condition => condition.Name).Distinct();

    /// <summary>Layers with a state of this name start in it, all others in their first unconditional state.</summary>
    internal string Start { get; }

    internal StateRule[] States { get; }
    internal int LayerCount { get; }

    /// <summary>In seconds; 0 if there is no such state.</summary>
    public float LengthOf(string state) => Array.Find(States, candidate => candidate.Name == state)?.Clip.Length ?? 0;
}

/// <summary>
/// A state, entered automatically when all conditions hold, the current state is listed in From, and a state listed in After has ended.
/// Empty lists are ignored, but without conditions and After, a state is only entered at the start or by code.
/// </summary>
/// <param name="On">The path from the animator's object to the one on which the clip is played.</param>
/// <param name="Back">Whether the clip is played backward on leaving the state, until its effect is undone.</param>
sealed record StateRule(
    string Name, int Layer, Clip Clip, string On, float Speed, bool Back, Condition[] When, string[] From, string[] After)
{
    public bool IsUnconditional => When.Length == 0 && After.Length == 0;
}

/// <summary>A comparison of one value; Sign is one of = ! &lt; &gt;.</summary>
readonly record struct Condition(string Name, char Sign, float Limit)
{
    public bool Holds(float value) => Sign switch
    {
        '=' => value == Limit,
        '<' => value < Limit,
        '>' => value > Limit,
        _ => value != Limit,
    };
}
