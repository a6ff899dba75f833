namespace Client.Tests;

/// <summary>Components that work by themselves, as soon as a template carries them.</summary>
public sealed class SmallComponentTests
{
    [Fact]
    public void Things_of_the_world_move_by_themselves() => Stage.Run(() =>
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
            </node>
            """);
        SceneObject dust = root.Child("MarchEffect"), flames = root.Child("Convoy_speedup_02"), rider = root.Child("Rider");

        Stage.Pass(.25f);
        Assert.Equal((false, true), (dust.Active, flames.Active));
        Assert.Equal(2, root.Get<SpriteRenderer>("Rope").Values.GetFloat("_Clip"), .2f);
        var top = root.Child("Top").Transform.Euler;
        Assert.Equal(30, top.X, .1f);
        Assert.InRange(top.Y, 20, 30);

        root.Get<Animator>("Figure").Play("march");
        Stage.Pass(.25f);
        Assert.Equal((true, false), (dust.Active, flames.Active));
        Assert.Equal(3, dust.Get<ParticleSystem>("effect(1)/Particle System (4)").StartSpeed);
        root.Child("Figure").Active = false;
        Assert.False(dust.Active);

        Assert.True(rider.Active);
        Stage.Pass(.6f);
        Assert.Equal((false, null), (rider.Active, rider.Parent));
    });

    [Theory]
    [InlineData(0, 300, 180, 250)]
    [InlineData(300, 0, 90, 250)]
    [InlineData(-300, 0, 270, 250)]
    public void An_arrow_reaches_the_rim_of_its_target(float x, float y, float turn, float length) => WindowStage.Run(_ =>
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
    public void A_star_is_won_or_not() => WindowStage.Run(_ =>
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
        Assert.Equal((true, false), (root.Child("Won").Active, root.Child("Open").Active));
    });

    static SceneObject Load(string xml)
    {
        AddedContent.Add("Test/it.xml", xml);
        return Content.Load<SceneObject>("Test/it")!.Clone();
    }
}
