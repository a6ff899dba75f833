namespace Testing;

/// <summary>One picture of each main window. <c>./tour</c> shows them on other screens.</summary>
public sealed class ScreenTour
{
    static readonly Action[] popups =
    [
        Show<UIDailyTask>, Show<UISet>, Show<UIFriendList>, Show<UIPlayerMain>, Show<UIMainResource>, Show<UIDragon>,
        Show<UISearchPopup>, Show<UIFavoritesPanel>, Show<UIAllianceList_q5>, Show<UIGrade>, Show<UIMail>, Show<UIEvo>, Show<UIEra>,
    ];

    static readonly string[] buttons = ["Right_Top/Shop", "ActivityBtn/Button", "RankBtn/Button", "BagBtn/BagBtn", "TaskBtn", "Head/Bg"];

    [Fact, Trait("Long", "yes")]
    public void Tour_of_the_main_windows() => Play.AtStage(24, game =>
    {
        game.Seconds(2);
        Tour.Add("screen-road");
        foreach (string tab in (string[])["Skill", "Hero", "Alliance", "World"])
        {
            game.OpenTab(tab);
            Look(game, tab);
        }

        game.Click("Menu/Train");
        game.Seconds(2);
        foreach (string button in buttons)
        {
            game.Click(button);
            Look(game, button.Split('/')[0]);
        }

        foreach (var show in popups)
        {
            show();
            Look(game, show.Method.GetGenericArguments()[0].Name);
        }
    }, window: true, life: Life.New);

    [Fact, Trait("Long", "yes")]
    public void Tour_of_a_board_and_its_fight() => LevelScreen.Run(24, (level, game) =>
    {
        long[] army = [.. Enumerable.Repeat(LevelScreen.Strong, 5).SelectMany(units => units)];
        level.With(army, LevelScreen.Archer, LevelScreen.Rider, LevelScreen.Shield).OpenAndSkipAdvice();
        game.Seconds(2);
        Tour.Add("screen-board");
        level.OpenBag();
        Tour.Add("screen-camp");
        game.Click("BarracksInfo/Close");
        game.Seconds(1);
        game.Click(LevelScreen.Start);
        foreach (int second in (int[])[2, 4, 8])
        {
            game.Seconds(second);
            Tour.Add($"screen-fight-{second}");
        }
    }, window: true);

    [Fact, Trait("Long", "yes")]
    public void Tour_of_the_twelve_roads_and_their_boards() => LevelScreen.Run(60, (level, game) =>
    {
        int[] roads = [.. TableSet.Current.All<CLevel>().Select(stage => stage.MapShow).Distinct()];
        foreach (int road in roads)
        {
            game.Player.Progress.Stage = TableSet.Current.All<CLevel>().Last(stage => stage.MapShow == road).Id - 2;
            level.With([.. LevelScreen.Strong, .. LevelScreen.Strong]);
            game.Player.Send(new AdventureInfoChangeNtf());
            game.Seconds(2);
            game.CloseOffers();
            Tour.Add($"road-{road:00}");
            level.OpenAndSkipAdvice();
            game.Seconds(1);
            Assert.Equal(road, LevelScreen.ShownLand);
            Tour.Add($"road-{road:00}-board");
            game.Back();
            game.Seconds(1);
        }
    }, window: true);

    /// <summary>Opens the popup on the same level as the game does.</summary>
    static void Show<T>() where T : BasePopup
    {
        if (typeof(T).IsSubclassOf(typeof(HistoricPopupLayer)))
            PopupManager.I.ShowLayer<T>();
        else
            PopupManager.I.ShowPanel<T>();
    }

    /// <summary>Takes a picture, then closes everything that has opened, including guides.</summary>
    static void Look(PlayDriver game, string name)
    {
        game.Seconds(1.5f);
        Tour.Add($"screen-{name}");
        for (int i = 0; i < 6 && (UIGuid.HaveWakeGuid() || PopupManager.I.AnyPopup); i++)
        {
            if (UIGuid.HaveWakeGuid()) game.Back();
            PopupManager.I.ClearAllDeepUI();
            game.Seconds(.7f);
        }
    }
}
