namespace Client.Tests;

/// <summary>A list and the detail window of its rows, on a screen that is wide enough for both.</summary>
public sealed class ColumnsTests
{
    const float Middle = 960, Left = 656, Right = 1264;

    static PopupManager Popups => PopupManager.I;

    static float PositionOf(BasePopup popup) => GameInstance.UICamera!.WorldToScreen(popup.Transform.Position).X;

    static UIRosterData Names(Action<string> onChosen) => new() { names = ["Marigold", "Tamsin"], onChosen = onChosen };

    static void Run(bool listIsLayer, Action<WindowStage, UIRoster> test, bool window = false) => WindowStage.Run(stage =>
    {
        stage.Resize(1920, 1080);
        var names = Names(name => Popups.ShowPanel<UIPerson>(name));
        test(stage, listIsLayer ? stage.OpenLayer<UIRoster>(names) : stage.OpenPanel<UIRoster>(names));
    }, window);

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_row_opens_its_detail_beside_the_list_and_the_next_row_replaces_it(bool listIsLayer) => Run(listIsLayer, (stage, list) =>
    {
        Assert.Equal(Middle, PositionOf(list), 1f);
        stage.Click(stage.All("GoBtn")[0]);
        var person = stage.WaitFor<UIPerson>();
        Assert.Equal((Left, Right), (MathF.Round(PositionOf(list)), MathF.Round(PositionOf(person))));

        stage.Click(stage.All("GoBtn")[1]);
        stage.Settle();
        Assert.Equal("Tamsin", stage.WaitFor<UIPerson>().Data);

        // One step back returns to the list, not to the detail of the first row.
        stage.Back();
        stage.Settle();
        Assert.Null(Popups.FindPopup<UIPerson>());
        Assert.Equal(Middle, PositionOf(list), 1f);
        stage.Back();
        Assert.False(Popups.AnyPopup);
    });

    [Fact]
    public void A_detail_that_was_shown_on_another_level_before_still_opens_beside_the_list() => WindowStage.Run(stage =>
    {
        stage.Resize(1920, 1080);
        stage.OpenDialog<UIPerson>("Marigold");
        stage.Back();
        stage.Settle();

        stage.OpenLayer<UIRoster>(Names(name => Popups.ShowPanel<UIPerson>(name)));
        stage.Click(stage.All("GoBtn")[0]);

        Assert.Equal(Right, PositionOf(stage.WaitFor<UIPerson>()), 1f);
    });

    [Fact]
    public void A_detail_opened_after_a_server_answer_also_replaces_the_previous_one() => WindowStage.Run(stage =>
    {
        string asked = "";
        stage.Resize(1920, 1080);
        stage.OpenLayer<UIRoster>(Names(name => asked = name));
        for (int row = 0; row < 2; row++)
        {
            stage.Click(stage.All("GoBtn")[row]);
            stage.Settle();
            Popups.ShowPanel<UIPerson>(asked);
            stage.Settle();
        }

        Assert.Equal("Tamsin", stage.WaitFor<UIPerson>().Data);

        stage.Back();
        stage.Settle();
        Assert.Null(Popups.FindPopup<UIPerson>());
        Assert.NotNull(Popups.FindPopup<UIRoster>());
    });

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_click_outside_closes_the_detail_and_closing_the_list_closes_both(bool listIsLayer) => Run(listIsLayer, (stage, _) =>
    {
        stage.Click(stage.All("GoBtn")[0]);
        stage.WaitFor<UIPerson>();
        stage.Tap(new(10, 10));
        stage.Settle();
        Assert.Null(Popups.FindPopup<UIPerson>());
        Assert.NotNull(Popups.FindPopup<UIRoster>());

        stage.Click(stage.All("GoBtn")[0]);
        stage.WaitFor<UIPerson>();
        stage.Click("Roster(Clone)/Root/CloseBtn");
        stage.Settle();
        Assert.False(Popups.AnyPopup);
    });

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_list_that_turns_its_page_closes_the_detail_but_stays_in_place(bool listIsLayer) => Run(listIsLayer, (stage, list) =>
    {
        stage.Click(stage.All("GoBtn")[0]);
        stage.WaitFor<UIPerson>();
        Columns.CloseDetails(list.sceneObject);
        stage.Settle();
        Assert.Null(Popups.FindPopup<UIPerson>());
        Assert.Equal(Left, PositionOf(list), 1f);

        stage.Click(stage.All("GoBtn")[1]);
        Assert.Equal((Left, Right), (MathF.Round(PositionOf(list)), MathF.Round(PositionOf(stage.WaitFor<UIPerson>()))));
        stage.Back();
        stage.Settle();
        Assert.Equal(Middle, PositionOf(list), 1f);
    });

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void List_and_detail_rearrange_when_the_screen_changes_shape(bool listIsLayer) => Run(listIsLayer, (stage, list) =>
    {
        stage.Click(stage.All("GoBtn")[0]);
        var person = stage.WaitFor<UIPerson>();

        stage.Resize(1080, 1920);
        stage.Settle();
        Assert.Equal(540, PositionOf(person), 1f);
        Assert.Equal(listIsLayer, list.SceneObject.Active);

        stage.Resize(1920, 1080);
        stage.Settle();
        Assert.Equal((Left, Right), (MathF.Round(PositionOf(list)), MathF.Round(PositionOf(person))));
        stage.Click(stage.All("GoBtn")[1]);
        Assert.Equal("Tamsin", stage.WaitFor<UIPerson>().Data);
    });

