using G4;
using Skeln.Act;
using Skeln.Act.Test;

namespace Client.Tests;

/// <summary>The effects and sounds of fights on the map.</summary>
public sealed class ActTests
{
    const string Filter = "Assets/Res/Combat/Data/ActFilter.asset", Tracks = "Assets/Res/Track/track_assets.asset",
        Effect = "Effects/hit_hero.template";

    /// <summary>A template with a looping animation and one for its end.</summary>
    const string Flag = """
        <node layer="UI"><Animator start="Wave">
          <clip name="Wave" length="1" loop="yes"><scale keys="0: 1 | 1: 1"/></clip> <clip name="End"><scale keys="0: 1 | 1: 0"/></clip>
          <state name="Wave"/> <state name="End"/>
        </Animator></node>
        """;

    static int ShownEffects => EffectMgr.EffectRoot!.Children.Count(effect => effect.Active);

    [Fact]
    public void Every_act_that_the_tables_name_can_be_shown() => WindowStage.Run(_ =>
    {
        Start();
        Assert.Empty(TableSet.Current.All<CSkillActList>().Select(act => act.Name).Except(ActMgr.AllActSetNames));
        Assert.All(TableSet.Current.All<CBattleSkill>(), skill => Assert.NotNull(TableSet.Current.Find<CSkillActList>(skill.SkillAct)));

        var properties = ResourceMgr.LoadResource<ActAssetFilter>(Filter)!.assets.SelectMany(set => set.AllActData)
            .Select(act => act.Properties).ToArray();
        Assert.Empty(properties.Select(values => values.GetValueOrDefault("template", Effect)).Where(path => !ResourceMgr.Exists(path)));
        Assert.All(properties.Select(values => values.GetValueOrDefault("track_id", "StraightLine")), track =>
            Assert.NotNull(TrackMgr.GetTrack(track)));
        Assert.All(properties.Select(values => values.GetValueOrDefault("asset_name")).OfType<string>(), timeline =>
            Assert.Subset(
                ActMgr.AllActSetNames.ToHashSet(),
                ResourceMgr.LoadResource<SkillTimeline>($"Assets/Res/Combat/Data/{timeline}.asset")!.actSets.Select(item => item.actSetData)
                    .ToHashSet()));
    });

    [Fact]
    public void A_timeline_starts_its_sets_in_order_of_time_one_per_frame() => WindowStage.Run(_ =>
    {
        Start();
        AddedContent.Add("Assets/Res/Combat/Data/Salvo.xml", """
            <SkillTimeline>
              <actSets actSetData="call" time=".5">
                <externalArgs name="who" value="nobody"/><externalArgs name="who" value="second"/>
              </actSets>
              <actSets actSetData="call" time=".5"/>
              <actSets actSetData="call"><externalArgs name="who" value="first"/></actSets>
              <actSets actSetData="call" enable="no"><externalArgs name="who" value="silent"/></actSets>
            </SkillTimeline>
            """);
        List<string> heard = [];
        ActMgr.Init(Filter, (who, _, _) => heard.Add(who));
        Add("call", new ActData { type = nameof(ActSound), RawProperties = "soundCfgId=#who" });
        Add("salvo", new ActData { type = nameof(ActActSetTimeline), RawProperties = "asset_name=Salvo" });
        ActMgr.StartActSet("salvo", "a", new Dictionary<string, string> { ["who"] = "caller" });

        List<int> counts = [];
        for (int frame = 0; frame < 5; frame++)
        {
            ActMgr.Update(.25f);
            counts.Add(heard.Count);
        }

        Assert.Equal([1, 1, 2, 3, 3], counts);
        Assert.Equal(["first", "second", "caller"], heard);
        Assert.Equal(0, ActMgr.RunningCount);
    });

    [Fact]
    public void An_effect_appears_and_disappears_on_time() => WindowStage.Run(_ =>
    {
        Start();
        Add("test", new ActData { type = nameof(ActEffect), RawStartTime = "#blow,.5", RawProperties = $"template={Effect} | time=1" });
        Assert.False(ActMgr.StartActSet("unknown", "a", new Dictionary<string, string>()));
        Assert.True(ActMgr.StartActSet("test", "a", new Dictionary<string, string> { ["blow"] = "1" }));

        List<int> shown = [];
        for (int i = 0; i < 4; i++)
        {
            ActMgr.Update(.8f);
            shown.Add(ShownEffects);
        }

        Assert.Equal([0, 1, 1, 0], shown);
        Assert.Equal(0, ActMgr.RunningCount);
    });

