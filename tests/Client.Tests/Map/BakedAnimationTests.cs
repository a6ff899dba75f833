/*
 * Checks the playback of baked animations: the state machine, the shaders and bones it feeds, the
 * wrapper that hides which animator is in use, and the list of baked figures. Each test runs
 * inside Stage.Run, where time passes only when the test steps the host or updates an animator by
 * hand. Most of them build their data with Figure, whose numbers are chosen so that clip, frame
 * and kind of shader can be read back from a result. Steps moves the clock and then the machine.
 * The curtain tests use a loaded template instead, to cover the wrapper around an ordinary
 * animator. Some settings are global to the animation classes, so a test that changes one puts it
 * back.
 */
using Skeln.Map;

namespace Client.Tests;

/// <summary>A figure that stands, walks and falls. Each clip lasts a second and has eleven frames.</summary>
public class BakedAnimationTests
{
    /// <summary>
    /// The time between two frames of a clip: eleven frames leave ten gaps in one second.
    /// </summary>
    const float Frame = .1f;

    [Fact]
    public void A_clip_loops_or_holds_its_end_and_fires_its_events_once_per_loop() => Stage.Run(() =>
    {
        var machine = new CustomAnimationStateMachine(Figure());
        List<string> heard = [];
        machine.RegisterAnimationEventCallback((name, text) => heard.Add(name + text), null, null);

        // The event lies at 0.55 s. Twelve steps reach 1.2 s and pass it once; ten more reach 2.2
        // s and pass it again at 1.55 s, but not yet at 2.55 s.
        machine.Play("walk");
        Steps(machine, 12);
        Assert.Equal(["step!"], heard);
        Steps(machine, 10);
        Assert.Equal(["step!", "step!"], heard);

        // This clip doesn't loop, so after three seconds it still shows frame 10, the last one
        // counted from 0, and its time stays at 1 instead of growing.
        machine.Play("lie");
        Steps(machine, 30);
        Assert.Equal((10, 1f), (machine.currentState!.currentFrame, machine.currentState.currentTime));

        // An unknown name is reported as an error and leaves the current state alone.
        machine.Play("dance");
        Assert.Equal(["animation state dance not found!"], Stage.TakeErrors());
        Assert.Equal("lie", machine.currentState.name);
    });

    [Theory]
    [InlineData("go", true, "walk")]
    [InlineData("speed", 3f, "walk")]
    [InlineData("speed", 2f, "stand")] // not above the limit
    [InlineData("steps", 2, "walk")]
    [InlineData("steps", 3, "stand")]
    [InlineData("go", 1, "stand")] // of another type
    [InlineData("nothing", true, "stand")]
    public void A_parameter_value_triggers_a_transition_to_another_state(string name, object value, string expected) => Stage.Run(() =>
    {
        var machine = new CustomAnimationStateMachine(Figure());
        // The type of the boxed value picks the setter. The case "go" with 1 therefore calls
        // SetInteger on a Bool parameter, which must not fulfil the condition.
        if (value is bool flag) machine.SetBool(name, flag);
        if (value is float number) machine.SetFloat(name, number);
        if (value is int whole) machine.SetInteger(name, whole);
        // One step is enough, because these transitions have neither an exit time nor a blend
        // duration.
        Steps(machine, 1);

        Assert.Equal(expected, machine.currentState!.name);
    });

    [Fact]
    public void A_trigger_is_consumed_by_the_transition_it_starts() => Stage.Run(() =>
    {
        var machine = new CustomAnimationStateMachine(Figure());
        machine.SetTrigger("hit");
        // The flag is already clear before the first step: the current state has a transition for
        // this trigger and uses it up when it is set. The new state is checked after the step.
        Assert.False(machine.GetActiveParameter("hit")!.defaultBool);
        Steps(machine, 1);
        Assert.Equal("fall", machine.currentState!.name);

        // This state ignores the trigger, and is only left when its clip ends.
        machine.SetTrigger("hit");
        // The trigger stays set here because the only way out of "fall" has no condition, just an
        // exit time of 0.95.
        Assert.True(machine.GetActiveParameter("hit")!.defaultBool);
        // Thirteen steps last 1.3 s, well past that exit time. The result must be "stand", so the
        // trigger set during the fall may not start a second one.
        Steps(machine, 13);
        Assert.Equal("stand", machine.currentState.name);
    });

