/*
 * Plays a figure whose clips were baked ahead of time, by telling its shaders which frames to show
 * instead of posing a skeleton. OnEnable must come first: it loads the baked data, prepares the
 * materials, creates the state machine and looks up the bones that are moved in code. Each Update
 * then advances the state machine, writes the resulting frame numbers for the visible renderers
 * and places those bones. Play, fade and parameter calls only pass through to the state machine,
 * so their effect shows at a later Update.
 */
namespace Skeln.Map;

/// <summary>
/// Plays the baked clips of a figure: passes the current frames to its shaders, and moves the few bones that other objects are attached to.
/// The game has no baked figures.
/// </summary>
public sealed class CustomAnimator(SceneObject sceneObject) : AnimatorBase(sceneObject)
{
    static readonly ShaderKey animationParamsID = "_AnimationParams", blendParamsID = "_BlendParams";

    /// <summary>
    /// Collected once in OnEnable, so a renderer added below the figure afterwards isn't driven.
    /// </summary>
    RendererEntry[] renderers = [];
    /// <summary>
    /// In the order of the baked bone names, because a bone's index here is also its place within a
    /// frame's block of baked entries.
    /// </summary>
    Transform[] cpuDrivenBones = [];
    /// <summary>
    /// Set just before the state machine is created, so a non-null state machine implies that this
    /// can be read.
    /// </summary>
    BakedAnimationData data = null!;

    /// <summary>Null until <see cref="OnEnable"/> is called.</summary>
    public CustomAnimationStateMachine? statemachine { get; private set; }

    public override float speed { get => Machine.speed; set => Machine.speed = value; }
    public override bool enableAnimationBlending => Machine.enableAnimationBlendingNow;
    public override InterruptionType interruptionType { get => Machine.interruptionType; set => Machine.interruptionType = value; }
    public override int layerCount => 1;
    public override bool isInitialized => statemachine != null;
    public override AnimationParameterInfo[] parameters => Machine.parameters;

    protected override string[] StateNames => Array.ConvertAll(Machine.states, state => state.name);

    /// <summary>
    /// Throws when used too early. Members that must also work before OnEnable read the nullable
    /// property instead.
    /// </summary>
    CustomAnimationStateMachine Machine => statemachine ?? throw new InvalidOperationException($"{sceneObject} has not been enabled yet.");

    /// <summary>Only the first call has an effect.</summary>
    public override void OnEnable()
    {
        // A second run would copy the materials again, lose track of the first copies and restart
        // the animation.
        if (statemachine != null) return;

        data = sceneObject.Get<AnimatorWrapper>().animationData!;
        // Inactive renderers are included because there is no later search; Update checks again
        // each time whether they are active.
        renderers = Array.ConvertAll(sceneObject.AllBelow<RendererTag>(inactive: true), tag =>
            new RendererEntry(tag.SceneObject.Get<MeshRenderer>(), tag.shaderType));
        foreach (var (renderer, _) in renderers) PrepareMaterials(renderer);

        statemachine = new(data);
        cpuDrivenBones = Array.ConvertAll(data.GetCPUDrivenCustomBoneNames(), name => Utils.FindSceneObject(sceneObject, name)!.Transform);
    }

    public override void OnDestroy()
    {
        // Only with the SRP batcher do the materials belong to this figure, as copies made in
        // PrepareMaterials. Otherwise they may be in use elsewhere and must be left alone.
        if (statemachine == null || !data.useSRPBatcher) return;

        foreach (var (renderer, _) in renderers)
            foreach (var material in renderer.Materials) material.Destroy();
    }

