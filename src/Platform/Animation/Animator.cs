namespace Platform;

/// <summary>
/// Plays the states of a controller. A requested state is entered in the next animation step. By default, hiding its object rewinds it.
/// </summary>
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

    /// <summary>Keeps playing while the game is paused.</summary>
    public bool Unscaled { get; set; }

    /// <summary>Keeps its state when its object is hidden.</summary>
    public bool KeepsState { get; set; }

    public int LayerCount => Controller?.LayerCount ?? 0;

    AnimatorLayer[] Layers =>
        layers ??= [.. Enumerable.Range(0, LayerCount).Select(number => new AnimatorLayer(this, Controller!, number))];

    /// <param name="layer">-1 for any layer. If several have the state, the first one in the template counts.</param>
    /// <param name="from">Where to start, as a fraction of the state's length.</param>
    public void Play(string state, int layer = 0, float from = 0) => CrossFade(state, 0, layer, from);

    /// <summary>Blends into the state.</summary>
    /// <param name="length">Duration of the blend, as a fraction of the state's length.</param>
    /// <inheritdoc cref="Play"/>
    public void CrossFade(string state, float length, int layer = 0, float from = 0)
    {
        if (Find(state, layer) is { } rule)
            Layers[rule.Layer].Ask(rule, length, float.IsFinite(from) ? from : 0);
        else
            Log.Warning($"{SceneObject.Path} has no state \"{state}\".");
    }

    public bool Has(string state, int layer = 0) => Find(state, layer) != null;

    public AnimatorState Current(int layer = 0) => (uint)layer < LayerCount ? Layers[layer].Current : default;

    /// <summary>The state that is being blended in, or a state without a name if there is none.</summary>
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

    /// <summary>Sets a flag that is cleared as soon as it causes a state to be entered.</summary>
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
        foreach (var layer in old) layer.Revert();
    }

    /// <summary>Advances at once, even while disabled. With 0 seconds, it shows the requested state.</summary>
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

    internal void ConsumeTriggers(StateRule state) => triggers.ExceptWith(state.When.Select(condition => condition.Name));

    StateRule? Find(string name, int layer) =>
        Controller?.States.FirstOrDefault(state => state.Name == name && (layer < 0 || state.Layer == layer));
}

public readonly struct AnimatorState(string name, float time, float length, Clip? clip, float weight)
{
    public string Name => name ?? "";

    /// <summary>Null if nothing moves in this state.</summary>
    public Clip? Clip => clip;

    /// <summary>The state's share of the pose during a blend. The weights of both states add up to 1.</summary>
    public float Weight => weight;

    /// <summary>As a fraction of the length: 1 is the end. It keeps counting beyond that.</summary>
    public float Time => time;

    /// <summary>In seconds.</summary>
    public float Length => length;
}
