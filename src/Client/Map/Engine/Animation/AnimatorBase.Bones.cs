namespace Skeln.Map;

/// <summary>What only a figure with bones can do or tell. For a baked one the log says so, and the answer is empty.</summary>
partial class AnimatorBase
{
    /// <summary>The controller whose states are played. With another one, <see cref="parameters"/> stay those of the first.</summary>
    public virtual AnimatorController? runtimeAnimatorController { get => Missing<AnimatorController?>(null); set => Missing(value); }

    public virtual AnimatorUpdateMode updateMode { get => Missing(AnimatorUpdateMode.GameTime); set => Missing(value); }

    /// <summary>If false, the figure starts again from its first state whenever its object has been hidden.</summary>
    public virtual bool keepAnimatorControllerStateOnDisable { get => Missing(false); set => Missing(value); }

    /// <summary>Moves the animation on by that many seconds at once. A baked figure ignores this and moves only once a frame.</summary>
    public virtual void UpdateAnimator(float deltaTime) { }

    /// <summary>Returns to the start state and clears all parameters.</summary>
    public virtual void Rebind() => Missing(0);

    public virtual AnimatorState GetCurrentAnimatorStateInfo(int layerIndex) => Missing<AnimatorState>(default);

    /// <summary>The state that the layer is changing to; one without a name while it isn't.</summary>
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

    /// <summary>Layers are named by their numbers. "" for one that isn't there.</summary>
    public virtual string GetLayerName(int layerIndex) => Missing("");

    /// <summary>-1 for an unknown name.</summary>
    public virtual int GetLayerIndex(string layerName) => Missing(0);

    /// <summary>Finds one of the components beside the animator, which hear the events of its clips.</summary>
    public virtual T? GetBehaviour<T>() where T : Component => Missing<T?>(null);

    /// <inheritdoc cref="GetBehaviour"/>
    public virtual T[] GetBehaviours<T>() where T : Component => Missing<T[]>([]);

    /// <summary>All components beside the animator; none when the layer lacks that state.</summary>
    public virtual Component[] GetBehaviours(int fullPathHash, int layerIndex) => Missing<Component[]>([]);

    static void Fill(List<AnimatorClipInfo> clips, AnimatorClipInfo[] found)
    {
        clips.Clear();
        clips.AddRange(found);
    }
}

/// <param name="weight">The clip's share in what is seen, up to 1.</param>
public readonly record struct AnimatorClipInfo(Clip clip, float weight);

/// <summary>The way from one state to another.</summary>
/// <param name="normalizedTime">How much of the way is done, up to 1.</param>
public readonly record struct AnimatorTransition(string from, string to, float normalizedTime);

/// <summary>Real time goes on while the game is paused.</summary>
public enum AnimatorUpdateMode { GameTime, RealTime }