    [Fact]
    public void A_request_during_a_blend_waits_for_it_or_interrupts_it() => Stage.Run(() =>
    {
        var machine = new CustomAnimationStateMachine(Figure(blends: true));
        // The blend lasts three frames, so one step brings its ratio to 1/3. Until it ends, the
        // old state remains current and the target is the next state.
        machine.PlayInFixedTime("walk", 0, 3 * Frame);
        Steps(machine, 1);
        Assert.Equal(("stand", "walk"), (machine.currentState!.name, machine.nextState!.name));
        Assert.Equal(1 / 3f, machine.normalizedDurationRatio, .001f);

        // If several requests wait, the last one wins.
        machine.Play("fall");
        machine.Play("lie");
        // The blend needs two more of these eight steps. "fall" would still be playing after the
        // remaining six, so finding "lie" shows that the earlier request was replaced.
        Steps(machine, 8);
        Assert.Equal("lie", machine.currentState.name);
        Assert.False(machine.IsInTransitionDuration);

        machine.interruptionType = InterruptionType.PlayNextAnimationImmediatly;
        machine.PlayInFixedTime("walk", 0, 5 * Frame);
        // No step follows this call: with this interruption type and no blend time, the switch has
        // to be complete when the call returns.
        machine.PlayInFixedTime("stand", 0, 0);
        Assert.Equal("stand", machine.currentState.name);
        Assert.False(machine.IsInTransitionDuration);

        // A waiting request is dropped when a later one doesn't wait.
        machine.interruptionType = InterruptionType.WaitUntilFinishTransition;
        machine.PlayInFixedTime("walk", 0, 5 * Frame);
        machine.Play("lie");
        machine.Play("stand");
        machine.PlayInFixedTime("walk", 0, Frame);
        // Eight steps outlast the five-frame blend. A "lie" still waiting would have started by
        // now and would have stayed, since no transition leads out of it.
        Steps(machine, 8);
        Assert.Equal("walk", machine.currentState.name);
        // Returns to "stand", which the next check expects as the state the blend starts from.
        machine.Play("stand");
        Steps(machine, 3);

        // Disabling blending cancels the current transition.
        machine.PlayInFixedTime("walk", 0, 5 * Frame);
        // Cancelling keeps the state the blend came from, not its target, and clears the next
        // state.
        Assert.True(machine.Update(GlobalAnimationBlendingState.DisableAnimationBlending));
        Assert.Equal(("stand", null), (machine.currentState.name, machine.nextState));
        Assert.True(machine.Update(GlobalAnimationBlendingState.Off));
    });

