using Skeln.Map;

namespace Testing;

/// <summary>Long sessions on the map must not leak.</summary>
public sealed class MapEnduranceTests
{
    [Fact, Trait("Long", "yes")]
    public void Visits_to_the_map_and_jumps_leave_no_objects_behind() => Play.AtStage(9, game =>
    {
        // A leak grows with each visit, so a difference of a few is fine.
        const int few = 8;
        const long littleMemory = 2_500_000;

        VisitMap();
        var before = Census();
        for (int i = 0; i < 3; i++) VisitMap();
        var after = Census();

        Assert.InRange(after.Objects - before.Objects, int.MinValue, few);
        Assert.InRange(after.Timers - before.Timers, int.MinValue, few);
        Assert.InRange(after.Callbacks - before.Callbacks, int.MinValue, few);
        Assert.InRange(after.Memory - before.Memory, long.MinValue, littleMemory);

        // Opens the map, jumps to the same places each time, and returns to the road.
        void VisitMap()
        {
            for (int visit = 0; visit < 5; visit++)
            {
                game.GoToMap();
                var home = LPlayer.I.GetMainCityPosition();
                var random = new Random(1);
                for (int jump = 0; jump < 15; jump++)
                {
                    RMap.JumpIntoTargetPosition(home.X + random.Next(-400, 400), home.Z + random.Next(-400, 400), null, forceMoving: false);
                    game.Seconds(.8f);
                }

                RMap.FlyTo(home);
                game.Seconds(.8f);
                game.Click("Menu/Train");
                game.Seconds(1);
            }
        }

        (int Objects, int Timers, int Callbacks, long Memory) Census()
        {
            game.Seconds(20);
            game.Recorder.Clear();
            return (Count(MapMgr.MapRoot!), NTimer.Count, FrameUpdateMgr.HandlerCount, GC.GetTotalMemory(forceFullCollection: true));
        }
    });

    [Fact]
    public void After_a_thousand_marches_and_fights_all_is_as_after_the_first() => Play.AtStage(9, game =>
    {
        // Forgetting one object per group would add 95. Neighbours march as well, and their figures and signs are pooled. How many of them
        // were ever visible at once is a matter of chance, so their objects have a limit of their own.
        const int Group = 10, few = 5, kept = 20, keptOfTroops = 250;

        game.GoToMap();
        var crowd = new MapCrowd(game);
        March(50);
        var before = Census();
        March(950);
        var after = Census();

        Assert.InRange(after.Objects - before.Objects, int.MinValue, kept);
        Assert.InRange(after.TroopObjects - before.TroopObjects, int.MinValue, keptOfTroops);
        Assert.Equal(before.Lines, after.Lines);
        Assert.InRange(after.Timers - before.Timers, int.MinValue, few);
        Assert.InRange(after.Sounds - before.Sounds, int.MinValue, few);

        // Reused lists may still reference the last few groups, with their opponents and the models of both.
        Assert.InRange(crowd.Remembered, 0, 5 * Group);

        void March(int count)
        {
            for (int done = 0; done < count; done += Group)
            {
                crowd.SendTroops(Group, seconds: .5f);
                game.Seconds(.6f);
                crowd.Fight(Group);
                game.Seconds(.2f);
                crowd.SendBattleFrame();
                game.Seconds(.4f);
                crowd.Leave();
                game.Seconds(.2f);
            }
        }

        (int Objects, int TroopObjects, int Lines, int Timers, int Sounds) Census()
        {
            // Wait until the pools have released models that are no longer used.
            game.Seconds(150);
            int sounds = Enum.GetValues<AudioChannelType>().Sum(type => AudioManager.Instance!.Channel(type).Playing.Count);
            int objects = game.CountObjectsExcept(IsTroopObject);
            return (objects, game.ObjectCount - objects, MarchLineManager.I.MarchLineCount, NTimer.Count, sounds);
        }
    });

    /// <summary>
    /// Whether a node belongs to an existing entity, or is a pooled figure or sign. Anything that an entity has left behind isn't.
    /// </summary>
    static bool IsTroopObject(SceneObject node) =>
        node.Name is "Figure(Clone)" or "ui4109Widgets(Clone)"
        || (long.TryParse(node.Name, out long id) && RMapEntityManager.I.GetEntity(id) != null);

    /// <summary>Leaves out clouds, whose number varies.</summary>
    static int Count(SceneObject root) => root.Find<MapCloud>() != null ? 0 : 1 + root.Children.Sum(Count);
}
