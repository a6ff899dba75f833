namespace Testing;

/// <summary>The player resizes the window while playing.</summary>
public sealed class WideScreenTests
{
    [Fact]
    public void The_main_screen_fills_a_wide_window_and_other_windows_keep_their_column() => Play.AtStage(20, game =>
    {
        const string tasks = "Right_Buttom/TaskBtn";
        game.Resize(1080, 1920);
        var narrow = game.PositionOf(tasks);
        game.Resize(1920, 1080);
        Assert.InRange(game.PositionOf(tasks).X, 1860, 1920);

        // The button is on the menu's background, which must not take the click.
        game.Click(tasks);
        game.WaitFor<UITask>();
        game.Back();
        game.Within(2, () => !PopupManager.I.AnyPopup);

        var place = game.PositionOf(tasks);
        PopupManager.I.ShowPanel<UISet>();
        game.WaitFor<UISet>();
        Assert.Equal(1080, PopupManager.I.FindPopup<UISet>()!.SceneObject.RectTransform.Rect.Width);

        // Outside the window's column, a click closes the window instead of reaching the main screen.
        game.Tap(place);
        game.Within(2, () => !PopupManager.I.AnyPopup);

        game.Resize(1080, 1920);
        Assert.Equal(narrow, game.PositionOf(tasks));
    });

    [Fact]
    public void The_landscape_extends_on_both_sides_while_the_window_is_being_resized() => Play.AtStage(9, game =>
    {
        game.Resize(1080, 1920);
        _ = Snapshot.OfScreen(); // draws the narrow land first
        game.Reshape(1920, 1080);
        var dragged = Snapshot.OfScreen();
        game.Resize(Screen.Width, Screen.Height);
        var released = Snapshot.OfScreen();

        // Otherwise the background would be visible at both sides. A falling leaf may change a few pixels.
        var points = Enumerable.Range(0, 40)
            .Select(i => new Vector2(Screen.Width * (i % 2 == 0 ? .1f : .9f), Screen.Height * (.3f + .01f * i)));
        Assert.InRange(points.Count(point => dragged[point] == released[point]), 30, 40);
    }, window: true);

    [Fact]
    public void A_wide_board_is_larger_and_a_soldier_can_be_dragged_there() => LevelScreen.Run(9, (level, game) =>
    {
        game.Resize(1080, 1920);
        level.With(LevelScreen.Strong).OpenAndSkipAdvice();
        float Width() => (Field.PositionOf(6) - Field.PositionOf(0)).Length() / Screen.Height;
        game.Seconds(1);
        float before = Width();

        game.Resize(1920, 1080);
        game.Seconds(.5f);

        Assert.True(Width() > 1.1f * before);
        int from = Array.FindIndex(level.Cells, unit => unit != 0);
        int to = Array.FindLastIndex(level.Cells, unit => unit != 0) + 1;
        long moved = level.Cells[from];
        game.Drag(Field.PositionOf(from), Field.PositionOf(to));
        game.Seconds(1);
        Assert.Equal(moved, level.Cells[to]);
    });
}