    [Fact]
    public void An_act_bound_to_an_event_starts_each_time_the_event_is_triggered() => WindowStage.Run(_ =>
    {
        Start();
        string effect = $"template={Effect} | time=#long";
        Add("test",
            new ActData { type = nameof(ActEffect), RawStartTime = "struck", RawProperties = effect },
            new ActData { type = nameof(ActEffect), Enable = false, RawProperties = effect });
        ActMgr.StartActSet("test", "a", new Dictionary<string, string> { ["long"] = "1" });
        ActMgr.Update(9);
        Assert.Equal((0, 1), (ShownEffects, ActMgr.RunningCount));

        ActMgr.SetTriggerEventMaxCount("a", "struck", 2);
        ActMgr.TriggerEvent("a", "struck");
        ActMgr.TriggerEvent("a", "missed");
        ActMgr.TriggerEvent("a", "struck", new Dictionary<string, string> { ["long"] = "3" });
        Assert.Equal(2, ShownEffects);

        ActMgr.Update(2);
        Assert.Equal((1, 1), (ShownEffects, ActMgr.RunningCount));
        ActMgr.Update(2);
        Assert.Equal((0, 0), (ShownEffects, ActMgr.RunningCount));
    });

    [Fact]
    public void A_new_set_under_the_same_key_cancels_the_one_before() => WindowStage.Run(_ =>
    {
        Start();
        string lasting = $"template={Effect} | time=9";
        Add("first",
            new ActData { type = nameof(ActEffect), RawProperties = lasting, StopWhenCancel = true },
            new ActData { type = nameof(ActEffect), RawProperties = lasting },
            new ActData { type = nameof(ActEffect), RawProperties = lasting, RawStartTime = "1" },
            new ActData { type = nameof(ActEffect), RawProperties = lasting, RawStartTime = "1", CreateWhenCanceled = true });
        Add("second");
        ActMgr.StartActSet("first", "a", new Dictionary<string, string>());
        ActMgr.Update(.1f);
        Assert.Equal(2, ShownEffects);

        ActMgr.StartActSet("second", "a", new Dictionary<string, string>());
        Assert.Equal(1, ShownEffects);
        ActMgr.Update(2);
        Assert.Equal(2, ShownEffects);
    });

    [Fact]
    public void A_shot_flies_in_an_arc_from_one_actor_to_the_other() => WindowStage.Run(_ =>
    {
        Start();
        ActorMgr.CreateActor("from", "", isAsync: false, useCache: false).Position = new(10, 0, 0);
        ActorMgr.CreateActor("to", "", isAsync: false, useCache: false).Position = new(20, 0, 4);
        Add("shot", new ActData
        {
            type = nameof(ActTrackEffect),
            RawProperties = $"template={Effect} | time=2 | track_ids=Arch | track_random_offset=true | start_actor_id=#source "
                + "| target_actor=#target",
        });
        ActMgr.StartActSet("shot", "a", new Dictionary<string, string> { ["source"] = "from", ["target"] = "to" });
        var shot = Assert.Single(EffectMgr.EffectRoot!.Children).Transform;
        Assert.Equal(new(10, 0, 0), shot.Position);

        ActMgr.Update(1);
        Assert.Equal((15, 2), (shot.Position.X, shot.Position.Z));
        Assert.InRange(shot.Position.Y, .5f, 1.5f);
        Assert.True(shot.Forward.X > .8f);
    });

    [Fact]
    public void A_scene_object_flies_along_the_ground_and_stays_where_it_arrives() => WindowStage.Run(_ =>
    {
        Start();
        var banner = new SceneObject("Banner").Transform;
        Show(nameof(ActTrackEffect), "ref_template=Banner | time=1 | track_id=Lob | is_on_ground=true | target_pos=10,5,0");

        ActMgr.Update(.5f);
        Assert.Equal(new(5, 0, 0), banner.Position);
        ActMgr.Update(.5f);
        Assert.Equal((new(10, 5, 0), 0), (banner.Position, ActMgr.RunningCount));
        Assert.True(banner.SceneObject.Active);
    });