    /// <summary>Both windows have about the same size, so the edge of the lower one would show behind the upper one.</summary>
    [Fact]
    public void Beside_a_main_tab_only_the_latest_sheet_is_visible_regardless_of_its_level() => WindowStage.Run(stage =>
    {
        stage.Resize(1920, 1080);
        stage.OpenWindow<UIChat>(new UIChatData { CurrChatTab = ChatTabs.World });
        var rallies = stage.OpenLayer<UIRallyList>();
        var rally = stage.OpenPanel<UIRallyTroop>(new UIRallyTroopData { rally = new() });
        stage.Settle();
        Assert.Equal(PositionOf(rallies), PositionOf(rally), 1f);
        Assert.False(rallies.canvas.Enabled);
        Assert.True(rally.canvas.Enabled);

        stage.Back();
        stage.Settle();
        Assert.True(rallies.canvas.Enabled);
    });

    /// <summary>
    /// As when a player without an alliance opens the page for founding one from the welcome window above the list of alliances.
    /// </summary>
    [Fact]
    public void A_window_opened_from_a_third_one_hides_the_detail_beside_the_list() => Run(listIsLayer: true, (stage, _) =>
    {
        var person = stage.OpenPanel<UIPerson>("Marigold");
        stage.OpenPanel<UINote>(new UINoteData());
        Assert.True(person.canvas.Enabled);

        var letter = stage.OpenPanel<UILetter>();
        stage.Settle();
        Assert.Equal(PositionOf(person), PositionOf(letter), 1f);
        Assert.False(person.canvas.Enabled);

        stage.Back();
        stage.Settle();
        Assert.True(person.canvas.Enabled);
    });

    [Fact]
    public void Closing_a_page_that_covered_list_and_detail_shows_both_again() => WindowStage.Run(stage =>
    {
        stage.Resize(1080, 1920);
        var list = stage.OpenLayer<UIRoster>(Names(_ => { }));
        var person = stage.OpenLayer<UIPerson>("Marigold");
        stage.Resize(1920, 1080);
        stage.OpenLayer<UINote>(new UINoteData());

        stage.Back();
        stage.Settle();

        Assert.True(list.SceneObject.Active);
        Assert.Equal((Left, Right), (MathF.Round(PositionOf(list)), MathF.Round(PositionOf(person))));
    });

    [Fact]
    public void A_list_reopened_over_its_detail_stays_visible_when_the_screen_gets_wider() => WindowStage.Run(stage =>
    {
        var list = stage.OpenPanel<UIRoster>(Names(_ => { }));
        stage.OpenPanel<UIPerson>("Marigold");
        for (int time = 0; time < 2; time++) stage.OpenPanel<UIRoster>(Names(_ => { }));

        stage.Resize(1920, 1080);
        stage.Settle();

        Assert.True(list.SceneObject.Active);
        Assert.Equal(Middle, PositionOf(list), 1f);
    });

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_third_window_is_centred_above_list_and_detail(bool listIsLayer) => Run(listIsLayer, (stage, list) =>
    {
        stage.Click(stage.All("GoBtn")[0]);
        var person = stage.WaitFor<UIPerson>();

        var note = stage.OpenPanel<UINote>(new UINoteData { words = "Over both" });
        Assert.Equal(
            (Left, Middle, Right), (MathF.Round(PositionOf(list)), MathF.Round(PositionOf(note)), MathF.Round(PositionOf(person))));
        Assert.True(list.SceneObject.Active && person.SceneObject.Active);
        Tour.Add($"columns-third-{listIsLayer}");

        // A window opened from the note replaces it, and also covers the pair.
        LFavorites.I.Init();
        stage.OpenPanel<UIPlaces>();
        stage.Settle();
        Tour.Add($"columns-fourth-{listIsLayer}");
        List<SceneObject> hits = [];
        UIInput.FindHits(new(Right + 100, stage.PositionOf(person.SceneObject.Child("Root")).Y), hits);
        Assert.NotEqual(person.SceneObject, hits[0].FindAbove<Canvas>()!.Root.SceneObject);
        Popups.ClosePopup<UIPlaces>();
        stage.Settle();

        // The shade covers the pair, so this click is outside the note.
        stage.Tap(stage.PositionOf(stage.All("GoBtn")[1]));
        stage.Settle();
        Assert.Null(Popups.FindPopup<UINote>());
        Assert.Equal("Marigold", stage.WaitFor<UIPerson>().Data);
        Tour.Add($"columns-pair-{listIsLayer}");
    }, window: true);
}

[Beside(typeof(UIRoster))]
[Popup("Samples/Note")]
public sealed class UILetter : BasePopup
{
    public override bool PopBackEnabled => true;
}
