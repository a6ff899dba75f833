using Game.Effect;
using static Game.Effect.TSEffect1;
using static Game.Effect.TSEffect1.FlyEnum;

namespace Dizi.Tests;

public class EffectTests
{
    readonly List<Vector3> arrivals = [];
    int ends;

    [Theory]
    [InlineData(LINE)]
    [InlineData(CURVE)]
    [InlineData(FIXHEITHTCURVE)]
    [InlineData(ANIMATIONCURVE)]
    [InlineData(BEZIER)]
    [InlineData(EJECTION)]
    public void Every_projectile_arrives_even_if_its_target_moves_or_is_destroyed(FlyEnum type) => WindowStage.Run(_ =>
    {
        var effect = Effect(type);
        effect.animationCurve = new(new(0, 0), new(1, 1));
        Action<SceneObject>[] moves = [_ => { }, target => target.Transform.Position += new Vector3(0, 0, .1f), target => target.Destroy()];
        foreach (var move in moves)
        {
            var target = At(new(6, 0, 0));
            Launch(effect, target);
            for (float time = 0; time < 3 && effect.SceneObject.Active; time += Stage.FrameTime)
            {
                if (target != null) move(target);
                Stage.Step();
            }

            if (target != null && type != ANIMATIONCURVE)
                Assert.InRange(Vector3.Distance(arrivals[^1], target.Transform.Position), 0, .4f);
        }

        Assert.Equal((3, 3), (arrivals.Count, ends));
    });

    [Fact]
    public void An_arc_is_highest_in_its_middle() => WindowStage.Run(_ =>
    {
        var effect = Effect(FIXHEITHTCURVE);
        effect.FixHeightCurve_Height = -3;
        Launch(effect, At(new(10, 0, 0)));
        Stage.Pass(.5f);

        Assert.Equal(0, Vector3.Distance(new(5, 3, 0), effect.Transform.Position), tolerance: .01f);
    });

    [Theory]
    [InlineData(new[] { -.5f, .5f, -1.5f, 1.5f })]
    [InlineData(new[] { 0f, -1, 1, -2, 2, -3, 3 })]
    public void A_fan_opens_evenly_and_closes_again(float[] steps) => WindowStage.Run(_ =>
    {
        var effect = Effect(LINE);
        effect.MTList = [.. steps.Select(_ => new MoveTranInfo { tran = new SceneObject("part", effect.SceneObject).Transform })];
        Launch(effect, At(new(0, 0, 30)));
        Stage.Pass(1);
        var angles = effect.MTList.Select(part =>
            MathF.Round(float.RadiansToDegrees(MathF.Atan2(part.tran!.Position.X, part.tran.Position.Z))));
        Assert.Equal(steps.Select(step => step * effect.StartAngle), angles);

        Stage.Pass(1.2f);
        Assert.Equal(1, ends);
        Assert.All(effect.MTList, part => Assert.Equal(default, part.tran!.LocalPosition));
    });

    [Fact]
    public void A_rebounding_effect_notifies_its_owner_at_the_target_and_ends_at_its_source() => WindowStage.Run(_ =>
    {
        var effect = Effect(LINE);
        effect.IsRebound = true;
        effect.Src = At(new(-1, 0, 0));
        Launch(effect, At(new(3, 0, 0)));
        Stage.Pass(2);

        Assert.Equal([new(3, 0, 0)], arrivals);
        Assert.Equal((1, new Vector3(-1, 0, 0)), (ends, effect.Transform.Position));
    });

    [Fact]
    public void A_bouncing_effect_shows_a_follow_up_at_each_target() => WindowStage.Run(_ =>
    {
        var effect = Effect(EJECTION);
        List<TSEffect1> followUps = [];
        Vector3[] stops = [new(1, 0, 0), new(1, 0, 2), new(4, 0, 2)];
        effect.RelationEffectId = 1;
        effect.MTList = [.. stops.Select(stop => new MoveTranInfo { tran = At(stop).Transform })];
        effect.EffectRelation.SetRelationObjAction((_, _) =>
        {
            followUps.Add(Effect(LINE));
            effect.EffectRelation.SetRelationObj(followUps[^1], priority: 0);
        });
        Launch(effect, target: null);
        Stage.Pass(2);

        Assert.Equal(stops, followUps.Where(followUp => followUp.SceneObject.Active).Select(followUp => followUp.Transform.Position));
        Assert.Equal((1, 1), (arrivals.Count, ends));
    });

