namespace Skeln.Map;

/// <summary>Features that only figures with bones support. For baked figures, most of them log an error.</summary>
partial class AnimatorBase
{
    /// <summary>The controller whose states are played. Replacing it doesn't change <see cref="parameters"/>.</summary>
    public virtual AnimatorController? runtimeAnimatorController { get => Missing<AnimatorController?>(null); set => Missing(value); }

    public virtual AnimatorUpdateMode updateMode { get => Missing(AnimatorUpdateMode.GameTime); set => Missing(value); }

    /// <summary>If false, the figure restarts from its start state each time its object has been hidden.</summary>
    public virtual bool keepAnimatorControllerStateOnDisable { get => Missing(false); set => Missing(value); }

    /// <summary>Advances the animation at once. Baked figures ignore this and only advance once per frame.</summary>
    public virtual void UpdateAnimator(float deltaTime) { }

    /// <summary>Returns to the start state and clears all parameters.</summary>
    public virtual void Rebind() => Missing(0);

    public virtual AnimatorState GetCurrentAnimatorStateInfo(int layerIndex) => Missing<AnimatorState>(default);

    /// <summary>The state that the layer is changing to. Its name is empty if there is no transition.</summary>
    public virtual AnimatorState GetNextAnimatorStateInfo(int layerIndex) => Missing<AnimatorState>(default);

    public virtual AnimatorTransition GetAnimatorTransitionInfo(int layerIndex) => Missing<AnimatorTransition>(default);

    /// <summary>Empty for a state without a clip.</summary>
    public virtual AnimatorClipInfo[] GetCurrentAnimatorClipInfo(int layerIndex) => Missing<AnimatorClipInfo[]>([]);

    /// <summary>The clips of the state that the layer is changing to.</summary>
    public virtual AnimatorClipInfo[] GetNextAnimatorClipInfo(int layerIndex) => Missing<AnimatorClipInfo[]>([]);

    public void GetCurrentAnimatorClipInfo(int layerIndex, List<AnimatorClipInfo> clips) =>
        Fill(clips, GetCurrentAnimatorClipInfo(layerIndex));

    public void GetNextAnimatorClipInfo(int layerIndex, List<AnimatorClipInfo> clips) => Fill(clips, GetNextAnimatorClipInfo(layerIndex));
    public int GetCurrentAnimatorClipInfoCount(int layerIndex) => GetCurrentAnimatorClipInfo(layerIndex).Length;
    public int GetNextAnimatorClipInfoCount(int layerIndex) => GetNextAnimatorClipInfo(layerIndex).Length;

    /// <summary>The name of a layer is its index. Returns "" for an unknown layer.</summary>
    public virtual string GetLayerName(int layerIndex) => Missing("");

    /// <summary>-1 for an unknown name.</summary>
    public virtual int GetLayerIndex(string layerName) => Missing(0);

    /// <summary>Finds one of the components next to the animator.</summary>
    public virtual T? GetBehaviour<T>() where T : Component => Missing<T?>(null);

    /// <inheritdoc cref="GetBehaviour"/>
    public virtual T[] GetBehaviours<T>() where T : Component => Missing<T[]>([]);

    /// <summary>Returns all components of the animator's object, or none if the layer doesn't have the state.</summary>
    public virtual Component[] GetBehaviours(int fullPathHash, int layerIndex) => Missing<Component[]>([]);

    static void Fill(List<AnimatorClipInfo> clips, AnimatorClipInfo[] found)
    {
        clips.Clear();
        clips.AddRange(found);
    }
}

/// <param name="weight">The weight of the clip in the blend, up to 1.</param>
public readonly record struct AnimatorClipInfo(Clip clip, float weight);

/// <summary>A transition between two states.</summary>
/// <param name="normalizedTime">Progress of the transition, from 0 to 1.</param>
public readonly record struct AnimatorTransition(string from, string to, float normalizedTime);

/// <summary>RealTime continues while the game is paused.</summary>
public enum AnimatorUpdateMode { GameTime, RealTime }
