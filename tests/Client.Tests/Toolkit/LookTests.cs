namespace Client.Tests;

/// <summary>Pictures, switches and text fields in their sample window.</summary>
public class LookTests
{
    static SceneObject Open(WindowStage stage) => stage.OpenTemplate("Samples/Looks").Child("Root");

    [Fact]
    public void Dragging_a_field_scrolls_its_form_and_only_a_click_edits_it() => WindowStage.Run(stage =>
    {
        var fields = Open(stage).Get<ScrollArea>("Form").Content;

        stage.Drag("Town", new Vector2(0, 150));
        stage.Settle();
        Assert.Null(UIInput.Selected);
        float scrolled = fields.AnchoredPosition.Y;
        Assert.InRange(scrolled, 120, 150);

        // In the field that is being edited, dragging selects text.
        stage.Type("Song", "Lanterns");
        stage.Drag("Song", new Vector2(-900, 60));
        stage.Type("x");
        Assert.Equal(("x", scrolled), (stage.Text("Song"), fields.AnchoredPosition.Y));
    });

    [Theory]
    [InlineData("Name", "x")]
    [InlineData("Town", "Marigoldx")]
    public void A_click_selects_all_only_where_the_template_says_so(string field, string value) => WindowStage.Run(stage =>
    {
        Open(stage);
        stage.Type(field, "Marigold\n");
        stage.Seconds(.5f); // otherwise it would be a double click

        stage.Click(field);
        stage.Type("x");

        Assert.Equal(value, stage.Text(field));
    });

    [Fact]
    public void An_input_field_accepts_what_its_validator_returns() => WindowStage.Run(stage =>
    {
        Open(stage).Get<SkelninputField>("Form/Fields/Name").SetOnValidateInput(
            (text, place, typed) => char.IsDigit(typed[0]) ? null
                : place == text.Length ? typed.ToUpperInvariant()
                : typed);

        stage.Type("Name", "a1b");

        Assert.Equal("AB", stage.Text("Name"));
    });

    [Fact]
    public void A_growing_field_fills_its_scroll_area_and_keeps_the_current_line_visible() => WindowStage.Run(stage =>
    {
        var form = Open(stage).Get<ScrollArea>("Form");
        var field = form.Content.SceneObject.Child("Town").Clone(form.SceneObject);
        form.Content.SceneObject.Active = false;
        form.Content = field.RectTransform;
        field.Add<SkelnInputFieldScaler>().fontSize = 28;
        stage.Frames(2);
        Assert.Equal(form.RectTransform.Size.Y, field.RectTransform.Size.Y, tolerance: .01);

        stage.Type(field, string.Concat(Enumerable.Repeat("and longer ", 60)));

        Assert.True(field.RectTransform.Size.Y > form.RectTransform.Size.Y + 100);
        Assert.Equal(0, form.Normalized.Y, tolerance: .01);
    });

    [Theory]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void A_single_line_field_shrinks_to_its_text_unless_it_keeps_its_initial_width(bool keeps, bool shrinks) =>
        WindowStage.Run(stage =>
    {
        var field = WidgetSheet.Open(stage).Child("Controls/Input");
        float first = field.RectTransform.Size.X;
        var scaler = field.Add<SkelnInputFieldScaler>();
        (scaler.fixedWidth, scaler.keepInitWidthSize) = (false, keeps);

        stage.Type(field, "Ford");

        Assert.Equal(shrinks, field.RectTransform.Size.X < first);
    });

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_row_receives_drags_only_if_it_responds_to_them(bool respondsToDrags) => WindowStage.Run(stage =>
    {
        int drags = 0;
        var form = Open(stage).Get<ScrollArea>("Form");
        var row = form.Content.SceneObject.Child("Town/Value");
        row.Get<Text>().Touchable = true;
        EventTriggerListener.Get(row).IsResponseDrag = respondsToDrags;
        row.AddListener(EventTriggerType.Drag, (_, _) => drags++);

        stage.Drag("Town", new Vector2(0, 150));

        Assert.Equal((respondsToDrags, !respondsToDrags), (drags > 0, form.Content.AnchoredPosition.Y > 100));
    });

    [Fact]
    public void The_listener_without_drag_receives_clicks_and_leaves_drags_to_the_list() => WindowStage.Run(stage =>
    {
        int clicks = 0;
        var form = Open(stage).Get<ScrollArea>("Form");
        var row = form.Content.SceneObject.Child("Town/Value");
        row.Get<Text>().Touchable = true;
        row.Add<EventTriggerListenerWithoutDrag>().AddListener("onClick", (_, _) => clicks++);

        stage.Drag(row, new Vector2(0, 150));
        Assert.Equal(0, clicks);
        Assert.True(form.Content.AnchoredPosition.Y > 100);
        stage.Click(row);

        Assert.Equal(1, clicks);
    });

    [Fact]
    public void A_switch_toggles_two_sets_of_nodes_and_the_selected_disc_is_coloured() => WindowStage.Run(stage =>
    {
        var root = Open(stage);

        stage.Click("Switch");
        stage.Click("First");
        stage.Click("Second");

        Assert.False(stage.IsShown("Day"));
        Assert.True(stage.IsShown("Night"));
        Assert.Equal((Color.White, Theme.Color("gold")), (root.Get<Image>("First").Color, root.Get<Image>("Second").Color));
    });

    [Fact]
    public void Elements_that_ignore_touches_let_them_through_to_those_behind() => WindowStage.Run(stage =>
    {
        List<string> clicked = [];
        var root = Open(stage);
        root.Child("First").AddListener(EventTriggerType.Click, (_, _) => clicked.Add("disc"));
        var veil = new SceneObject("Veil", root.Child("First")).Add<HitArea>().SceneObject;
        veil.RectTransform.Size = new(96);
        veil.AddListener(EventTriggerType.Click, (_, _) => clicked.Add("veil"));
        var place = stage.PositionOf("First");

        stage.Tap(place);
        veil.Add<TouchIgnore>();
        stage.Seconds(.4f);
        stage.Tap(place);

        Assert.Equal(["veil", "disc"], clicked);
    });

    [Fact]
    public void A_mask_spans_the_picture_wherever_it_lies_in_its_texture_and_grey_overrides_it() => WindowStage.Run(stage =>
    {
        var root = Open(stage);
        var image = root.Get<SkelnImage>("Multiplied");
        var halves = new Texture(2, 1) { Smooth = false };
        halves.SetPixels([255, 255, 255, 0, 0, 0, 255, 255]);
        image.Picture = Content.Load<Picture>("Art/ui/white");
        image.KeepAspect = false;
        image.MaskColor = Color.White;
        image.MaskSprite = new Picture(halves);
        stage.Frames();
        Vector2 middle = stage.PositionOf(image.SceneObject), side = new(20, 0);

        var screen = Snapshot.OfScreen();
        Assert.Equal(("FFFFFF", "0000FF"), (screen[middle - side], screen[middle + side]));
        image.Grey = true;
        stage.Frames();
        Assert.Equal("FFFFFF", Snapshot.OfScreen()[middle + side]);
    }, window: true);

    [Theory]
    [InlineData("LoadingAtlas", "city", true)]
    [InlineData("CommonIcon", "icon_gold", true)]
    [InlineData("CommonIcons", "icon_gold", false)]
    public void An_atlas_is_found_by_its_tag(string tag, string picture, bool found) => Stage.Run(() =>
        UIAtlasLoader.RequestAtlas(tag, atlas => Assert.Equal(found, atlas.Alive?.Find(picture) != null)));
}
