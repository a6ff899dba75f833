using Dizi;
using Dizi.Game.Sprite;
using static Testing.Field;

namespace Testing;

public sealed class SoldierCardTests
{
    const string Card = "Root/SoldierCard";

    [Fact]
    public void Resting_the_mouse_on_a_soldier_shows_their_stats_and_what_a_merge_brings() => Play.AtStage(9, game =>
    {
        var cell = OpenBoard(game);

        game.Point(PositionOf(cell.posId));
        Assert.False(game.IsShown(Card));
        game.Seconds(1);
        Assert.StartsWith(LocalizationMgr.Get(cell.cfg!.Name), game.Text(Card + "/Who/Kind"));
        var soldier = cell.FindFirstActiveActorInArmyFormation()!.Data;
        string health = Game.Utils.ResourceUtils.GetResourceShowStr(soldier.GetAttribute(SpriteConfig.SPRITE_MAX_HP));
        Assert.StartsWith(health + " ", game.Text(Card + "/Figures/Health/Figure"));
        Tour.Add("soldier-card");

        var enemy = GameLevelMgr.I.gameLevel.actorList[0];
        game.Point(GameInstance.MainCamera!.WorldToScreen(enemy.tran.Position + new Vector3(0, .3f, 0)).XY);
        Assert.False(game.IsShown(Card));
        game.Seconds(1);
        Assert.StartsWith(LocalizationMgr.Get(enemy.Data.ArmyTable.Name), game.Text(Card + "/Who/Kind"));
        Assert.DoesNotContain(' ', game.Text(Card + "/Figures/Health/Figure"));
        Tour.Add("soldier-card-enemy");
    }, window: true);

    [Fact]
    public void A_click_shows_the_card_of_an_enemy_at_once_but_not_of_own_soldiers() => Play.AtStage(9, game =>
    {
        var cell = OpenBoard(game);
        var enemy = GameLevelMgr.I.gameLevel.actorList[0];

        game.Tap(PositionOf(cell.posId));
        game.Seconds(.2f);
        Assert.False(game.IsShown(Card));

        game.Tap(GameInstance.MainCamera!.WorldToScreen(enemy.tran.Position + new Vector3(0, .3f, 0)).XY);
        game.Seconds(.2f);
        Assert.StartsWith(LocalizationMgr.Get(enemy.Data.ArmyTable.Name), game.Text(Card + "/Who/Kind"));
        game.Seconds(3);
        Assert.True(game.IsShown(Card));

        game.Tap(PositionOf(cell.posId));
        Assert.False(game.IsShown(Card));
    });

    [Fact]
    public void The_card_appears_on_a_long_press_but_never_during_or_right_after_a_drag() => Play.AtStage(9, game =>
    {
        var cell = OpenBoard(game);
        int free = Dizi.Game.Data.FormationGameData.I.GetFormation().First(other => other is { isUnLock: true, armyId: 0 }).posId;

        game.Press(PositionOf(cell.posId));
        game.Seconds(1);
        Assert.True(game.IsShown(Card));
        game.MoveTo(PositionOf(free));
        Assert.False(game.IsShown(Card));
        game.Seconds(1);
        Assert.False(game.IsShown(Card));
        game.Release();
        game.Seconds(1.5f);
        Assert.False(game.IsShown(Card));
    });

    [Fact]
    public void A_board_that_opens_under_the_mouse_isnt_covered_by_a_card_at_once() => Play.AtStage(9, game =>
    {
        var place = PositionOf(OpenBoard(game).posId);
        game.Point(place);
        game.Back();
        game.Seconds(1);

        game.Keys("Enter");
        game.Seconds(3);
        Assert.True(game.IsShown(LevelScreen.Start));
        Assert.False(game.IsShown(Card));

        game.Point(place + new Vector2(8, 0));
        game.Seconds(1);
        Assert.True(game.IsShown(Card));
    });

    [Fact]
    public void The_card_follows_when_wheel_or_keys_move_another_unit_under_the_mouse() => Play.AtStage(21, game =>
    {
        // More cards than the tallest list can show at once.
        int[] kinds = [LevelScreen.Archer, LevelScreen.Shield, LevelScreen.Rider];
        new LevelScreen(game).With([LevelScreen.Shield], [.. kinds.SelectMany(first => Enumerable.Range(first, 15))]);
        OpenBoard(game);
        game.Click("Battle/Barracks");
        game.Seconds(2);
        var firstRow = game.PositionOf("BarracksInfo/HorizontalScroll/ScrollView") + new Vector2(0, 100);
        game.Point(firstRow);
        game.Seconds(1);
        string before = game.Text(Card + "/Who/Level") + game.Text(Card + "/Who/Kind");

        game.Wheel(firstRow, -3);
        game.Seconds(1);
        Assert.NotEqual(before, game.Text(Card + "/Who/Level") + game.Text(Card + "/Who/Kind"));

        game.Back();
        game.Seconds(1);
        Assert.False(game.IsShown(Card) && game.Text(Card + "/Who/Level") + game.Text(Card + "/Who/Kind") == before);
    });

    static TBaseArmyFormation OpenBoard(PlayDriver game)
    {
        game.Click("Menu/Train");
        game.Seconds(3);
        game.SkipGuides();
        return Dizi.Game.Data.FormationGameData.I.GetFormation().First(cell => cell is { armyId: not 0, IsHero: false });
    }
}