    [Fact]
    public void A_request_without_a_blend_time_ends_a_running_blend_and_restarts_its_state() => Stage.Run(() =>
    {
        var machine = new CustomAnimationStateMachine(Figure());
        var (stand, walk) = (machine.GetState("stand")!, machine.GetState("walk")!);
        // The updater is driven directly here, so its handling of SetState is seen without the
        // machine's own requests in between.
        var updater = new CustomAnimatorBlendStateTransitionUpdater(stand);
        updater.SetState(walk, 0, 5 * Frame, 0, InterruptionType.WaitUntilFinishTransition);
        Assert.True(updater.IsInTransition);
        Assert.Equal(stand, updater.currentState);
        Assert.Equal(walk, updater.nextState);
        // The same target without a blend time isn't held back by WaitUntilFinishTransition. It
        // ends the blend at once and makes the target current.
        updater.SetState(walk, 0, 0, 0, InterruptionType.WaitUntilFinishTransition);
        Assert.False(updater.IsInTransition);
        Assert.Equal(walk, updater.currentState);

        // Lets the state run for a while first; otherwise a time of 0 after the next SetState
        // wouldn't prove a restart.
        Host.Step(3 * Frame);
        updater.Update(1, machine);
        Assert.True(walk.currentTime > 0);
        updater.SetState(walk, 0, 0, 0, InterruptionType.WaitUntilFinishTransition);
        Assert.False(updater.IsInTransition);
        Assert.Equal(0f, walk.currentTime);
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)] // materials of its own
    public void Shaders_receive_the_frames_to_read_and_attached_objects_follow(bool ownMaterials) => Stage.Run(() =>
    {
        // The figure stays inactive until its parts, the flag and the data are in place, so that
        // all of them are there when it is first switched on.
        var figure = new SceneObject("Figure") { Active = false };
        var hand = new SceneObject("Hand", figure);
        var skin = Part(RendererShaderType.SkinShader);
        var rigid = Part(RendererShaderType.RigidShader);
        var shared = skin.Material;
        var wrapper = figure.Add<AnimatorWrapper>();
        wrapper.useCustomAnimator = true;
        wrapper.SetAnimationData(Figure(blends: true, ownMaterials), "here");
        figure.Active = true;
        var animator = (CustomAnimator)wrapper.animator!;
        // With materials of its own the renderer must get another material object. Without them
        // the shared one must stay, and the values go to the renderer instead.
        Assert.Equal(!ownMaterials, ReferenceEquals(shared, skin.Material));

        // Both steps add up to 0.55 s, the middle between frames 5 and 6, so rounding can't change
        // the frame that is read.
        Host.Step(5.5f * Frame / 2);
        Host.Step(5.5f * Frame / 2);
        // Z holds the current frame and Y the start of its clip: 100 for skin and 900 for rigid
        // parts, as Figure sets them for "stand". X and W belong to the next clip and are 0
        // without a blend.
        Assert.Equal((new Vector4(0, 100, 5, 0), new Vector4(0, 900, 5, 0)), (FramesOf(skin), FramesOf(rigid)));
        Assert.Equal(new(5, 0, 0), hand.Transform.LocalPosition);

        // Halfway from standing to walking, whose bones are one unit higher.
        animator.CrossFadeInFixedTime(AnimationName.Hash("walk"), 4 * Frame, fixedTimeOffset: 2.5f * Frame);
        // Two of four blend frames give a ratio of 0.5. "stand" is now at 0.75 s, frame 7, and
        // "walk" at 0.25 + 0.2 = 0.45 s, frame 4 of the clip starting at 200. The hand's height is
        // halfway between 0 and 1.
        Host.Step(2 * Frame);
        Assert.Equal(new Vector4(4, 100, 7, 200), FramesOf(skin));
        Assert.Equal(.5f, Values(skin).GetFloat("_BlendParams"), .001f);
        Assert.Equal(.5f, hand.Transform.LocalPosition.Y, .001f);

        AnimatorWrapper.SetGlobalAnimationBlendingState(GlobalAnimationBlendingState.DisableAnimationBlending);
        Host.Step(Frame);
        // The setting is static and would reach other figures, so it is switched back right after
        // the one step that needs it.
        AnimatorWrapper.SetGlobalAnimationBlendingState(GlobalAnimationBlendingState.Off);
        Assert.Equal(0, skin.Material!.Values.GetFloat("ENABLE_SKIN_ANIM_BLENDING"));

        // The custom animator answers these members with a default value and an error for each.
        // The errors are expected in the order of the calls, so the asserts can't be swapped
        // freely.
        Assert.Equal((default, ""), (wrapper.velocity, wrapper.GetLayerName(0)));
        Assert.Null(wrapper.GetBehaviour<AnimatorWrapper>());
        Assert.Equal(["velocity: not implemented", "GetLayerName: not implemented", "GetBehaviour: not implemented"], Stage.TakeErrors());

        MeshRenderer Part(RendererShaderType shader)
        {
            var part = new SceneObject($"{shader}", figure);
            // The tag decides which of the clip's two offsets the part receives, the one for skin
            // or the one for rigid parts.
            part.Add<RendererTag>().shaderType = shader;
            var renderer = part.Add<MeshRenderer>();
            renderer.Material = new(Shader.Find("Gridwright/Color")!);
            return renderer;
        }

        // Follows the place the animator writes to: the part's own material if it has one, else
        // the values kept by the renderer.
        ShaderValues Values(MeshRenderer renderer) => ownMaterials ? renderer.Material!.Values : renderer.Values;
        Vector4 FramesOf(MeshRenderer renderer) => Values(renderer).GetVector("_AnimationParams");
    });

