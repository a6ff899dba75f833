namespace Skeln.Map;

/// <summary>
/// Animates a figure on the map, either by its bones (<see cref="HostAnimator"/>) or with clips baked into a texture
/// (<see cref="CustomAnimator"/>). States and parameters are identified by name or by <see cref="AnimationName.Hash"/>. The times of a
/// request for a state are in seconds if the name says "fixed", otherwise fractions of that state's length.
/// </summary>
public abstract partial class AnimatorBase(SceneObject sceneObject)
{
    public SceneObject sceneObject { get; } = sceneObject;
    public abstract float speed { get; set; }
    public abstract bool enableAnimationBlending { get; }
    public abstract InterruptionType interruptionType { get; set; }
    public abstract int layerCount { get; }

    /// <summary>The parameters. Baked figures return them with types and current values, figures with bones only their names.</summary>
    public abstract AnimationParameterInfo[] parameters { get; }

    public int parameterCount => parameters.Length;

    /// <summary>False while there is nothing to play.</summary>
    public abstract bool isInitialized { get; }

    public virtual void OnEnable() { }
    public virtual void OnDisable() { }
    public virtual void OnDestroy() { }

    /// <summary>Called once per frame.</summary>
    /// <returns>Whether clip blending has just been switched on or off.</returns>
    public abstract bool Update(GlobalAnimationBlendingState state);

    public abstract void Play(string stateName, int layer = -1, float normalizedTime = 0);
    public abstract void PlayInFixedTime(string stateName, int layer = -1, float fixedTime = 0);
    public abstract void CrossFade(string stateName, float normalizedTransitionDuration, int layer = -1, float normalizedTimeOffset = 0);
    public abstract void CrossFadeInFixedTime(string stateName, float fixedTransitionDuration, int layer = -1, float fixedTimeOffset = 0);
    public void Play(int stateHashName, int layer = -1, float normalizedTime = 0) => Play(StateOf(stateHashName), layer, normalizedTime);

    public void PlayInFixedTime(int stateHashName, int layer = -1, float fixedTime = 0) =>
        PlayInFixedTime(StateOf(stateHashName), layer, fixedTime);

    public void CrossFade(int stateHashName, float normalizedTransitionDuration, int layer = -1, float normalizedTimeOffset = 0) =>
        CrossFade(StateOf(stateHashName), normalizedTransitionDuration, layer, normalizedTimeOffset);

    public void CrossFadeInFixedTime(int stateHashName, float fixedTransitionDuration, int layer = -1, float fixedTimeOffset = 0) =>
        CrossFadeInFixedTime(StateOf(stateHashName), fixedTransitionDuration, layer, fixedTimeOffset);

    public abstract void SetBool(string name, bool value);
    public abstract void SetInteger(string name, int value);
    public abstract void SetFloat(string name, float value);
    public abstract void SetTrigger(string name);
    public abstract void ResetTrigger(string name);

    /// <summary>Moves a parameter smoothly towards the value. Baked figures apply the value at once.</summary>
    /// <param name="dampTime">Seconds until about two thirds of the change are done.</param>
    /// <param name="deltaTime">Seconds since the last call.</param>
    public virtual void SetFloat(string name, float value, float dampTime, float deltaTime) => SetFloat(name, value);

    public abstract bool GetBool(string name);
    public abstract int GetInteger(string name);
    public abstract float GetFloat(string name);
    public void SetBool(int id, bool value) => SetBool(ParameterOf(id), value);
    public void SetInteger(int id, int value) => SetInteger(ParameterOf(id), value);
    public void SetFloat(int id, float value) => SetFloat(ParameterOf(id), value);
    public void SetFloat(int id, float value, float dampTime, float deltaTime) => SetFloat(ParameterOf(id), value, dampTime, deltaTime);
    public void SetTrigger(int id) => SetTrigger(ParameterOf(id));
    public void ResetTrigger(int id) => ResetTrigger(ParameterOf(id));
    public bool GetBool(int id) => GetBool(ParameterOf(id));
    public int GetInteger(int id) => GetInteger(ParameterOf(id));
    public float GetFloat(int id) => GetFloat(ParameterOf(id));

    public AnimationParameterInfo? GetParameter(int index) => (uint)index < parameterCount ? parameters[index] : null;
    public bool HasState(int layerIndex, int stateID) => Array.Exists(StateNames, name => AnimationName.Hash(name) == stateID);
    public abstract bool IsInTransition(int layerIndex);
    public abstract bool IsPlayingAnimation(string animStateName);

    /// <summary>The names of its clips.</summary>
    public abstract string[] GetAnimationNames();

    public abstract float GetCurrentNormalizedTime();

    /// <summary>Returns "" if there is no such state.</summary>
    public abstract string GetCurrentStateName();

    /// <inheritdoc cref="GetCurrentStateName"/>
    public abstract string GetNextStateName();

    /// <summary>Registers callbacks for the events of baked clips. Figures with bones ignore them.</summary>
    public virtual void RegisterAnimationEventCallback(
        Action<string, string>? stringEventCallback, Action<string, int>? intEventCallback, Action<string, float>? floatEventCallback)
    { }

    public virtual void UnregisterAnimationEventCallback() { }
    public virtual void UnregisterAnimationIntEventCallback() { }
    public virtual void UnregisterAnimationFloatEventCallback() { }
    public virtual void UnregisterAnimationStringEventCallback() { }

    protected abstract string[] StateNames { get; }

    protected string StateOf(int hash) => Array.Find(StateNames, name => AnimationName.Hash(name) == hash) ?? $"{hash}";
    string ParameterOf(int hash) => Array.Find(parameters, parameter => parameter.nameHash == hash)?.name ?? "";
}