    /// <summary>
    /// The giant has twice the normal size. Their hand is 2 units beside them and 4 above the ground, with a ring 2 above that, and they
    /// walk 5 units to the side.
    /// </summary>
    [Theory]
    [InlineData("offset_pos=1,1,0", "4 6 0")]
    [InlineData("offset_pos=1,1,0 | is_on_ground=true", "4 0 0")]
    [InlineData("offset_pos=1,1,0 | is_attach=true", "9 6 0")]
    [InlineData("offset_pos=1,1,0 | is_child=true", "9 6 0")]
    [InlineData("bone=Hand/Ring", "2 6 0")]
    [InlineData("bone=Tail", "0 0 0")]
    [InlineData("bind_bone=true", "")]
    [InlineData("bone=Wound | bind_bone=true", "0 0 0")]
    [InlineData("target_actor=nobody", "")]
    [InlineData("target_actor= | is_attach=true", "")]
    [InlineData("target_actor= | target_pos=7,1,0 | offset_pos=1,1,0", "8 2 0")]
    [InlineData("is_enable=false", "")]
    public void An_effect_is_placed_according_to_its_options(string options, string expected) => WindowStage.Run(_ =>
    {
        Start();
        var giant = Giant();
        string[] defaults = [$"template={Effect}", "time=9", "target_actor=giant", "bone=Hand"];
        var others = defaults.Where(option => !options.Contains(option.Split('=')[0] + "="));
        Show(nameof(ActEffect), string.Join(" | ", others.Append(options)));
        giant.Position = new(5, 0, 0);
        ActMgr.Update(.1f);

        var effect = EffectMgr.EffectRoot!.AllBelow<Transform>().Concat(giant.Model!.AllBelow<Transform>())
            .FirstOrDefault(node => node.SceneObject.Name.StartsWith("hit_hero"));
        Assert.Equal(expected, effect == null ? "" : $"{effect.Position.X} {effect.Position.Y} {effect.Position.Z}");
    });

    [Theory]
    [InlineData(nameof(ActEffect), 0)]
    [InlineData(nameof(ActAreaEffect), 90)]
    public void An_effect_on_a_bone_rotates_with_it_and_only_an_area_effect_applies_its_own_angle(
        string type, float turn) => WindowStage.Run(_ =>
    {
        Start();
        var hand = Giant().Model!.Child("Hand");
        Show(type, $"template={Effect} | bone=Hand | is_attach=true | offset_degree=90 | target_actor=giant");
        ActMgr.Update(.1f);

        Assert.Equal(turn, hand.Children[^1].Transform.LocalEuler.Y, 2f);
    });

    [Fact]
    public void The_arguments_of_an_event_choose_the_target_of_an_area_effect() => WindowStage.Run(_ =>
    {
        Start();
        Giant().Position = new(5, 0, 0);
        Add("struck", new ActData
        {
            type = nameof(ActAreaEffect), RawStartTime = "blow", RawProperties = $"template={Effect} | target_actor=nobody | actor=#victim",
        });
        ActMgr.StartActSet("struck", "a", new Dictionary<string, string>());
        ActMgr.TriggerEvent("a", "blow", new Dictionary<string, string> { ["victim"] = "giant" });

        Assert.Equal(new(5, 0, 0), Shown().Position);
    });

    /// <summary>The fights of the stages share these templates.</summary>
    [Theory]
    [InlineData("time=1")]
    [InlineData("time=1 | target_actor=giant | bone=Hand | is_attach=true")]
    public void An_effect_doesnt_modify_its_template(string options) => WindowStage.Run(_ =>
    {
        Start();
        Giant();
        Show(nameof(ActEffect), $"template={Effect} | scale=3,3,3 | offset_degree=90 | {options}");
        ActMgr.Update(1);

        var next = ResourceMgr.LoadSceneObject(Effect)!.Transform;
        Assert.Equal((Vector3.One, Quaternion.Identity), (next.LocalScale, next.LocalRotation));
    });

    [Fact]
    public void An_area_effect_follows_its_bone_and_plays_its_end_effect_where_it_began() => WindowStage.Run(_ =>
    {
        Start();
        var giant = Giant();
        Show(nameof(ActAreaEffect), $"template={Effect} | end_effect=Effects/field_puff.template | time=1 | target_actor=giant |"
            + "bone=Hand | is_only_attach_pos=true | is_on_ground=true");
        giant.Position = new(5, 0, 0);
        ActMgr.Update(.5f);
        Assert.Equal(new(7, 0, 0), Shown().Position);

        ActMgr.Update(.5f);
        Assert.StartsWith("field_puff", Shown().SceneObject.Name);
        Assert.Equal(new(2, 0, 0), Shown().Position);
        Stage.Pass(5.1f);
        Assert.Equal(0, ShownEffects);
    });

