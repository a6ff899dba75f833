using Dizi;
using Dizi.Game.Sprite;
using Dizi.UI;

namespace Testing;

public sealed class FightViewTests
{
    static Camera Camera => GameInstance.MainCamera!;

    [Fact]
    public void The_camera_closes_in_on_the_fight_until_the_player_pans() => LevelScreen.Run(7, (level, game) =>
    {
        level.With([LevelScreen.Shield + 5, LevelScreen.Shield + 6, LevelScreen.Shield + 7]).Open().Fight();
        game.Seconds(4);

        Assert.True(Camera.Transform.LocalPosition.Y < GameConfig.MAIN_CAMERA_DEFAULT_POS.Y - 1);
        Assert.InRange(MiddleOfFight(), .45f, .55f);

        var middle = new Vector2(Screen.Width, Screen.Height) / 2;
        game.Drag(middle, middle + new Vector2(200, 0));
        game.Seconds(1);
        Assert.True(MiddleOfFight() > .58f);

        var chosen = Camera.Transform.LocalPosition;
        game.Seconds(4);
        Assert.Equal(chosen, Camera.Transform.LocalPosition);
    });

    [Fact]
    public void Health_bars_reappear_after_all_windows_were_hidden() => LevelScreen.Run(7, (level, game) =>
    {
        var bars = WndMgr.Show<UILevelBlood>();
        game.Within(3, () => bars.IsShow);
        WndMgr.HideAll();

        level.With([LevelScreen.Shield, LevelScreen.Archer]).Open().Fight();

        game.Within(15, () => bars.sceneObject.AllBelow<LevelBlood>().Any(bar => bar.SceneObject.IsActiveInScene));
        var bar = bars.sceneObject.AllBelow<LevelBlood>().First(each => each.SceneObject.IsActiveInScene);
        var fill = bar.BloodSlider.FillPart!.SceneObject.Get<Image>();
        var color = fill.Color;

        bar.Flash();
        game.Frames(1);
        Assert.NotEqual(color, fill.Color);
        game.Within(1, () => fill.Color == color);
    });

    [Fact]
    public void Both_wings_stay_in_view_and_hits_show_their_damage() => LevelScreen.Run(25, (level, game) =>
    {
        level.With([.. Enumerable.Repeat(LevelScreen.Archer + 6L, 14)]).Open().Fight();
        game.Seconds(4);

        Assert.All(Standing, unit => Assert.InRange(Camera.WorldToView(unit.MoveComp.WorldPos).X, 0, 1));
        game.Within(5, () => game.All("Numbers/Blow/Text").Any(number => game.Text(number) != "0"));
    });

    static IEnumerable<TActor> Standing => new[] { SpriteCampEnum.CAMP_SELF, SpriteCampEnum.CAMP_ENEMY }
        .SelectMany(camp => SpriteManager.I[camp].Active).Where(unit => unit.IsStanding);

    /// <summary>Returns the middle between the outermost units, as a fraction of the screen's width.</summary>
    static float MiddleOfFight()
    {
        float[] places = [.. Standing.Select(unit => Camera.WorldToView(unit.MoveComp.WorldPos).X)];
        return (places.Min() + places.Max()) / 2;
    }
}
