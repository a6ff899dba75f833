using G4;
using Skeln.Act;

namespace Client.Tests;

/// <summary>What is seen and heard of a fight on the map.</summary>
public sealed class ActTests
{
    const string Filter = "Assets/Res/Combat/Data/ActFilter.asset", Tracks = "Assets/Res/Track/track_assets.asset",
        Effect = "Effects/hit_hero.template";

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
        Assert.All(properties.SelectMany(values => values.GetValueOrDefault("track_ids", "Arch").Split(';')), track =>
            Assert.NotNull(TrackMgr.GetTrack(track)));
        Assert.All(properties.SelectMany(values => values.GetValueOrDefault("act_sets", "arrow").Split(';')), set =>
            Assert.Contains(set, ActMgr.AllActSetNames));
    });

    [Fact]
    public void An_effect_comes_and_goes_at_its_time() => WindowStage.Run(_ =>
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
    public void A_shot_flies_in_an_arch_from_one_actor_to_the_other() => WindowStage.Run(_ =>
    {
        Start();
        ActorMgr.CreateActor("from", "", isAsync: false, useCache: false).Position = new(10, 0, 0);
        ActorMgr.CreateActor("to", "", isAsync: false, useCache: false).Position = new(20, 0, 4);
        Add("shot", new ActData
        {
            type = nameof(ActTrackEffect),
            RawProperties = $"template={Effect} | time=2 | track_ids=Arch | start_actor_id=#source | target_actor=#target",
        });
        ActMgr.StartActSet("shot", "a", new Dictionary<string, string> { ["source"] = "from", ["target"] = "to" });
        var shot = Assert.Single(EffectMgr.EffectRoot!.Children).Transform;
        Assert.Equal(new(10, 0, 0), shot.Position);

        ActMgr.Update(1);
        Assert.Equal((15, 2), (shot.Position.X, shot.Position.Z));
        Assert.InRange(shot.Position.Y, .5f, 1.5f);
        Assert.True(shot.Forward.X > .8f);
    });

    [Theory]
    [InlineData(1, 0)]
    [InlineData(.51f, 1)]
    [InlineData(.5f, 2)]
    [InlineData(0, 4)]
    public void So_many_figures_fall_as_a_troop_has_lost(float strength, int fallen) => WindowStage.Run(_ =>
    {
        Start();
        var troop = new Troop(7, new SceneObject("Figures"));
        troop.CreateTroop(1005001, [10001, 20001, 30001, 40001], "mine", hasDragon: false);
        troop.CheckSoldierDead(strength);
        Assert.Equal(fallen, troop.GetAllSoldiers().Count(soldier => soldier.IsDead));

        troop.Restore();
        Assert.DoesNotContain(troop.GetAllSoldiers(), soldier => soldier.IsDead);
    });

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

    static void Add(string name, params List<ActData> acts) => ActMgr.Add(new ActSetData { Name = name, AllActData = acts });
}