    [Fact]
    public void An_effect_plays_its_end_animation_before_it_disappears() => WindowStage.Run(_ =>
    {
        Start();
        AddedContent.Add("Effects/flag.xml", Flag);
        Show(nameof(ActEffect), $"template=Effects/flag.template | time=1 | has_end_ani=true | fade_away={Effect}");
        ActMgr.Update(1);
        Assert.Equal(0, ActMgr.RunningCount);

        Stage.Pass(.5f);
        Assert.Equal(("End", 0), (Shown().SceneObject.Get<Animator>().Current().Name, Shown().SceneObject.Layer));
        Stage.Pass(5);
        Assert.Equal(0, ShownEffects);
    });

    [Fact]
    public void A_bolt_jumps_between_two_actors_unless_the_game_is_paused() => WindowStage.Run(_ =>
    {
        Start();
        ActorMgr.CreateActor("from", "", isAsync: false, useCache: false).Position = new(1, 0, 0);
        ActorMgr.CreateActor("to", "", isAsync: false, useCache: false).Position = new(5, 0, 0);
        Show(nameof(ActLightningChain), "asset_path=Assets/q5/Res/Effect/template/lightning.template | live_time=1 | start_actor=from |"
            + "target_actor=to | start_offset=0,0,1 | displacement=2");
        var bolt = Shown().SceneObject.Get<LineRenderer>();
        var first = Next();
        Assert.Equal((5, new(1, 1, 1), new(5, 1, 0)), (first.Length, first[0], first[^1]));

        Clock.Scale = 0;
        Assert.Equal(first, Next());
        Clock.Scale = 1;
        Assert.NotEqual(first, Next());
        ActMgr.Update(1);
        Assert.Equal((0, 0), (ShownEffects, ActMgr.RunningCount));

        Vector3[] Next()
        {
            Stage.Step();
            return [.. bolt.Points];
        }
    });

    [Fact]
    public void An_actor_plays_a_state_to_its_end() => WindowStage.Run(_ =>
    {
        Start();
        AddedContent.Add("Models/flag.xml", Flag);
        var flag = ActorMgr.CreateActor("flag", "Models/flag.template", isAsync: false, useCache: false);
        Stage.Pass(2);
        Show(nameof(ActAnimation), "target_actor=flag | name=End");

        Stage.Step();
        ActMgr.Update(Stage.FrameTime);
        Assert.True(flag.IsPlayingAnimation("End"));
        Assert.Equal(1, ActMgr.RunningCount);
        Stage.Pass(1.1f);
        ActMgr.Update(Stage.FrameTime);
        Assert.Equal(0, ActMgr.RunningCount);
    });

    [Theory]
    [InlineData(0, 0, 0, 0)]
    [InlineData(5, 0, 90, 0)]
    [InlineData(-5, 5, 270, -45)]
    public void The_eyes_of_an_actor_follow_a_point(float x, float y, float yaw, float pitch) => WindowStage.Run(_ =>
    {
        AddedContent.Add("Models/watcher.xml", """
            <node><Animator start="Calm">
              <clip name="Calm"><scale keys="0: 1"/></clip> <state name="Calm"/> <state name="Look" clip="Calm" layer="1"/>
            </Animator></node>
            """);
        Start();
        var watcher = ActorMgr.CreateActor("watcher", "Models/watcher.template", isAsync: false, useCache: false);
        watcher.SetLookAtPosition(new(x, y, x == 0 ? 5 : 0));

        var animator = watcher.Model!.Get<Animator>();
        Assert.Equal((yaw, pitch), (animator.GetFloat("LookAtYaw"), animator.GetFloat("LookAtPitch")), Near);
    });

    [Theory]
    [InlineData(1, 0)]
    [InlineData(.51f, 1)]
    [InlineData(.5f, 2)]
    [InlineData(0, 4)]
    public void The_number_of_fallen_figures_matches_the_losses_of_a_troop(float strength, int fallen) => WindowStage.Run(_ =>
    {
        Start();
        var troop = new Troop(7, new SceneObject("Figures"));
        troop.CreateTroop(1005001, [10001, 20001, 30001, 40001], "mine", dragonLevel: 0);
        troop.CheckSoldierDead(strength);
        Assert.Equal(fallen, troop.GetAllSoldiers().Count(soldier => soldier.IsDead));

        troop.Restore();
        Assert.DoesNotContain(troop.GetAllSoldiers(), soldier => soldier.IsDead);
    });

