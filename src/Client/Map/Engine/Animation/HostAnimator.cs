/*
 * Offers the common animator interface on top of the Animator found on the figure's object, which
 * does the real playback. Nearly every call goes through the Animator property, which throws if
 * there is none, while a few queries, such as isInitialized and IsPlayingAnimation, give an empty
 * or false answer instead. The animator thinks in fractions of a clip, so the fixed-time methods
 * first convert seconds with ShareOf.
 */
namespace Skeln.Map;

/// <summary>Animates a figure by its bones. Controls the object's own animator, which updates itself.</summary>
public sealed class HostAnimator : AnimatorBase
{
    /// <summary>
    /// Looked up once, in the constructor. It can be missing or cease to exist later, so it is read
    /// through Alive each time.
    /// </summary>
    readonly Animator? ownAnimator;

    public HostAnimator(SceneObject sceneObject) : base(sceneObject)
    {
        ownAnimator = sceneObject.Find<Animator>();

        // A snapshot taken at construction, empty without a controller. Each value is listed as a
        // float, whichever setter is used for it.
        var names = ownAnimator.Alive?.Controller.Alive?.ValueNames ?? [];
        parameters = [.. names.Select(name => new AnimationParameterInfo(name, AnimationParameterType.Float))];
    }

    public override float speed { get => Animator.Speed; set => Animator.Speed = value; }
    public override bool enableAnimationBlending => true;
    public override InterruptionType interruptionType { get; set; }
    public override int layerCount => Animator.LayerCount;
    public override AnimationParameterInfo[] parameters { get; }
    public override bool isInitialized => ownAnimator.Alive?.Controller.Alive != null;
    public override AnimatorController? runtimeAnimatorController { get => Animator.Controller; set => Animator.Controller = value; }
    public override bool keepAnimatorControllerStateOnDisable { get => Animator.KeepsState; set => Animator.KeepsState = value; }

    public override AnimatorUpdateMode updateMode
    {
        get => Animator.Unscaled ? AnimatorUpdateMode.RealTime : AnimatorUpdateMode.GameTime;
        // Any mode other than RealTime selects game time.
        set => Animator.Unscaled = value == AnimatorUpdateMode.RealTime;
    }

    /// <summary>
    /// Empty without a controller, but throws without an animator.
    /// </summary>
    protected override string[] StateNames => [.. Animator.Controller.Alive?.StateNames ?? []];

    Animator Animator => ownAnimator.Alive ?? throw new InvalidOperationException($"{sceneObject} has no animator.");

    /// <summary>
    /// Nothing to advance here, so no change is ever reported.
    /// </summary>
    public override bool Update(GlobalAnimationBlendingState state) => false;

    public override void Play(string stateName, int layer = -1, float normalizedTime = 0) =>
        Animator.Play(stateName, layer, normalizedTime);

    /// <summary>
    /// Half a second into a state of 2 seconds becomes 0.25.
    /// </summary>
    public override void PlayInFixedTime(string stateName, int layer = -1, float fixedTime = 0) =>
        Animator.Play(stateName, layer, ShareOf(stateName, fixedTime));

    public override void CrossFade(string stateName, float normalizedTransitionDuration, int layer = -1, float normalizedTimeOffset = 0) =>
        Animator.CrossFade(stateName, normalizedTransitionDuration, layer, normalizedTimeOffset);

    /// <summary>
    /// Both times are divided by the length of the target state, not the current one. For a target
    /// of 4 seconds, a fade of 1 second and an offset of 2 become 0.25 and 0.5.
    /// </summary>
    public override void CrossFadeInFixedTime(string stateName, float fixedTransitionDuration, int layer = -1, float fixedTimeOffset = 0) =>
        Animator.CrossFade(stateName, ShareOf(stateName, fixedTransitionDuration), layer, ShareOf(stateName, fixedTimeOffset));

    public override void UpdateAnimator(float deltaTime) => Animator.Step(deltaTime);

    public override void Rebind() => Animator.Rewind();

    public override void SetBool(string name, bool value) => Animator.SetBool(name, value);
    public override void SetInteger(string name, int value) => Animator.SetInt(name, value);
    public override void SetFloat(string name, float value) => Animator.SetFloat(name, value);

    public override void SetFloat(string name, float value, float dampTime, float deltaTime)
    {
        // Exponential smoothing, so the result doesn't depend on how time is split into frames.
        // With both times at 0.1 the share is about 0.63, and a value going from 0 to 10 reaches
        // 6.3. Without a damp time the value is set directly, which also avoids dividing by zero.
        float share = dampTime > 0 ? 1 - MathF.Exp(-deltaTime / dampTime) : 1;
        // Starts from the stored value and covers just part of the distance, so callers repeat
        // this each frame.
        SetFloat(name, float.Lerp(GetFloat(name), value, share));
    }

