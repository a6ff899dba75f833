namespace Client.Tests;

/// <summary>Components that need no code besides the template they are in.</summary>
public sealed class SmallComponentTests
{
    [Fact]
    public void World_objects_animate_by_themselves() => Stage.Run(() =>
    {
        var root = Load("""
            <node>
              <node name="Figure">
                <Animator start="stand">
                  <clip name="stand" length="1"><scale keys="0: 1 | 1: 1"/><event at="0" call="OnAnimationEvent" with="stand|1"/></clip>
                  <state name="stand"/> <state name="march"/>
                  <clip name="march" length="1" loop="yes"><scale keys="0: 1 | 1: 1"/></clip>
                </Animator>
                <AnimationEventHandler/> <TroopUnitMove State="march" EffectSpeed="3"/> <ConvoyFlames State="stand"/>
              </node>
              <node name="MarchEffect" active="no">
                <node name="effect(1)"><particles name="Particle System (4)" sprite="fx/smoke"/></node>
              </node>
              <node name="Convoy_speedup_02" active="no"/>
              <sprite name="Rope" sprite="fx/smoke"><LoopClip renderer="." from="1" to="3" speed="2"/></sprite>
              <node name="Top" rot="30 0 0"><Rotate/></node>
              <node name="Rider"><AutoUnmountActor aliveDuration="1"/></node>
              <node name="Nail" pos="1 0 0"><StaticLocalObject/></node>
              <sprite name="Face"><ActorSpriteAnim><groups renderer="." sprites="fx/smoke, fx/coin"/></ActorSpriteAnim></sprite>
            </node>
            """);
        var dust = root.Child("MarchEffect");
        var flames = root.Child("Convoy_speedup_02");
        var rider = root.Child("Rider");

        Stage.Pass(.25f);
        Assert.False(dust.Active);
        Assert.True(flames.Active);
        Assert.Equal(2, root.Get<SpriteRenderer>("Rope").Values.GetFloat("_Clip"), .2f);
        var top = root.Child("Top").Transform.Euler;
        Assert.Equal(30, top.X, .1f);
        Assert.InRange(top.Y, 20, 30);

        root.Get<Animator>("Figure").Play("march");
        Stage.Pass(.25f);
        Assert.True(dust.Active);
        Assert.False(flames.Active);
        Assert.Equal(3, dust.Get<ParticleSystem>("effect(1)/Particle System (4)").StartSpeed);
        root.Child("Figure").Active = false;
        Assert.False(dust.Active);

        var nail = root.Child("Nail").Transform;
        var face = root.Get<SpriteRenderer>("Face");
        nail.LocalPosition = nail.LocalScale = new(9);
        var faces = face.SceneObject.Get<Skeln.Act.ActorSpriteAnim>();
        faces.SetSpriteGroup(0, 1);
        faces.SetSpriteGroup(0, 2);
        faces.SetSpriteGroup(1, 0);
        Stage.Step();
        Assert.Equal((new(1, 0, 0), Vector3.One), (nail.LocalPosition, nail.LocalScale));
        Assert.Equal(ResourceMgr.LoadSprite("Art/fx/coin"), face.Picture);

        Assert.True(rider.Active);
        Stage.Pass(.6f);
        Assert.False(rider.Active);
        Assert.Null(rider.Parent);
    });

    [Theory]
    [InlineData(0, 300, 180, 250)]
    [InlineData(300, 0, 90, 250)]
    [InlineData(-300, 0, 270, 250)]
    public void An_arrow_reaches_the_edge_of_its_target(float x, float y, float turn, float length) => WindowStage.Run(_ =>
    {
        var root = Load($"""
            <window><node name="Ring">
              <node name="Target" at="center {x} {y}" size="100"/>
              <node name="Arrow" at="center" size="20"><ArrowController target="../Target"/></node>
            </node></window>
            """);
        Stage.Step(2);

        var arrow = root.Child("Ring/Arrow").RectTransform;
        Assert.Equal(new(20, length), arrow.Rect.Size);
        Assert.Equal(turn, arrow.LocalEuler.Z, .01f);
    });

    [Fact]
    public void A_toggle_shows_either_the_won_or_the_open_star() => WindowStage.Run(_ =>
    {
        var root = Load("""
            <window>
              <node name="Won" active="no"/> <node name="Open"/>
              <toggle name="Switch" changed="StarActiveBehaviour.SetGoActive">
                <StarActiveBehaviour GoActive="/Won" UnActive="/Open"/>
              </toggle>
            </window>
            """);
        root.Get<Toggle>("Switch").On = true;
        Assert.True(root.Child("Won").Active);
        Assert.False(root.Child("Open").Active);
    });

