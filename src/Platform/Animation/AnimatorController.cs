namespace Platform;

/// <summary>The states of an animator and the ways between them.</summary>
public sealed class AnimatorController : Resource
{
    /// <summary>The copy has clips of its own.</summary>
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

    /// <summary>The names of the values that its states ask for.</summary>
    public IEnumerable<string> ValueNames => States.SelectMany(state => state.When).Select(condition => condition.Name).Distinct();

    /// <summary>The state that layer 0 begins in. Without one, and on other layers, it is the first that waits for nothing.</summary>
    internal string Start { get; }

    internal StateRule[] States { get; }
    internal int LayerCount { get; }

    /// <summary>Seconds; 0 for a state that it lacks.</summary>
    public float LengthOf(string state) => Array.Find(States, known => known.Name == state)?.Clip.Length ?? 0;
}

/// <summary>
/// A state, and when it is entered by itself: its conditions hold, the state before is one of From, and one of After has ended.
/// </summary>
/// <param name="On">The path from the animator's object to the one on which the clip is played.</param>
/// <param name="Back">Whether leaving the state plays it backward, until it has undone what it did.</param>
sealed record StateRule(
    string Name, int Layer, Clip Clip, string On, float Speed, bool Back, Condition[] When, string[] From, string[] After)
{
    public bool WaitsForNothing => When.Length == 0 && After.Length == 0;
}

/// <summary>A test of one value; the sign is one of = ! &lt; &gt;.</summary>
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
