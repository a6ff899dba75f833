namespace Platform;

/// <summary>Plays states; a state asked for is current from the next animation step on. Hiding its object rewinds it.</summary>
public sealed class Animator : Component
{
    readonly Dictionary<string, float> values = [];
    readonly HashSet<string> triggers = [];
    AnimatorLayer[]? layers;
    bool valuesChanged = true;

    public AnimatorController? Controller
    {
        get;
        set
        {
            if (ReferenceEquals(field, value)) return;
            field = value;
            layers = null;
            valuesChanged = true;
        }
    }

    public float Speed { get; set; } = 1;

    /// <summary>Plays while the game is paused, too.</summary>
    public bool Unscaled { get; set; }

    /// <summary>Hiding its object doesn't rewind it.</summary>
    public bool KeepsState { get; set; }

    public int LayerCount => Controller?.LayerCount ?? 0;

    AnimatorLayer[] Layers =>
        layers ??= [.. Enumerable.Range(0, LayerCount).Select(number => new AnimatorLayer(this, Controller!, number))];

    /// <param name="layer">-1 for the first that has the state.</param>
    /// <param name="from">Where to begin, as a share of the state.</param>
    public void Play(string state, int layer = 0, float from = 0) => Fade(state, 0, layer, from);

    /// <summary>Blends into the state.</summary>
    /// <param name="length">How long that takes, as a share of the state.</param>
    /// <inheritdoc cref="Play"/>
    public void Fade(string state, float length, int layer = 0, float from = 0)
    {
        if (Find(state, layer) is { } rule)
            Layers[rule.Layer].Ask(rule, length, float.IsFinite(from) ? from : 0);
        else
            Log.Warning($"{SceneObject.Path} has no state \"{state}\".");
    }

    public bool Has(string state, int layer = 0) => Find(state, layer) != null;

    public AnimatorState Current(int layer = 0) => (uint)layer < LayerCount ? Layers[layer].Current : default;

    /// <summary>The state that is being faded into; one without a name when there is none.</summary>
    public AnimatorState Next(int layer = 0) => (uint)layer < LayerCount ? Layers[layer].Next : default;

    public void SetBool(string name, bool value) => SetFloat(name, value ? 1 : 0);

    public void SetInt(string name, int value) => SetFloat(name, value);

    public void SetFloat(string name, float value)
    {
        valuesChanged |= GetFloat(name) != value;
        values[name] = value;
    }

    public bool GetBool(string name) => GetFloat(name) != 0;

    public float GetFloat(string name) => triggers.Contains(name) ? 1 : values.GetValueOrDefault(name);

    /// <summary>Sets a flag that is on until a state has been entered through it.</summary>
    public void Trigger(string name) => valuesChanged |= triggers.Add(name);

    public void ResetTrigger(string name) => triggers.Remove(name);

    /// <summary>Goes back to the start state and clears all values.</summary>
    public void Rewind()
    {
        var old = layers ?? [];
        layers = null;
        valuesChanged = true;
        values.Clear();
        triggers.Clear();
        foreach (var layer in old) layer.TakeBack();
    }

    /// <summary>Moves on at once, even while disabled; 0 shows the state that was asked for.</summary>
    public void Step(float seconds)
    {
        bool changed = valuesChanged;
        valuesChanged = false;
        foreach (var layer in Layers) layer.Step(seconds * Speed, changed);
    }

    protected override void OnDisable()
    {
        if (!SceneObject.IsActiveInScene && !KeepsState) Rewind();
    }

    internal override void OnAnimate() => Step(Unscaled ? Clock.RealDelta : Clock.Delta);

    internal bool Allows(StateRule state)
    {
        foreach (var condition in state.When)
            if (!condition.Holds(GetFloat(condition.Name))) return false;
        return true;
    }

    internal bool IsTriggered(StateRule state)
    {
        foreach (var condition in state.When)
            if (triggers.Contains(condition.Name)) return true;
        return false;
    }

    internal void UseTriggers(StateRule state) => triggers.ExceptWith(state.When.Select(condition => condition.Name));

    StateRule? Find(string name, int layer) =>
        Controller?.States.FirstOrDefault(state => state.Name == name && (layer < 0 || state.Layer == layer));
}

public readonly struct AnimatorState(string name, float time, float length, Clip? clip, float weight)
{
    public string Name => name ?? "";

    /// <summary>Null for a state in which nothing moves.</summary>
    public Clip? Clip => clip;

    /// <summary>How much of it is seen while one state fades into another; both together are 1.</summary>
    public float Weight => weight;

    /// <summary>1 = the end; it goes on counting after that.</summary>
    public float Time => time;

    /// <summary>Seconds.</summary>
    public float Length => length;
}