    [Fact]
    public void A_figure_with_bones_is_moved_by_its_own_animator() => Stage.Run(() =>
    {
        var curtain = Content.Load<SceneObject>("Assets/q5/Q5R7/Res/UI/Panel/Samples/Curtain.template")!.Clone();
        // The flag useCustomAnimator isn't set, so the wrapper works with the Animator found on
        // the same object, and the cast to HostAnimator below holds.
        var animator = curtain.FindBelow<Animator>()!.SceneObject.Add<AnimatorWrapper>().animator!;
        // Starts 0.1 s into a clip of 0.4 s, hence the normalized time of 0.25. The update by 0
        // applies the request without moving the time on.
        animator.PlayInFixedTime(AnimationName.Hash("go"), fixedTime: .1f);
        ((HostAnimator)animator).UpdateAnimator(0);

        Assert.Equal(("go", .25f), (animator.GetCurrentStateName(), animator.GetCurrentNormalizedTime()));
        Assert.True(animator.IsPlayingAnimation("go"));
        Assert.False(animator.HasState(0, AnimationName.Hash("dance")));
        Assert.Contains("come", animator.GetAnimationNames());
        curtain.DestroyNow();
    });

    /// <summary>The curtain opens in 0.6 seconds and closes in 0.4.</summary>
    [Fact]
    public void An_animator_reports_its_blended_clips_and_its_behaviours() => Stage.Run(() =>
    {
        var curtain = Content.Load<SceneObject>("Assets/q5/Q5R7/Res/UI/Panel/Samples/Curtain.template")!.Clone();
        var figure = curtain.FindBelow<Animator>()!.SceneObject;
        var wrapper = figure.Add<AnimatorWrapper>();
        wrapper.Play("come");
        wrapper.UpdateAnimator(.3f);
        Assert.Equal([("come", 1f)], Mixed(wrapper.GetCurrentAnimatorClipInfo(0)));
        Assert.Equal((0, default), (wrapper.GetNextAnimatorClipInfoCount(0), wrapper.GetAnimatorTransitionInfo(0)));

        wrapper.CrossFadeInFixedTime("go", .2f);
        wrapper.UpdateAnimator(.05f);
        // The list starts with a foreign entry to show that the call replaces the content instead
        // of adding to it.
        List<AnimatorClipInfo> next = [new(null!, 5)];
        wrapper.GetNextAnimatorClipInfo(0, next);
        // After 0.05 of 0.2 s the new clip weighs 0.25 and the old one the remaining 0.75.
        Assert.Equal([("go", .25f)], Mixed(next));
        Assert.Equal([("come", .75f)], Mixed(wrapper.GetCurrentAnimatorClipInfo(0)));
        var way = wrapper.GetAnimatorTransitionInfo(0);
        Assert.Equal(("come", "go", .25f), (way.from, way.to, MathF.Round(way.normalizedTime, 3)));

        // The single layer is named "0". An index out of range gives an empty name, and an unknown
        // name gives -1.
        Assert.Equal(
            ("0", "", 0, -1), (wrapper.GetLayerName(0), wrapper.GetLayerName(1), wrapper.GetLayerIndex("0"), wrapper.GetLayerIndex("1")));
        Assert.Same(wrapper, wrapper.GetBehaviour<AnimatorWrapper>());
        Assert.Contains(wrapper, wrapper.GetBehaviours(AnimationName.Hash("go"), 0));
        Assert.Empty(wrapper.GetBehaviours(AnimationName.Hash("dance"), 0));

        // The value approaches its target exponentially. With equal damp and delta time it covers
        // 1 - 1/e of the way from 0 to 10, which is 6.32.
        wrapper.SetFloat("speed", 10, dampTime: 1, deltaTime: 1);
        Assert.Equal(6.32f, wrapper.GetFloat("speed"), .01f);

        // Hiding the figure resets its state, unless the wrapper is told to keep it.
        wrapper.keepAnimatorControllerStateOnDisable = true;
        wrapper.Play("go");
        // Makes "go" the current state before the figure is hidden; a reset is then visible as a
        // return to "come".
        wrapper.UpdateAnimator(0);
        Hide();
        Assert.Equal("go", wrapper.GetCurrentStateName());
        wrapper.keepAnimatorControllerStateOnDisable = false;
        Hide();
        Assert.Equal("come", wrapper.GetCurrentStateName());

        // An animator of another type stays uninitialized until it gets its data.
        var before = wrapper.animator;
        // The first call asks for the type already in use and must keep the same animator object.
        wrapper.InitInEditor(useCustomAnimator: false, figure);
        Assert.Same(before, wrapper.animator);
        wrapper.InitInEditor(useCustomAnimator: true, figure);
        Assert.False(wrapper.isInitialized);
        curtain.DestroyNow();

        void Hide()
        {
            figure.Active = false;
            figure.Active = true;
        }

        // Weights are rounded to three decimals so that the tuples can be compared exactly.
        static IEnumerable<(string, float)> Mixed(IEnumerable<AnimatorClipInfo> clips) =>
            clips.Select(known => (known.clip.Name, MathF.Round(known.weight, 3)));
    });

