using static Testing.LevelScreen;

namespace Testing;

/// <summary>Each gesture on the level screen must play its own sound in the frames in which it ends.</summary>
public sealed class FeedbackTests
{
    [Fact]
    public void Each_action_on_the_board_has_its_sound() => Run(4, (level, game) =>
    {
        level.With([Archer, Archer, Shield]).Open();
        game.Player.Camp.BestLevels[102] = 9;
        int locked = Field.ClientCamp.GetFormation().First(cell => !cell.isUnLock && cell.posId % 7 is > 0 and < 6).posId;

        Hear(game, "refuse", () => game.Drag(PositionOf(Shield), Field.PositionOf(locked)));
        Hear(game, "merge", () => game.Drag(PositionOf(Archer), PositionOf(Archer, skip: 1)));
        Hear(game, "place", () =>
        {
            game.Drag(PositionOf(Shield), PositionOf(Archer + 1));
            Assert.Equal(2, CountBouncingCells());
        });
        Assert.Equal(0, CountBouncingCells());

        game.Click(Draw);
        level.DismissDrawnCard();
        Hear(game, "refuse", () => game.Click(Start));
    });

    [Fact]
    public void Each_action_in_the_bag_has_its_sound() => Run(4, (level, game) =>
    {
        level.With([Archer, Shield, Rider], Archer, Shield + 3, Shield + 3).Open();
        game.Player.Camp.BestLevels[101] = game.Player.Camp.BestLevels[102] = 9;

        Hear(game, "open", () => game.Click("Battle/Barracks"));
        Hear(game, "place", () => game.Drag(PositionOf(Shield), game.PositionOf("Tittle_Shadow/FormationTitle")));
        Hear(game, "lift", () =>
        {
            game.Press(Card(0));
            game.MoveTo(game.PositionOf(Card(1)), frames: 2);
        });
        game.MoveTo(game.PositionOf(Card(0)));
        game.Release();
        Hear(game, "merge", () => game.Drag(game.PositionOf(Card(0)), PositionOf(Archer)));
        Hear(game, "merge", () =>
        {
            game.Click("Buttons/Content/Button1");
            game.Seconds(.6f);
            game.Click(game.All("UniformText/txt1").Single(label => game.Text(label) == "Confirm"));
        });
        game.Seconds(.6f);
        Hear(game, "refuse", () => game.Click("Buttons/Content/Button1"));
        Hear(game, "close", () =>
        {
            game.Back();
            Assert.True(game.IsShown("Root/BarracksInfo"));
        });
        Assert.False(game.IsShown("Root/BarracksInfo"));
    });

    static int CountBouncingCells() => Field.ClientCamp.GetFormation()
        .Count(cell => cell.formationSceneObject != null && cell.formationSceneObject.Transform.LocalScale != Vector3.One);

    static void Hear(PlayDriver game, string sound, Action gesture)
    {
        Assert.DoesNotContain(sound, PlayingSounds());
        gesture();
        Assert.Contains(sound, PlayingSounds());
        game.Seconds(2.5f);
    }

    static IEnumerable<string> PlayingSounds() => new Component[] { Dizi.AudioMgr.Instance, Skeln.AudioManager.Instance! }
        .SelectMany(mixer => mixer.SceneObject.AllBelow<AudioSource>())
        .Where(source => source.IsPlaying)
        .Select(source => source.Sound!.Name);
}