    [Fact]
    public void Own_soldiers_look_by_their_evolution_and_others_by_their_level() => WindowStage.Run(_ =>
    {
        LEvolution.I.InitData([new() { soldierType = 1, evoLv = 4 }]);
        Assert.Equal("archer2", SoldierHelper.GenerateDisplaySoldierInfo(10001, 0, isOwn: true).path);
        Assert.Equal("archer1", SoldierHelper.GenerateDisplaySoldierInfo(10001, 0, isOwn: false).path);
        Assert.Equal("shield1", SoldierHelper.GenerateDisplaySoldierInfo(40030, 0, isOwn: true).path);
        Assert.Equal("shield3", SoldierHelper.GenerateDisplaySoldierInfo(40030, 0, isOwn: false).path);
    });

    /// <summary>Up to level of detail 1, there are sets of slots for one soldier and for three; above it, only one for two.</summary>
    [Theory]
    [InlineData(0, 1, 1)]
    [InlineData(1, 2, 3)]
    [InlineData(1, 9, 3)]
    [InlineData(2, 1, 2)]
    [InlineData(7, 9, 2)]
    public void A_formation_chooses_its_slots_by_lod_and_number_of_soldiers(int lod, int soldiers, int places) => Stage.Run(() =>
    {
        Slots[] sets = [new() { lod = 1, soldiers = [default] }, new() { lod = 1, soldiers = [default, default, default] },
            new() { soldiers = [default, default] }];
        Assert.Equal(places, new Formation { slots = [.. sets] }.FindSlots(lod, soldiers).soldiers.Count);
    });

    /// <summary>Anything that can't be shown logs an error.</summary>
    [Fact]
    public void The_act_stage_steps_through_all_sets_and_timelines() => Stage.Run(() =>
    {
        var game = new GameDriver();
        Startup.ShowStandalone("ActStage");
        game.Frames(2);
        string first = game.Text("Title/Text");
        HashSet<string> shown = [];
        while (shown.Add(game.Text("Title/Text")))
        {
            game.Seconds(.3f);
            game.Type("n");
        }

        Assert.Equal(first, game.Text("Title/Text"));
        Assert.Superset(new HashSet<string> { "arrow", "wall_volley", "WallShots", "FowlerShots" }, shown);
        game.Type("f");
        game.Seconds(.5f);
        Tour.Add("act-stage");
        Assert.True(ActMgr.RunningCount > 2);

        // A click on a troop lets one of its archers shoot at another troop.
        game.Seconds(5);
        Assert.Equal(0, ActMgr.RunningCount);
        game.Click("Troops/1/1/Touch");
        game.Seconds(.5f);
        Tour.Add("act-stage-kind");
        Assert.Equal(1, ActMgr.RunningCount);

        var troops = Scenes.Find("Troops")!.Get<TroopController>();
        Assert.Equal(2.8f, ActorMgr.GetActor("2")!.Position.X);
        troops.Transform.Position = new(5, 0, 5);
        troops.MoveToViewCenter();
        troops.NormalizeName();
        Assert.True(troops.Transform.Position.Length() < .01f);
        Assert.Equal(["Troops-0", "Troops-1"], troops.SceneObject.Children.Select(child => child.Name));
    }, window: true);

    static bool Near((float, float) a, (float, float) b) => MathF.Abs(a.Item1 - b.Item1) < .01f && MathF.Abs(a.Item2 - b.Item2) < .01f;

    static void Start()
    {
        ActMgr.DeInit();
        EffectMgr.DeInit();
        ActorMgr.DeInit();
        ActorMgr.Init();
        EffectMgr.Init();
        TrackMgr.Init(Tracks);
        ActMgr.Init(Filter, (_, _, _) => { });
    }

    static Actor Giant()
    {
        var giant = ActorMgr.CreateActor("giant", "", isAsync: false, useCache: false);
        giant.Scale = new(2);
        var hand = new SceneObject("Hand", giant.Model);
        hand.Transform.LocalPosition = new(1, 2, 0);
        new SceneObject("Ring", hand).Transform.LocalPosition = new(0, 1, 0);
        new SceneObject("Wound", giant.Model).Active = false;
        return giant;
    }

    static Transform Shown() => Assert.Single(EffectMgr.EffectRoot!.Children, effect => effect.Active).Transform;

    static void Show(string type, string properties)
    {
        Add("shown", new ActData { type = type, RawProperties = properties });
        ActMgr.StartActSet("shown", "a", new Dictionary<string, string>());
    }

    static void Add(string name, params List<ActData> acts) => ActMgr.Add(new ActSetData { Name = name, AllActData = acts });
}