    public override void SetTrigger(string name) => Animator.Trigger(name);
    public override void ResetTrigger(string name) => Animator.ResetTrigger(name);
    public override bool GetBool(string name) => Animator.GetBool(name);
    /// <summary>
    /// Reads the value as a float and cuts off the fraction: 2.9 gives 2 and -2.9 gives -2.
    /// </summary>
    public override int GetInteger(string name) => (int)Animator.GetFloat(name);
    public override float GetFloat(string name) => Animator.GetFloat(name);
    /// <summary>
    /// An empty name stands for no next state; GetAnimatorTransitionInfo relies on the same rule.
    /// </summary>
    public override bool IsInTransition(int layerIndex) => Animator.Next(layerIndex).Name != "";

    /// <summary>Also true for the state that the animator is changing to.</summary>
    public override bool IsPlayingAnimation(string animStateName) =>
        ownAnimator.Alive is { } playing && (playing.Current().Name == animStateName || playing.Next().Name == animStateName);

    /// <summary>
    /// The names of the clips, which can differ from those of the states that Play expects.
    /// </summary>
    public override string[] GetAnimationNames() => [.. ownAnimator.Alive?.Controller.Alive?.Clips.Select(clip => clip.Name) ?? []];
    public override float GetCurrentNormalizedTime() => Animator.Current().Time;
    public override string GetCurrentStateName() => Animator.Current().Name;
    public override string GetNextStateName() => Animator.Next().Name;

    public override AnimatorState GetCurrentAnimatorStateInfo(int layerIndex) => Animator.Current(layerIndex);
    public override AnimatorState GetNextAnimatorStateInfo(int layerIndex) => Animator.Next(layerIndex);
    public override AnimatorClipInfo[] GetCurrentAnimatorClipInfo(int layerIndex) => ClipsOf(Animator.Current(layerIndex));
    public override AnimatorClipInfo[] GetNextAnimatorClipInfo(int layerIndex) => ClipsOf(Animator.Next(layerIndex));

    public override AnimatorTransition GetAnimatorTransitionInfo(int layerIndex)
    {
        var next = Animator.Next(layerIndex);
        return next.Name == "" ? default : new(Animator.Current(layerIndex).Name, next.Name, next.Weight);
    }

    /// <summary>
    /// Layers are named by their index. The cast turns -1 into 4294967295, so one comparison
    /// rejects negative and too large indexes.
    /// </summary>
    public override string GetLayerName(int layerIndex) => (uint)layerIndex < layerCount ? $"{layerIndex}" : "";

    /// <summary>
    /// The inverse of GetLayerName, so "1" gives 1 if there are two layers. Unknown names,
    /// including the empty one, give -1.
    /// </summary>
    public override int GetLayerIndex(string layerName) =>
        Array.IndexOf([.. Enumerable.Range(0, layerCount).Select(GetLayerName)], layerName);

    public override T? GetBehaviour<T>() where T : class => sceneObject.Find<T>();
    /// <summary>
    /// The search also covers the objects below, so the filter keeps just the components on the
    /// figure's own object.
    /// </summary>
    public override T[] GetBehaviours<T>() =>
        [.. sceneObject.AllBelow<T>(inactive: true).Where(behaviour => behaviour.SceneObject == sceneObject)];

    /// <summary>
    /// The state only decides whether there is a result: if the layer has it, all components of the
    /// object are returned.
    /// </summary>
    public override Component[] GetBehaviours(int fullPathHash, int layerIndex) =>
        Animator.Has(StateOf(fullPathHash), layerIndex) ? GetBehaviours<Component>() : [];

    /// <summary>
    /// A state plays at most one clip, which therefore carries the state's whole weight.
    /// </summary>
    static AnimatorClipInfo[] ClipsOf(AnimatorState state) => state.Clip.Alive is { } clip ? [new(clip, state.Weight)] : [];

    /// <summary>
    /// Converts seconds to a fraction of the state's length. The result isn't clamped: 3 seconds of
    /// a 2-second state give 1.5.
    /// </summary>
    float ShareOf(string stateName, float seconds)
    {
        float length = Animator.Controller.Alive?.LengthOf(stateName) ?? 0;
        // A missing controller or a length of 0 yields 0, the start of the clip, rather than a
        // division by zero.
        return length > 0 ? seconds / length : 0;
    }
}