    /// <summary>The animation also advances while the figure is out of view, but its shaders and bones aren't updated.</summary>
    public override bool Update(GlobalAnimationBlendingState state)
    {
        if (statemachine is not { } machine) return false;

        // Has to run before the frames are read below, or the shaders would lag one update behind.
        bool hasChanged = machine.Update(state);
        // The check for a next state is what lets FramesFor and MoveBones use it without a null
        // check of their own.
        bool isInTransition = machine is { enableAnimationBlendingNow: true, IsInTransitionDuration: true, nextState: not null };
        bool isSeen = false;
        foreach (var (renderer, shader) in renderers)
        {
            if (!IsVisible(renderer)) continue;

            isSeen = true;
            // Worked out per renderer, since a clip's start in the texture depends on the
            // renderer's shader type.
            var frames = FramesFor(shader, machine, isInTransition);
            // The batcher needs the values in the materials, which is possible because each
            // renderer has its own copies. Without it, they are set on the renderer, so that
            // figures sharing a material can show different frames.
            if (data.useSRPBatcher)
            {
                foreach (var material in renderer.Materials) SetFrames(material.Values, frames);
            }
            else
            {
                SetFrames(renderer.Values, frames);
            }
        }

        // Once per update, however many renderers are visible. While none is, the bones keep their
        // last pose.
        if (isSeen) MoveBones(machine, isInTransition);
        return hasChanged;
    }

    /// <summary>
    /// The layer is ignored here and in the methods below, as a baked figure has just one.
    /// </summary>
    public override void Play(string stateName, int layer = -1, float normalizedTime = 0) => Machine.Play(stateName, normalizedTime);

    /// <summary>
    /// The final 0 is the transition duration, so the change has no fade.
    /// </summary>
    public override void PlayInFixedTime(string stateName, int layer = -1, float fixedTime = 0) =>
        Machine.PlayInFixedTime(stateName, fixedTime, 0);

    /// <summary>
    /// The state machine takes the offset before the duration, the reverse of this signature.
    /// </summary>
    public override void CrossFade(string stateName, float normalizedTransitionDuration, int layer = -1, float normalizedTimeOffset = 0) =>
        Machine.Play(stateName, normalizedTimeOffset, normalizedTransitionDuration);

    public override void CrossFadeInFixedTime(string stateName, float fixedTransitionDuration, int layer = -1, float fixedTimeOffset = 0) =>
        Machine.PlayInFixedTime(stateName, fixedTimeOffset, fixedTransitionDuration);

    public void Pause() => Machine.Pause();
    public void Resume() => Machine.Resume();
    public override void SetBool(string name, bool value) => Machine.SetBool(name, value);
    public override void SetInteger(string name, int value) => Machine.SetInteger(name, value);
    public override void SetFloat(string name, float value) => Machine.SetFloat(name, value);
    public override void SetTrigger(string name) => Machine.SetTrigger(name);
    public override void ResetTrigger(string name) => Machine.ResetTrigger(name);
    public override bool GetBool(string name) => Machine.GetBool(name);
    public override int GetInteger(string name) => Machine.GetInteger(name);
    public override float GetFloat(string name) => Machine.GetFloat(name);
    public override bool IsInTransition(int layerIndex) => Machine.IsInTransitionDuration;
    public override bool IsPlayingAnimation(string animStateName) => statemachine?.IsPlayingAnimation(animStateName) ?? false;
    public override string[] GetAnimationNames() => Machine.GetAnimationNames();
    public override float GetCurrentNormalizedTime() => Machine.currentState?.GetNormalizedCurrentTime() ?? 0;
    public override string GetCurrentStateName() => Machine.currentState?.name ?? "";
    public override string GetNextStateName() => Machine.nextState?.name ?? "";

    /// <summary>
    /// Before OnEnable there is nothing to register with and the callbacks are dropped, so callers
    /// must enable the figure first.
    /// </summary>
    public override void RegisterAnimationEventCallback(
        Action<string, string>? stringEventCallback, Action<string, int>? intEventCallback, Action<string, float>? floatEventCallback) =>
        statemachine?.RegisterAnimationEventCallback(stringEventCallback, intEventCallback, floatEventCallback);

    public override void UnregisterAnimationEventCallback() => statemachine?.UnregisterAnimationEventCallback();
    public override void UnregisterAnimationIntEventCallback() => statemachine?.UnregisterAnimationIntEventCallback();
    public override void UnregisterAnimationFloatEventCallback() => statemachine?.UnregisterAnimationFloatEventCallback();
    public override void UnregisterAnimationStringEventCallback() => statemachine?.UnregisterAnimationStringEventCallback();

