using Skeln.Map;

namespace Testing;

/// <summary>The filter that hides types of entities on the map.</summary>
public sealed class FilterTests
{
    const string Cards = "ShowFilter/EntityFilter/Grid";

    static IEnumerable<Entity> Monsters => RMapEntityManager.I.GetEntityModule(MapUnitNpcTroop)!.Entities;

    [Fact]
    public void A_filtered_out_object_type_disappears_with_its_names_and_stays_hidden() => Play.AtStage(20, game =>
    {
        game.GoToMap();
        var home = LPlayer.I.GetMainCityPosition();
        game.Within(10, () => Monsters.Any(HasFigures));
        LookFromAbove(game);
        game.Seconds(1);
        Assert.DoesNotContain(Monsters, HasFigures);
        var handle = game.Node("ShowFilter/EntityFilter/ButtomBtn");
        float closed = handle.Transform.Position.X;
        game.Click(handle);
        game.Seconds(1);
        float open = handle.Transform.Position.X;
        Assert.NotEqual(closed, open);
        Tour.Add("filter-1-all");

        foreach (int kind in (int[])[0, 1]) Switch(kind);
        game.Seconds(.5f);
        Tour.Add("filter-2-no-monsters");
        Assert.DoesNotContain(Monsters, monster => monster.IsHitBy(monster.Position));

        // Monsters that come into view later stay hidden as well.
        game.Drag(new Vector2(500, 1000), new Vector2(800, 1300));
        game.Seconds(2);
        Tour.Add("filter-3-elsewhere");
        Assert.DoesNotContain(Monsters, monster => monster.IsHitBy(monster.Position));

        game.Click("EntityFilter/Tab/tabs/3");
        game.Seconds(.3f);
        foreach (int kind in (int[])[0, 1]) Switch(kind);
        game.Seconds(.5f);
        Tour.Add("filter-4-no-cities");

        // Only the symbols are hidden: from close by, the cities and their names are visible.
        string name = $"{LPlayer.I.MainCityID}/NameLevel/sp_bk";
        Assert.False(game.IsShown(name));
        RMap.FlyTo(home, forceMoving: true);
        game.Seconds(2);
        Assert.True(game.IsShown(name));
        Assert.Contains(Monsters, monster => monster.IsHitBy(monster.Position));

        // At a greater height, the filter is still open.
        LookFromAbove(game);
        game.Seconds(1);
        Assert.Equal(open, handle.Transform.Position.X);

        void Switch(int kind) => game.Click(game.Node(Cards).Children[kind].Child("Check"));

        static bool HasFigures(Entity monster) => monster.Root.ActorNode!.Child("Figures").Active;
    }, window: true);

    [Fact]
    public void In_a_tall_window_the_open_filter_replaces_the_alliances_invitation_to_move() => Play.AtStage(20, game =>
    {
        const string proposal = "UIMainMoveCityMsg/Root";
        game.Resize(1080, 1920);
        game.JoinAlliance();
        game.GoToMap();
        game.Within(10, () => game.IsShown(proposal));
        LookFromAbove(game);

        game.Click("EntityFilter/ButtomBtn");
        game.Seconds(1);
        Assert.False(game.IsShown(proposal));
        game.Click("EntityFilter/Tab/tabs/3");

        game.Click("EntityFilter/ButtomBtn");
        game.Seconds(1);
        Assert.True(game.IsShown(proposal));
    }, window: true);

    [Fact]
    public void Filtered_out_objects_can_be_shown_again_after_a_reconnect() => Play.AtStage(20, game =>
    {
        game.Click("Menu/World");
        game.Within(20, () => Monsters.Any() && !game.IsShown("CloudEffect(Clone)"));
        LookFromAbove(game);
        game.Click("ShowFilter/EntityFilter/ButtomBtn");
        game.Seconds(1);
        var monsters = game.Node(Cards).Children[0].Child("Check");
        game.Click(monsters);
        game.Within(3, () => !Monsters.Any(IsOrdinary));

        game.ResumeWithoutConnection();
        Assert.DoesNotContain(Monsters, IsOrdinary);

        game.Click(monsters);
        game.Within(3, () => Monsters.Any(IsOrdinary));

        static bool IsOrdinary(Entity monster) => monster.EntityInfo?.NpcTroop?.IsRallyNpc == false && monster.IsHitBy(monster.Position);
    }, window: true, life: Life.New);

    /// <summary>Moves the camera up to the height at which entities are shown as symbols.</summary>
    static void LookFromAbove(PlayDriver game)
    {
        var home = LPlayer.I.GetMainCityPosition();
        MapCameraMgr.MoveCameraToTargetInstantly(Map.currentMap!.CalculateCameraPositionFromLookAtPosition(home.X, home.Z, 190, 0));
        game.Within(5, () => MapMgr.CurrentLod == 4 && Monsters.Any() && game.IsShown("ShowFilter/EntityFilter/ButtomBtn"));
    }
}