    [Fact]
    public void Bones_are_found_by_name_and_share_one_root() => Stage.Run(() =>
    {
        var hip = new SceneObject("Hip");
        var leg = new SceneObject("Leg", hip);
        var arm = new SceneObject("Arm", hip);
        var bones = new BoneManager();
        bones.AddBone(leg.Transform);
        bones.AddBone(arm.Transform);
        // The hip was never added. It is found as the common parent of the two bones.
        Assert.Equal("Hip", bones.GetRootBoneName());

        // A second bone of the same name is ignored: the count stays 2 and the name still leads to
        // the first transform. The hip has no index, as it is only the root.
        bones.AddBone(new SceneObject("Leg").Transform, Matrix4x4.Identity);
        Assert.Equal((2, leg.Transform, -1), (bones.boneCount, bones.GetBoneTransform("Leg"), bones.GetBoneIndex(hip.Transform)));
        // The first pose is accepted, although the ignored duplicate came with another one. A
        // different pose for the same bone is then refused and changes nothing, and an unknown
        // bone gets the identity.
        Assert.True(bones.AddBindPose([leg.Transform], [Matrix4x4.Identity * 2], check: true));
        Assert.False(bones.AddBindPose([leg.Transform], [Matrix4x4.Identity * 3], check: true));
        Assert.Equal((Matrix4x4.Identity * 2, Matrix4x4.Identity), (bones.GetBindPose("Leg"), bones.GetBindPose("Tail")));
    });

    [Fact]
    public void Baked_figures_have_a_template_path_and_a_texture() => Stage.Run(() =>
    {
        // The empty name is in the list on purpose: it must give no path, just like "b", which
        // isn't listed.
        ReadList(folder: "Baked", names: ["a", ""]);
        Assert.Equal(("Baked/a_baked/a.template", null, null), (
            BakedAnimationDataManager.GetBakedTemplatePath("a"), BakedAnimationDataManager.GetBakedTemplatePath("b"),
            BakedAnimationDataManager.GetBakedTemplatePath("")));

        // Three and six pixels make nine, which fit into 4 x 4 but not into 2 x 2. The second
        // result equals the length of the first array.
        BakedAnimationDataManager.CreateTexture("a", new Color[3], new Color[6]);
        Assert.Equal((4, 3), (BakedAnimationDataManager.GetTexture("a", out int rigid)!.Width, rigid));
        Assert.Throws<ArgumentException>(() => BakedAnimationDataManager.CreateTexture("a", [], []));
        BakedAnimationDataManager.Uninit();
        Assert.Null(BakedAnimationDataManager.GetTexture("a", out _));
    });

