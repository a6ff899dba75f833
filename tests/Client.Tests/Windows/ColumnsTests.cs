namespace Client.Tests;

/// <summary>A list and the detail window of its rows, on a screen that is wide enough for both.</summary>
public sealed class ColumnsTests
{
    const float Middle = 960, Left = 656, Right = 1264;

    static PopupManager Popups => PopupManager.I;

    static float PlaceOf(BasePopup popup) => GameInstance.UICamera!.WorldToScreen(popup.Transform.Position).X;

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
    public void A_row_opens_beside_its_list_and_the_next_takes_its_place(bool listIsLayer) => Run(listIsLayer, (stage, list) =>
    {
        Assert.Equal(Middle, PlaceOf(list), 1f);
        stage.Click(stage.All("GoBtn")[0]);
        var person = stage.WaitFor<UIPerson>();
        Assert.Equal((Left, Right), (MathF.Round(PlaceOf(list)), MathF.Round(PlaceOf(person))));

        stage.Click(stage.All("GoBtn")[1]);
        stage.Settle();
        Assert.Equal("Tamsin", stage.WaitFor<UIPerson>().Data);

        // One step back returns to the list, not to the detail of the first row.
        stage.Back();
        stage.Settle();
        Assert.Null(Popups.FindPopup<UIPerson>());
        Assert.Equal(Middle, PlaceOf(list), 1f);
        stage.Back();
        Assert.False(Popups.AnyPopup);
    });

    [Fact]
    public void Whoever_was_shown_on_another_level_before_stands_beside_the_list_too() => WindowStage.Run(stage =>
    {
        stage.Resize(1920, 1080);
        stage.OpenDialog<UIPerson>("Marigold");
        stage.Back();
        stage.Settle();

        stage.OpenLayer<UIRoster>(Names(name => Popups.ShowPanel<UIPerson>(name)));
        stage.Click(stage.All("GoBtn")[0]);

        Assert.Equal(Right, PlaceOf(stage.WaitFor<UIPerson>()), 1f);
    });

