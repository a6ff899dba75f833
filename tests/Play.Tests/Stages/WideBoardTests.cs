using static Testing.LevelScreen;

namespace Testing;

/// <summary>Tests the board and its camp in wide windows, where the camera is closer and the buttons are beside the board.</summary>
public sealed class WideBoardTests
{
    [Theory]
    [InlineData(58, 48, 1920, 1080, false)]
    [InlineData(58, 48, 1920, 1080, true)] // from above, beside the open camp
    [InlineData(58, 48, 1280, 1024, false)]
    [InlineData(58, 48, 1100, 1080, false)] // the buttons are below the board
    [InlineData(13, 12, 1920, 1080, false)] // only cells in the five inner columns
    public void Every_squad_can_be_picked_up_at_its_feet(int stage, int squads, int width, int height, bool opensCamp) =>
        Run(stage, (level, game) =>
    {
        long[] kinds = [Shield, Archer + 5, Rider, Shield + 5];
        level.With([.. Enumerable.Range(0, squads).Select(index => kinds[index % kinds.Length])]).OpenAndSkipAdvice();
        game.Resize(width, height);
        game.Seconds(.5f);
        if (opensCamp) level.OpenBag();

        var board = Dizi.Game.Data.FormationGameData.I.GetFormation().Where(cell => cell.armyId != 0).ToList();
        var missed = board.Where(cell => LiftedAt(Field.PositionOf(cell.posId)) != cell.posId).Select(cell => cell.posId);

        Assert.True(board.Count > 20 || board.Count == squads);
        Assert.Empty(missed);

        int LiftedAt(Vector2 point)
        {
            game.Press(point);
            int lifted = board.FirstOrDefault(cell => cell.formationSceneObject!.Transform.LocalPosition.Y > .7f)?.posId ?? -1;
            game.Release();
            return lifted;
        }
    });

    [Fact]
    public void A_card_reaches_the_cell_under_the_pointer_even_if_the_window_changes_during_the_drag() => Run(9, (level, game) =>
    {
        level.With([Shield], Rider).OpenAndSkipAdvice();
        game.Resize(1920, 1080);
        level.OpenBag();
        int goal = CellOf(0, skip: 3);

        game.Press(Card(0));
        game.MoveTo(Field.PositionOf(CellOf(0)));
        game.Resize(1280, 1024);
        game.MoveTo(Field.PositionOf(goal));
        game.Release();
        game.Seconds(.5f);
        Assert.Equal(Rider, level.Cells[goal]);

        game.Drag(Field.PositionOf(goal), game.PositionOf("HorizontalScroll/ScrollView"));
        game.Seconds(.5f);
        Assert.Equal((0, 1), (level.Cells[goal], level.Cards[Rider]));
    });

    [Fact]
    public void The_name_in_the_first_row_isnt_covered_by_the_header_while_the_camp_is_open() => Run(25, (level, game) =>
    {
        const float Header = 154f / 1920;
        level.With([Archer], Archer).OpenAndSkipAdvice();
        game.Resize(1920, 1080);
        level.OpenBag();

        game.Press(Card(0));
        game.MoveTo(PositionOf(Archer));
        game.Seconds(.5f);

        Assert.InRange(game.PositionOf("LevelIcon(Clone)/nameBg").Y, Screen.Height * .7f, Screen.Height * (1 - Header) - 15);
        game.Release();
    });
}
