using DeepUI;
using Dizi.Game.Data;
using Dizi.UI;
using LocalServer;
using UI;
using Xunit;
using static Testing.Stages.LevelScreen;

namespace Testing.Stages;

public sealed class FirstStagesTests
{
    /// <summary>The buttons that a player takes whenever one of them is in sight.</summary>
    static readonly string[] WaysOn = ["Skip_button", "Have_Card/Button_Blue", "Root/Button_ok", "GroupButton/Button_return"];

    static Vector2 Middle => new(Screen.Width / 2, Screen.Height / 2);

    [Fact]
    public void A_new_player_gets_from_the_story_to_a_hero_on_the_board() => Play.AsNewPlayer(game =>
    {
        var level = new LevelScreen(game);
        for (int moves = 0; !level.Cells.Any(Board.IsHero); moves++)
        {
            Assert.True(moves < 400, $"Stuck at stage {game.Player.Progress.Stage} in {WndMgr.GetTopStackShowUI()?.Name}.");
            game.Seconds(1);
            Move(level, game);
        }

        Assert.Equal(6, game.Player.Progress.Stage);
        Assert.NotEmpty(game.Recorder.All<cspb.RandomSoliderAck>());
        Assert.Contains(game.Recorder.All<cspb.FormationComposeAck>(), answer => answer.merge);
    });

    static void Move(LevelScreen level, PlayDriver game)
    {
        if (GuideTarget != null)
            game.Tap(game.PlaceOf(GuideTarget));
        else if (WaysOn.FirstOrDefault(button => game.IsShown(button)) is { } button)
            game.Tap(game.PlaceOf(button));
        else if (PopupManager.I.AnyPopup)
            game.Tap(LastButtonOfPopups() is { } last ? game.PlaceOf(last.SceneObject) : Middle);
        else if (Battle.IsFighting || WndMgr.IsUIShow<UISoldierMaxUpgrade>())
            game.Tap(Middle);
        else if (game.IsShown(Start))
            Prepare(level, game);
        else if (!WndMgr.IsUIShow<UILevel>() && game.IsShown("Menu/Train"))
            game.Tap(game.PlaceOf("Menu/Train"));
    }

    static ButtonScale? LastButtonOfPopups() => Dizi.GameInstance.UICamera!.SceneObject.Parent!.AllBelow<ButtonScale>().LastOrDefault();

    static void Prepare(LevelScreen level, PlayDriver game)
    {
        if (game.IsShown("Barracks/Red_node"))
        {
            level.OpenBag();
            game.Click("Hero_Page_Button");
            level.Drag(game.PlaceOf(Card(0)), PlaceOf(0));
        }
        else if (GameData.FormationData.GetMergeFormationSolider(out int from, out int to))
        {
            level.Drag(Formation.Field.PlaceOf(from), Formation.Field.PlaceOf(to));
        }
        else
        {
            game.Click(game.IsShown(Draw) && game.Player.Assets.Gold >= int.Parse(game.Text(Draw + "/Text")) ? Draw : Start);
        }
    }
}