    [Fact]
    public void What_opens_only_when_the_server_has_answered_takes_the_place_of_the_last_row_too() => WindowStage.Run(stage =>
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
    public void A_click_beside_both_closes_the_detail_and_the_lists_cross_both(bool listIsLayer) => Run(listIsLayer, (stage, _) =>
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
    public void A_list_that_turns_its_page_stays_under_the_hand(bool listIsLayer) => Run(listIsLayer, (stage, list) =>
    {
        stage.Click(stage.All("GoBtn")[0]);
        stage.WaitFor<UIPerson>();
        Columns.CloseDetails(list.sceneObject);
        stage.Settle();
        Assert.Null(Popups.FindPopup<UIPerson>());
        Assert.Equal(Left, PlaceOf(list), 1f);

        stage.Click(stage.All("GoBtn")[1]);
        Assert.Equal((Left, Right), (MathF.Round(PlaceOf(list)), MathF.Round(PlaceOf(stage.WaitFor<UIPerson>()))));
        stage.Back();
        stage.Settle();
        Assert.Equal(Middle, PlaceOf(list), 1f);
    });

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Both_rearrange_with_the_screen(bool listIsLayer) => Run(listIsLayer, (stage, list) =>
    {
        stage.Click(stage.All("GoBtn")[0]);
        var person = stage.WaitFor<UIPerson>();

        stage.Resize(1080, 1920);
        stage.Settle();
        Assert.Equal(540, PlaceOf(person), 1f);
        Assert.Equal(listIsLayer, list.SceneObject.Active);

        stage.Resize(1920, 1080);
        stage.Settle();
        Assert.Equal((Left, Right), (MathF.Round(PlaceOf(list)), MathF.Round(PlaceOf(person))));
        stage.Click(stage.All("GoBtn")[1]);
        Assert.Equal("Tamsin", stage.WaitFor<UIPerson>().Data);
    });

    /// <summary>Both windows have about the same size, so the edge of the lower one would show behind the upper one.</summary>
    [Fact]
    public void Beside_a_main_tab_only_the_last_sheet_is_in_sight_whatever_their_levels() => WindowStage.Run(stage =>
    {
        stage.Resize(1920, 1080);
        stage.OpenWindow<UIChat>(new UIChatData { CurrChatTab = ChatTabs.World });
        var rallies = stage.OpenLayer<UIRallyList>();
        var rally = stage.OpenPanel<UIRallyTroop>(new UIRallyTroopData { rally = new() });
        stage.Settle();
        Assert.Equal(PlaceOf(rallies), PlaceOf(rally), 1f);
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
    public void What_a_third_window_opens_beside_the_list_hides_the_sheet_that_stood_there() => Run(listIsLayer: true, (stage, _) =>
    {
        var person = stage.OpenPanel<UIPerson>("Marigold");
        stage.OpenPanel<UINote>(new UINoteData());
        Assert.True(person.canvas.Enabled);

        var letter = stage.OpenPanel<UILetter>();
        stage.Settle();
        Assert.Equal(PlaceOf(person), PlaceOf(letter), 1f);
        Assert.False(person.canvas.Enabled);

        stage.Back();
        stage.Settle();
        Assert.True(person.canvas.Enabled);
    });

    [Fact]
    public void A_page_that_lay_over_both_gives_both_back() => WindowStage.Run(stage =>
    {
        stage.Resize(1080, 1920);
        var list = stage.OpenLayer<UIRoster>(Names(_ => { }));
        var person = stage.OpenLayer<UIPerson>("Marigold");
        stage.Resize(1920, 1080);
        stage.OpenLayer<UINote>(new UINoteData());

        stage.Back();
        stage.Settle();

        Assert.True(list.SceneObject.Active);
        Assert.Equal((Left, Right), (MathF.Round(PlaceOf(list)), MathF.Round(PlaceOf(person))));
    });

    [Fact]
    public void A_list_that_was_opened_again_over_its_detail_stays_in_sight_when_the_screen_gets_wider() => WindowStage.Run(stage =>
    {
        var list = stage.OpenPanel<UIRoster>(Names(_ => { }));
        stage.OpenPanel<UIPerson>("Marigold");
        for (int time = 0; time < 2; time++) stage.OpenPanel<UIRoster>(Names(_ => { }));

        stage.Resize(1920, 1080);
        stage.Settle();

        Assert.True(list.SceneObject.Active);
        Assert.Equal(Middle, PlaceOf(list), 1f);
    });

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_third_window_stands_in_the_middle_over_both(bool listIsLayer) => Run(listIsLayer, (stage, list) =>
    {
        stage.Click(stage.All("GoBtn")[0]);
        var person = stage.WaitFor<UIPerson>();

        var note = stage.OpenPanel<UINote>(new UINoteData { words = "Over both" });
        Assert.Equal((Left, Middle, Right), (MathF.Round(PlaceOf(list)), MathF.Round(PlaceOf(note)), MathF.Round(PlaceOf(person))));
        Assert.True(list.SceneObject.Active && person.SceneObject.Active);
        Tour.Add($"columns-third-{listIsLayer}");

        // A window opened from the note replaces it, and also covers the pair.
        LFavorites.I.Init();
        stage.OpenPanel<UIPlaces>();
        stage.Settle();
        Tour.Add($"columns-fourth-{listIsLayer}");
        List<SceneObject> hits = [];
        UIInput.Hits(new(Right + 100, stage.PlaceOf(person.SceneObject.Child("Root")).Y), hits);
        Assert.NotEqual(person.SceneObject, hits[0].FindAbove<Canvas>()!.Root.SceneObject);
        Popups.ClosePopup<UIPlaces>();
        stage.Settle();

        // The shade covers the pair, so this click is outside the note.
        stage.Tap(stage.PlaceOf(stage.All("GoBtn")[1]));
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