    [Theory]
    [InlineData(1080, 5)]
    [InlineData(886, 0)]
    public void On_a_tall_phone_the_merge_area_is_centred(int width, float x) => WindowStage.Run(stage =>
    {
        stage.Resize(width, 1920);
        var area = Load("""<node><node name="Area" pos="5 0 0"/><MergeAreaOffset _mergeAreaTran="Area"/></node>""").Child("Area");
        Assert.Equal(x, area.Transform.Position.X);
    });

    /// <summary>The texture has red and green above blue and yellow. The clip uses the lower half.</summary>
    [Fact]
    public void A_baked_clip_advances_with_the_clock() => Stage.Run(() =>
    {
        var sheet = new Texture(2, 2) { Smooth = false };
        sheet.SetPixels([0, 0, 255, 255, 255, 255, 0, 255, 255, 0, 0, 255, 0, 255, 0, 255]);
        Look();
        var baked = Sheet(0, new(Shader.Find("Effects/Frames")!) { MainTexture = sheet, TextureScale = new(.5f) }).Add<BakeAnim>();
        baked.speed = 1;
        baked.anim = [new() { name = "wave", index = 2, length = 2 }];

        baked.PlayAnim("wave");
        baked.PlayAnim("unknown");
        Assert.Equal(["0000FF", "FFFF00", "0000FF"], Colors());
        baked.ChangeSpeed(0);
        Assert.Equal(["FFFF00", "FFFF00", "FFFF00"], Colors());
        baked.PlayFrame(baked.anim[0], -2);
        Assert.Equal("0000FF", Colors()[0]);

        static string[] Colors() => [.. Enumerable.Range(0, 3).Select(_ =>
        {
            Stage.Pass(.5f);
            string color = Snapshot.OfScreen()[Screen.Width / 2, Screen.Height / 2];
            Stage.Pass(.5f);
            return color;
        })];
    }, window: true);

    /// <summary>Two sheets stand side by side, at a quarter and at half of the camera's far distance.</summary>
    [Fact]
    public void Image_effects_can_read_the_depth_of_the_scene() => Stage.Run(() =>
    {
        var depths = new Material(Shader.Find("Shaders/SwitchShader")!);
        depths.Values.Set("_Strength", 1);
        var camera = Look();
        camera.SceneObject.Add<EnableCameraDepth>();
        camera.Rendered = (picture, screen) =>
        {
            depths.Values.Set("_Tex", Shader.Global.GetTexture("_CameraDepthTexture"));
            picture.CopyTo(screen, depths);
        };
        Sheet(-2.5f, new(Shader.Find("Unlit/Color")!)).Transform.Position -= new Vector3(1, 0, 0);
        Sheet(0, new(Shader.Find("Unlit/Color")!)).Transform.Position += new Vector3(1, 0, 0);
        Stage.Step(2);

        var seen = Snapshot.OfScreen();
        Vector3[] places = [new(-.5f, 0, 0), new(.5f, 0, 0), new(0, 2, 0)];
        Assert.Equal(["40", "80", "FF"], places.Select(place => seen[camera.WorldToScreen(place).XY][..2]));
    }, window: true);

    [Fact]
    public void A_patched_component_receives_the_values_of_its_template() => Stage.Run(() =>
    {
        var root = Load("""
            <node>
              <MonoBridge>
                <data><intValues Keys="speed,size" Values="3 4"/> <objectValues Keys="aim" Values="Aim"/></data>
              </MonoBridge>
              <node name="Aim"/>
            </node>
            """);

        var bridge = root.Get<MonoBridge>();
        Assert.Equal((3, 4), (bridge.GetValue<int>("speed"), bridge.GetValue<int>("size")));
        Assert.Same(root.Child("Aim"), bridge.GetValue<EngineObject>("aim"));
    });

    /// <summary>A camera that sees from five units in front of the origin to five behind it, and four units up and down.</summary>
    static Camera Look()
    {
        var camera = new SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        camera.Transform.Position = new(0, 0, -5);
        camera.Orthographic = true;
        camera.HalfHeight = 4;
        camera.Near = 0;
        camera.Far = 10;
        return camera;
    }

    /// <summary>A sheet two units wide and high.</summary>
    static SceneObject Sheet(float z, Material material)
    {
        var sheet = new SceneObject("Sheet");
        sheet.Transform.Position = new(0, 0, z);
        var renderer = sheet.Add<MeshRenderer>();
        renderer.Material = material;
        renderer.Mesh = new("Sheet")
        {
            Vertices = [new(-1, -1, 0), new(-1, 1, 0), new(1, 1, 0), new(1, -1, 0)],
            Uv = [default, new(0, 1), new(1, 1), new(1, 0)],
            Triangles = [0, 1, 2, 0, 2, 3],
        };
        return sheet;
    }

    static SceneObject Load(string xml)
    {
        AddedContent.Add("Test/it.xml", xml);
        return Content.Load<SceneObject>("Test/it")!.Clone();
    }
}
