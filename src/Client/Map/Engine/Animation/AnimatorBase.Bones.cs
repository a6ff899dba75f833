namespace Skeln.Map;

/// <summary>What only a figure with bones can do or tell. For a baked one the log says so, and the answer is empty.</summary>
partial class AnimatorBase
{
    /// <summary>What it plays. Its parameters stay those that it came with.</summary>
    public virtual AnimatorController? runtimeAnimatorController { get => Missing<AnimatorController?>(null); set => Missing(value); }

    public virtual AnimatorUpdateMode updateMode { get => Missing(AnimatorUpdateMode.GameTime); set => Missing(value); }

    /// <summary>Else it begins anew whenever its object has been hidden.</summary>
    public virtual bool keepAnimatorControllerStateOnDisable { get => Missing(false); set => Missing(value); }

    /// <summary>Moves on at once. A baked figure does so only with the frames.</summary>
    public virtual void UpdateAnimator(float deltaTime) { }

    /// <summary>As if it had just come.</summary>
    public virtual void Rebind() => Missing(0);

    public virtual AnimatorState GetCurrentAnimatorStateInfo(int layerIndex) => Missing<AnimatorState>(default);

    /// <summary>One without a name while it isn't on its way to another.</summary>
    public virtual AnimatorState GetNextAnimatorStateInfo(int layerIndex) => Missing<AnimatorState>(default);

    public virtual AnimatorTransition GetAnimatorTransitionInfo(int layerIndex) => Missing<AnimatorTransition>(default);

    /// <summary>None for a state in which nothing moves.</summary>
    public virtual AnimatorClipInfo[] GetCurrentAnimatorClipInfo(int layerIndex) => Missing<AnimatorClipInfo[]>([]);

    /// <summary>The clips of the state that it is on its way to.</summary>
    public virtual AnimatorClipInfo[] GetNextAnimatorClipInfo(int layerIndex) => Missing<AnimatorClipInfo[]>([]);

    public void GetCurrentAnimatorClipInfo(int layerIndex, List<AnimatorClipInfo> clips) =>
        Fill(clips, GetCurrentAnimatorClipInfo(layerIndex));
    public void GetNextAnimatorClipInfo(int layerIndex, List<AnimatorClipInfo> clips) => Fill(clips, GetNextAnimatorClipInfo(layerIndex));
    public int GetCurrentAnimatorClipInfoCount(int layerIndex) => GetCurrentAnimatorClipInfo(layerIndex).Length;
    public int GetNextAnimatorClipInfoCount(int layerIndex) => GetNextAnimatorClipInfo(layerIndex).Length;

    /// <summary>Layers are named by their numbers. "" for one that isn't there.</summary>
    public virtual string GetLayerName(int layerIndex) => Missing("");

    /// <summary>-1 for none.</summary>
    public virtual int GetLayerIndex(string layerName) => Missing(0);

    /// <summary>Finds one of the components beside the animator, which hear the events of its clips.</summary>
    public virtual T? GetBehaviour<T>() where T : Component => Missing<T?>(null);

    /// <inheritdoc cref="GetBehaviour"/>
    public virtual T[] GetBehaviours<T>() where T : Component => Missing<T[]>([]);

    /// <summary>All that hear that state; none when the layer lacks it.</summary>
    public virtual Component[] GetBehaviours(int fullPathHash, int layerIndex) => Missing<Component[]>([]);

    static void Fill(List<AnimatorClipInfo> clips, AnimatorClipInfo[] found)
    {
        clips.Clear();
        clips.AddRange(found);
    }
}

/// <param name="weight">How much of it is seen, up to 1.</param>
public readonly record struct AnimatorClipInfo(Clip clip, float weight);

/// <summary>The way from one state to another.</summary>
/// <param name="normalizedTime">How much of it is done, up to 1.</param>
public readonly record struct AnimatorTransition(string from, string to, float normalizedTime);

/// <summary>Real time goes on while the game is paused.</summary>
public enum AnimatorUpdateMode { GameTime, RealTime }