    [Fact]
    public void Beams_and_orbiting_effects_stay_with_their_units() => WindowStage.Run(_ =>
    {
        var beam = Effect(Beam);
        var orbit = Effect(CIRCLE);
        var unit = At(new(3, 0, 0));
        var line = new SceneObject("line", beam.SceneObject).Add<LineRenderer>();
        beam.GoBeamLineRendererTemplate = [line.SceneObject];
        orbit.Src = unit;
        Launch(beam, unit);
        Launch(orbit, target: null);
        unit.Transform.Position = new(9, 0, 9);
        Stage.Pass(3);

        Assert.Equal([default, unit.Transform.Position], line.Points.ToArray());
        Assert.Equal(orbit.CircleRadius, Vector2.Distance(orbit.Transform.Position.XZ, new(9, 9)), tolerance: .001f);
        Assert.Equal(0, ends);
    });

    [Theory]
    [InlineData(false)] // fades after its time
    [InlineData(true)] // fades after its hit
    public void An_effect_fades_out_and_is_fully_visible_when_reused(bool flies) => WindowStage.Run(_ =>
    {
        var effect = Effect(LINE);
        var particles = effect.SceneObject.Add<ParticleSystem>();
        var target = flies ? At(new(20, 0, 0)) : null;
        effect.IsFly = flies;
        effect.IsAutoDestory = !flies;
        effect.AutoDestoryTime = 2;
        effect.DelayDestoryTime = .5f;
        effect.particle_arr = [particles];
        Launch(effect, target);
        Stage.Pass(2.2f);
        Assert.False(particles.Emitting);
        Assert.Equal(0, ends);

        Stage.Pass(.5f);
        Assert.False(effect.SceneObject.Active);
        Assert.Equal(1, ends);

        Launch(effect, target);
        Assert.True(particles.Emitting && particles.IsPlaying);
    });

    [Fact]
    public void An_effect_hides_the_parts_that_its_template_lists_for_the_quality_tier() => WindowStage.Run(_ =>
    {
        var effect = Effect(LINE);
        var glow = new SceneObject("glow", effect.SceneObject);
        effect.SceneObject.Add<AtomEffect>().effectQualitySetting.effectQualityList =
            [new() { GameQualityLevel = 4 }, new() { GameQualityLevel = 0, visibleObjectList = [glow] }];

        Assert.Equal([false, true], new[] { 0, 4 }.Select(tier =>
        {
            GameQuality.SetQuality(tier);
            effect.EffectActiveControl.ShowObjActivity(false);
            effect.EffectActiveControl.ShowObjActivity(true);
            return glow.Active;
        }));
    });

    [Fact]
    public void When_there_are_too_many_follow_ups_the_least_important_one_is_dropped() => WindowStage.Run(_ =>
    {
        var shown = Enumerable.Range(0, 20).Select(i => Shown(priority: i == 7 ? 1 : 5)).ToArray();
        Assert.All(shown, relation => Assert.True(EffectNumLimit.CheckShowRelationEffect(1, relation)));

        Assert.False(EffectNumLimit.CheckShowRelationEffect(2, Shown(priority: 1)));
        Assert.True(EffectNumLimit.CheckShowRelationEffect(2, Shown(priority: 2)));
        Assert.Same(shown[7], Assert.Single(shown, relation => !relation.IsActive()));

        static TSEffectRelation Shown(int priority)
        {
            var relation = Effect(LINE).EffectRelation;
            relation.SetRelationObj(Effect(LINE), priority);
            relation.RelationObjShowActivity(true);
            return relation;
        }
    });

    [Theory]
    [InlineData(1234.4f, new[] { 1f, 2, 3, 5 })]
    [InlineData(-.257f, new[] { 2f, 6, 10 })]
    [InlineData(1, new[] { 1f })]
    public void A_damage_number_is_written_into_its_material(float damage, float[] glyphs) => Stage.Run(() =>
    {
        var particle = new SceneObject("number").Add<ParticleSystem>();
        particle.Material = new(Shader.Find("Sprites/Default")!);
        particle.SceneObject.Add<DamShowController>().SetValue(damage, 1, 0, 0, size: 1);
        var values = particle.OwnMaterial().Values;

        Assert.Equal(glyphs, Enumerable.Range(1, (int)values.GetFloat("_Len")).Reverse().Select(place => values.GetFloat($"_v{place}")));
    });

    static SceneObject At(Vector3 place)
    {
        var thing = new SceneObject("unit");
        thing.Transform.Position = place;
        return thing;
    }

    static TSEffect1 Effect(FlyEnum type)
    {
        var effect = new SceneObject("effect").Add<TSEffect1>();
        effect.IsFly = true;
        effect.FlyType = type;
        effect.FlySpeed = 10;
        effect.MaxCollideDis = 0;
        return effect;
    }

    void Launch(TSEffect1 effect, SceneObject? target)
    {
        effect.Target = target;
        effect.Transform.Position = default;
        effect.EffectActiveControl.ShowObjActivity(true);
        effect.EffectMoveEndCallBack.SetMoveEndCallBack((_, _, _) => arrivals.Add(effect.Transform.Position), null, null);
        effect.EffectDestroyCallBack.SetDestroyCallBack((_, _) => ends++, null);
        effect.Init();
    }
}