    /// <summary>Whether the renderer is active and in the map's viewport. Without a map, all active renderers count as visible.</summary>
    static bool IsVisible(MeshRenderer renderer)
    {
        if (!renderer.IsRunning) return false;
        if (Map.currentMap is not { } map) return true;

        // Compares flat rectangles, so an overlap with the edge of the viewport is enough.
        return Utils.RectOverlap(Utils.BoundsToRect(renderer.Bounds), map.viewport);
    }

    /// <summary>Clamped to the last frame, because a clip may briefly be past its end after a blend.</summary>
    static int FrameOf(CustomAnimationState state) => Math.Min(state.currentFrame, state.animInfo.totalFrames - 1);

    void PrepareMaterials(MeshRenderer renderer)
    {
        // Gives this renderer its own materials, so that writing frames to them doesn't change
        // other figures. OnDestroy has to destroy them.
        if (data.useSRPBatcher)
            renderer.Materials = [.. renderer.Materials.Select(material => new Material(material))];

        foreach (var material in renderer.Materials)
        {
            material.Values.Switch(AnimatorWrapper.BlendingKeyword, data.useAnimationBlending);
            material.Values.Switch("USE_SLERP_BLENDING", data.blendType == AnimationBlendType.Slerp);
        }
    }

    /// <summary>
    /// Returns the next clip's frame, the current clip's start in the texture, the current clip's frame, and the next clip's start. Without
    /// a transition, the values of the next clip are 0.
    /// </summary>
    Vector4 FramesFor(RendererShaderType shader, CustomAnimationStateMachine machine, bool isInTransition)
    {
        var current = machine.currentState!;
        int start = data.GetAnimationOffset(current.animationIndex, shader);
        // A clip that starts at 120 and is at frame 7 gives (0, 120, 7, 0).
        if (!isInTransition) return new(0, start, FrameOf(current), 0);

        int nextStart = data.GetAnimationOffset(machine.nextState!.animationIndex, shader);
        // During a blend the states' own clocks stand still, so both frames come from the blend's
        // timer. With the current clip at 120, frame 12, and the next at 300, frame 3, the result
        // is (3, 120, 12, 300).
        return new(machine.nextStateFrameInTransitionDuration, start, machine.currentStateFrameInTransitionDuration, nextStart);
    }

    void SetFrames(ShaderValues values, Vector4 frames)
    {
        values.Set(animationParamsID, frames);
        // Depends on blending being enabled, not on a running transition, so that the ratio is
        // also written once it has returned to 0. Otherwise the shader would keep the last ratio
        // of the finished blend.
        if (statemachine!.enableAnimationBlendingNow)
            values.Set(blendParamsID, statemachine.normalizedDurationRatio);
    }

    void MoveBones(CustomAnimationStateMachine machine, bool isInTransition)
    {
        var places = data.GetCPUDrivenCustomBoneTranslations();
        var turns = data.GetCPUDrivenCustomBoneRotations();
        var sizes = data.GetCPUDrivenCustomBoneScalings();

        // A share of 0 selects the current clip alone; the next index then equals the start, so
        // that both lookups stay valid.
        float share = isInTransition ? machine.normalizedDurationRatio : 0;
        // The baked entries lie in one flat array, frame after frame. With 2 bones, a clip offset
        // of 40 and frame 5, the first bone is at 40 + 5 * 2 = 50 and the second at 51.
        int start = EntryOf(machine.currentState!);
        int next = isInTransition ? EntryOf(machine.nextState!) : start;
        for (int i = 0; i < cpuDrivenBones.Length; i++)
        {
            var bone = cpuDrivenBones[i];
            bone.LocalPosition = Vector3.Lerp(places[start + i], places[next + i], share);
            bone.LocalRotation = Quaternion.Slerp(turns[start + i], turns[next + i], share);
            // Scales are optional in the baked data; without them the bones keep the scale they
            // have.
            if (sizes.Length > 0) bone.LocalScale = Vector3.Lerp(sizes[start + i], sizes[next + i], share);
        }
    }

    /// <summary>Returns the index of the first bone's entry at the state's current frame.</summary>
    int EntryOf(CustomAnimationState state) =>
        data.GetCPUDrivenAnimationOffset(state.animationIndex) + FrameOf(state) * cpuDrivenBones.Length;

    readonly record struct RendererEntry(MeshRenderer renderer, RendererShaderType shaderType);
}