    /// <summary>The map's settings name the file, which is read as soon as they are set.</summary>
    static void ReadList(string folder, string[] names)
    {
        string path = Path.Combine(Folders.Data, "baked.bytes");
        File.WriteAllBytes(path, MapStream.Write(s =>
        {
            // The stream holds bare values without names, so they must be written in exactly this
            // order. The test only looks at the folder and the names; the others fill their
            // places.
            int unused = 0, version = 2;
            bool yes = true;
            string[] others = [];
            s.Value(ref unused);
            s.Value(ref version);
            s.Flag(ref yes);
            s.Texts(ref others);
            s.Text(ref folder);
            s.Texts(ref names);
            s.Flag(ref yes);
        }));

        // Starts from the real settings and replaces just the path, so the map module finds
        // everything else it reads. The file has to be written before InitEditor.
        var settings = JsonHelper.ParseObject(Content.Read(MapDef.MAP_CONFIG_RES));
        settings["baked_anim_data_path"] = path;
        MapModule.InitEditor(new(settings, new MapPluginTests.DiskResourceMgr(), new DummyTouchManagerImpl()));
    }

    /// <summary>
    /// Builds four states, one per clip, whose numbers follow from the clip's index i: skin data
    /// starts at 100 * (i + 1), rigid data at 900 + i, bone data at 11 * i. For "walk" that is 200,
    /// 901 and 11.
    /// </summary>
    static BakedAnimationData Figure(bool blends = false, bool ownMaterials = false)
    {
        // The order matters: the first two clips loop, the others hold their end, and the states
        // below refer to clips by index.
        string[] clips = ["stand", "walk", "fall", "lie"];
        // The hand's 44 positions encode their origin, X being the frame and Y the clip. Entry 27,
        // for example, is (5, 2, 0): frame 5 of "fall". "lie" has no transitions, so it is only
        // left by a request.
        return new()
        {
            useAnimationBlending = blends,
            useSRPBatcher = ownMaterials,
            animationInfo = [.. clips.Select((name, i) => new AnimationInfo(1, 11, 1, i < 2, 100 * (i + 1), 900 + i, 11 * i, "", name))],
            animationStateInfo =
            [
                State(0, [
                    To("walk", new AnimationTransitionConditionInfo(TransitionConditionMode.If, "go", 0)),
                    To("walk", new AnimationTransitionConditionInfo(TransitionConditionMode.Greater, "speed", 2)),
                    To("walk", new AnimationTransitionConditionInfo(TransitionConditionMode.Equals, "steps", 2)),
                    To("fall", new AnimationTransitionConditionInfo(TransitionConditionMode.If, "hit", 0)),
                ]),
                State(1, [], new AnimationEventInfo("step", "!", 0, 0, .55f)),
                State(2, [To("stand") with { fromStateName = "fall", hasExitTime = true, exitTime = .95f }]),
                State(3, []),
            ],
            parameterInfo =
            [
                new("go", AnimationParameterType.Bool), new("speed", AnimationParameterType.Float),
                new("steps", AnimationParameterType.Int), new("hit", AnimationParameterType.Trigger),
            ],
            cpuDrivenCustomBoneNames = ["Hand"],
            cpuDrivenCustomBoneTranslations = [.. Enumerable.Range(0, 44).Select(i => new Vector3(i % 11, i / 11, 0))],
            cpuDrivenCustomBoneRotations = [.. Enumerable.Repeat(Quaternion.Identity, 44)],
        };

        AnimationStateInfo State(int clip, AnimationTransitionInfo[] ways, params AnimationEventInfo[] events) =>
            new(clips[clip], clip, ways, events, new());

        // A way out of "stand" that needs no exit time and doesn't blend. The one out of "fall"
        // overrides the start and the exit time.
        static AnimationTransitionInfo To(string state, params AnimationTransitionConditionInfo[] conditions) =>
            new("stand", state, conditions, hasExitTime: false, 0, fixedDuration: true, 0, 0);
    }

    static void Steps(CustomAnimationStateMachine machine, int frames)
    {
        for (int i = 0; i < frames; i++)
        {
            // The clock must move first, because the machine reads the time that has passed. Off
            // doesn't stop blends that the data allows.
            Host.Step(Frame);
            machine.Update(GlobalAnimationBlendingState.Off);
        }
    }
}
