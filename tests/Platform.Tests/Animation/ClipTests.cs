/*
 * Tests animation clips and the state machine of Animator on small scenes written as markup. Each
 * test passes its scene and its body to Run, opens the scene, and then advances the time itself,
 * so positions and scales can be compared with exact numbers. The clips "grow" and "slow" are
 * names that the scenes refer to without defining them.
 */
using static Platform.Tests.TestContent;

namespace Platform.Tests;

public class ClipTests
{
    /// <summary>
    /// Rest and Open follow the flag, Hit needs its trigger and a positive life, and Wide comes
    /// after Hit. Open animates Panel instead of the animator's own node, and plays backwards when
    /// it is left.
    /// </summary>
    const string Machine = """
        <node>
          <Animator start="Rest">
            <clip name="slide"><active keys="0: no | .01: yes"/><scale keys="0: 0 | 1: 1" ease="linear"/></clip>
            <clip name="Wide" loop="yes"><scale keys="0: 3 | 1: 3"/></clip>
            <state name="Rest" when="!open"/>
            <state name="Open" when="open" clip="slide" on="Panel" back="yes"/>
            <state name="Hit" when="hit life>0" clip="grow"/>
            <state name="Wide" after="Hit"/>
          </Animator>
          <node name="Panel" active="no"/>
        </node>
        """;

    /// <summary>
    /// The events lie at 0, .4 and .9. In 1.5 seconds a loop passes all three and then the first
    /// two again, while a negative speed meets them in reverse.
    /// </summary>
    [Theory]
    [InlineData(1, "no", "start middle end")]
    [InlineData(-1, "no", "end middle start")]
    [InlineData(1, "yes", "start middle end start middle")]
    public void Events_fire_once_each_in_playing_order(float speed, string loop, string calls) => Run($"""
        <node><Holder/><Animation>
          <clip name="a" like="grow" loop="{loop}"><event at="0" call="Hear" with="start"/><event at=".4" call="Hear" with="middle"/></clip>
        </Animation></node>
        """, () =>
    {
        var thing = Open();
        var state = thing.Get<Animation>().Clips[0];
        state.Clip.AddEvent(.9f, "Hear", "end");
        // Adding the same event twice must still lead to one call.
        state.Clip.AddEvent(.9f, "Hear", "end");
        state.Speed = speed;
        thing.Get<Animation>().Play();
        Stage.Pass(1.5f);

        Assert.Equal(calls, string.Join(' ', thing.Get<Holder>().Calls));
        Assert.Equal(loop == "yes", state.IsPlaying);
    });

    [Fact]
    public void A_clip_based_on_another_is_stretched_and_can_be_posed_manually() => Run("""
        <node><Animation Enabled="no"><clip name="a" like="grow" length="slow"/></Animation></node>
        """, () =>
    {
        // The component is disabled, so the time has to be set and the pose applied by hand. Half
        // a second into the stretched clip, the scale has reached a quarter.
        var clips = Open().Get<Animation>();
        clips.Clips[0].Time = .5f;
        clips.ApplyPose();

        Assert.Equal(.25f, clips.Transform.LocalScale.X);
    });

    [Fact]
    public void A_move_clip_is_relative_to_the_position_of_its_node() => Run("""
        <node>
          <Animation PlayOnEnable="yes"><clip name="hop"><move keys="0: 0 8 | 1: 0 0" ease="linear"/></clip></Animation><node name="Hat"/>
        </node>
        """, () =>
    {
        var thing = Open();
        Host.Step(.25f);
        thing.Transform.Position += new Vector3(0, 100, 0);
        // After a quarter of the second the offset has fallen from 8 to 6, which is added to the
        // new position of 100. At the end it is zero, and the node stays where it was moved.
        Assert.Equal(106, thing.Child("Hat").Transform.Position.Y);

        Stage.Pass(1.1f);
        Assert.Equal(100, thing.Child("Hat").Transform.Position.Y);
    });

    [Fact]
    public void A_flag_opens_a_panel_and_closes_it_again() => Run(Machine, () =>
    {
        var animator = Open().Get<Animator>();
        var panel = animator.SceneObject.Child("Panel");
        animator.SetBool("open", true);
        // Setting the flag changes nothing by itself; the state follows when time passes.
        Assert.Equal("Rest", animator.Current().Name);
        Stage.Pass(1.5f);
        Assert.Equal("Open", animator.Current().Name);
        Assert.True(panel.Active);
        Assert.Equal(1, panel.Transform.LocalScale.X);

        animator.SetBool("open", false);
        Host.Step(.25f);
        // Rest is current at once, although the panel is still closing. Its scale runs back from
        // 1, so .25 seconds later it is .75.
        Assert.Equal("Rest", animator.Current().Name);
        Assert.True(panel.Active);
        Assert.Equal(.75f, panel.Transform.LocalScale.X);
        Stage.Pass(1);
        // Running backwards, the clip passes .01 again, and below that its key says inactive.
        Assert.False(panel.Active);
    });

    [Fact]
    public void Hiding_rewinds_an_animator() => Run(Machine, () =>
    {
        var thing = Open();
        thing.Get<Animator>().SetBool("open", true);
        Stage.Pass(.5f);

        thing.Active = false;
        thing.Active = true;
        // If the flag had survived the hiding, this step would lead back to Open.
        Stage.Step();

        Assert.Equal("Rest", thing.Get<Animator>().Current().Name);
        Assert.False(thing.Child("Panel").Active);
    });

    [Fact]
    public void A_trigger_counts_once_and_the_next_state_follows() => Run(Machine, () =>
    {
        var animator = Open().Get<Animator>();
        Stage.Step();
        animator.SetInt("life", 3);
        animator.Trigger("hit");
        // One step both enters the state and spends its half second there.
        animator.Step(.5f);
        Assert.Equal(("Hit", .5f), (animator.Current().Name, animator.Current().Time));

        Stage.Pass(2);
        // A trigger that stayed set would start Hit again instead of letting Wide follow.
        Assert.Equal("Wide", animator.Current().Name);
        Assert.True(animator.Current().Time > 1);
    });

    [Fact]
    public void A_fade_blends_two_states_and_isnt_interrupted_by_a_flag() => Run(Machine, () =>
    {
        var animator = Open().Get<Animator>();
        animator.Play("Hit", from: .25f);
        // A step of zero enters Hit at .25 without moving on.
        animator.Step(0);
        animator.CrossFade("Wide", .5f);
        animator.Step(.25f);
        // Hit has reached .5 and Wide has a constant scale of 3. Halfway through the fade both
        // count equally, which gives (.5 + 3) / 2 = 1.75.
        Assert.Equal(("Hit", "Wide", 1.75f), (animator.Current().Name, animator.Next().Name, animator.Transform.LocalScale.X));

        Stage.Pass(.5f);
        // The flag is never set, so the condition of Rest holds all the time, and yet the fade
        // must end in Wide.
        Assert.Equal(("Wide", ""), (animator.Current().Name, animator.Next().Name));
    });
}
