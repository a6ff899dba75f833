using static GameEngine.Tests.TestEngine;
using DisplayObject = Platform.SceneObject;

namespace GameEngine.Tests;

public sealed class RedPointTests
{
    static RedPointManager Dots => RedPointManager.getSingletonPtr();

    static CharacterAttribute Start(params (uint Id, int Parent, string Window, string Condition)[] rows)
    {
        var player = NewPlayer(0, 0);
        Engine.getSingletonPtr().setOwnerPlayer(player);
        foreach (var row in rows)
        {
            var data = new DataRedPoint(row.Id);
            data.setPreId(row.Parent);
            data.setUIName(row.Window);
            data.setPath($"{row.Window}/Button");
            data.setOffset(30, 20);
            RuleSerializer.parsePassiveConditions(CharacterRelation.CR_Myself, row.Condition, "", data.getConditionGroups(), PropertyNamed);
            DataManager.getSingletonPtr().getDataList(DataManager.ID_RedPoint).Add(row.Id, data);
        }

        Engine.getSingletonPtr().start();
        Dots.setResource(new DisplayObject("Badge"));
        return player.getAttribute()!;
    }

    static DisplayObject Open(string window) => new("Button", new DisplayObject(window));

    static void Set(CharacterAttribute player, int gift, int value, string? window = null)
    {
        player.setProperty(Gift + gift, value);
        Dots.touch(window);
        Stage.Step();
    }

    [Fact]
    public void A_badge_comes_and_goes_with_its_condition() => Run(() =>
    {
        var player = Start((1, 0, "Shop", "gift1>0"));
        var button = Open("Shop");

        Set(player, 1, 1, window: "Mail");
        Assert.Empty(button.Children);
        Set(player, 1, 2, window: "Shop");
        Set(player, 1, 3);
        Assert.Equal(new Vector3(30, 20, 0), Assert.Single(button.Children).Transform.LocalPosition);
        Set(player, 1, 0);
        Assert.Empty(button.Children);
    });

    [Fact]
    public void An_ancestor_shows_its_badge_until_its_last_child_is_cleared() => Run(() =>
    {
        var player = Start((1, 0, "Main", ""), (2, 1, "Between", " "), (3, 2, "Shop", "gift1>0"), (4, 2, "Mail", "gift2>0"));
        DisplayObject main = Open("Main"), between = Open("Between");

        Set(player, 1, 1);
        Set(player, 2, 1);
        Set(player, 1, 0);
        Assert.Single(main.Children);
        Assert.Empty(between.Children);
        Set(player, 2, 0);
        Assert.Empty(main.Children);
    });

    [Fact]
    public void A_badge_appears_each_time_its_window_is_created() => Run(() =>
    {
        var player = Start((1, 0, "Shop", "gift1>0"));
        Set(player, 1, 1);

        for (int opening = 0; opening < 2; opening++)
        {
            var button = Open("Shop");
            Dots.touch("Shop");
            Assert.Single(button.Children);
            button.Parent!.DestroyNow();
        }
    });

    [Fact]
    public void A_new_login_leaves_no_badge_or_trigger_of_the_last() => Run(() =>
    {
        var player = Start((1, 0, "Main", ""), (2, 1, "Shop", "gift1>0"));
        var button = Open("Shop");
        Set(player, 1, 1);

        Dots.init();
        Stage.Step();

        Assert.Empty(button.Children);
        Assert.Equal(2, TriggerManager.getSingletonPtr().getTriggerList().Count);
    });

    [Fact]
    public void A_refresh_without_changes_allocates_nothing() => Run(() =>
    {
        var player = Start((1, 0, "Main", ""), (2, 1, "Shop", "gift1>0++gift2==0"), (3, 1, "Shop", "gift2>0.5%gift1"));
        Open("Main");
        Open("Shop");
        Set(player, 1, 1);

        Assert.Equal(0, Allocations.Least(() => Dots.touch()));
    });
}
