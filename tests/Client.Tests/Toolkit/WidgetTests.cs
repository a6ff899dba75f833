namespace Client.Tests;

public class WidgetTests
{
    [Fact]
    public void A_localized_text_follows_the_language_until_code_sets_its_value() => WindowStage.Run(stage =>
    {
        var text = WidgetSheet.Open(stage).Get<SkelnText>("tabs/1/On/Text");
        string english = text.Value;

        LocalizationMgr.CurrentLanguage = "cn";
        string chinese = text.Value;
        text.Value = @"one\ntwo";
        LocalizationMgr.CurrentLanguage = "en";

        Assert.NotEqual(english, chinese);
        Assert.Equal("one\ntwo", text.Value);
    });

    [Fact]
    public void An_ellipsis_replaces_the_last_character_that_fits() => WindowStage.Run(stage =>
    {
        var text = WidgetSheet.Open(stage).Get<Text>("Controls/Choice/Caption");
        text.BestFit = false;
        text.RectTransform.Size = text.Measure("Marigold's", default).Size + Vector2.One;

        UIMgr.SetTextWithEllipsis(text, "Marigold's mill");
        Assert.Equal("Marigold'…", text.Value);
        UIMgr.SetTextWithEllipsis(text, "Marigold");
        Assert.Equal("Marigold", text.Value);
    });

    [Theory]
    [InlineData("a[1#Sun]\uFE0F[1#Sun]", "a<quad size=36 width=1 /><quad size=36 width=1 />")]
    [InlineData("[2#Sun] [1#Moon] [99999999999#Sun]", "[2#Sun] [1#Moon] [99999999999#Sun]")]
    [InlineData("[-2#example.org]!", "<color=#0008F6>[Open the page]</color>!")]
    public void Tags_become_boxes_and_links_and_unknown_ones_stay(string source, string laidOut) => WindowStage.Run(stage =>
    {
        var text = WidgetSheet.Open(stage).Get<SkelnRichText>("Controls/Rich");

        text.Value = source;

        Assert.Equal(laidOut, text.Value);
        Assert.Equal(source, text.SceneObject.Clone(text.SceneObject.Parent).Get<SkelnRichText>().Source);
    });

    [Fact]
    public void A_wrapped_link_is_clickable_on_each_of_its_lines_and_nowhere_else() => WindowStage.Run(stage =>
    {
        List<string> clicked = [];
        var text = WidgetSheet.Open(stage).Get<SkelnRichText>("Controls/Rich");
        text.OnHrefClick = (name, id) => clicked.Add($"{id}{name[..3]}");
        text.Value = "We all meet at dawn, with every line-up that we have, [-1#by the old mill at the ford]";
        stage.Frames();
        Rect[] boxes = [.. text.BoxesOf(text.HrefInfo(1)!), text.Layout.Characters[0].Box];

        foreach (var box in boxes)
            stage.Tap(Game.Config.GameInstance.UICamera!.WorldToScreen(text.Transform.ToWorld(new(box.Center, 0))).XY);

        Assert.Equal(["1by ", "1by "], clicked);
    });

    [Fact]
    public void Holding_a_message_opens_no_link_in_it() => WindowStage.Run(stage =>
    {
        List<string> heard = [];
        var text = WidgetSheet.Open(stage).Get<SkelnRichText>("Controls/Rich");
        text.SceneObject.Parent!.AddListener(EventTriggerType.LongPressEnd, (_, _) => heard.Add("held"));
        text.OnHrefClick = (name, _) => heard.Add(name);
        text.Value = "[-1#512,733]";
        stage.Frames();
        var link = text.BoxesOf(text.HrefInfo(1)!).Single().Center;

        stage.Press(Game.Config.GameInstance.UICamera!.WorldToScreen(text.Transform.ToWorld(new(link, 0))).XY);
        stage.Seconds(1.2f);
        stage.Release();

        Assert.Equal(["held"], heard);
    });

    [Fact]
    public void A_preview_keeps_the_end_that_fits_and_drops_links() => WindowStage.Run(stage =>
    {
        var text = WidgetSheet.Open(stage).Get<SkelnRichText>("Controls/Rich");
        text.IsShowTextEnd = true;

        text.Value = $"{new string('x', 200)}[-1#link] end[1#Sun]";

        Assert.Matches("^x+ end<quad[^>]+>$", text.Value);
        Assert.InRange(text.RectTransform.Size.X - text.Measure(text.Value, default).Size.X, -1, 20);
    });

    [Fact]
    public void A_slider_knows_whether_it_is_being_dragged() => WindowStage.Run(stage =>
    {
        List<string> events = [];
        var slider = WidgetSheet.Open(stage).Get<SkelnSlider>("Controls/Slider");
        slider.onPointDown = slider.onDrag = () => events.Add($"held {slider.isDrag}");
        slider.onPointUp = () => events.Add($"up {slider.isDrag}");

        stage.Drag("Slider", new Vector2(300, 0));

        Assert.Equal(["held True", "up False"], events.Distinct());
        Assert.True(slider.Value > .7f);
    });

    [Fact]
    public void A_growing_field_gains_a_line_and_keeps_its_width() => WindowStage.Run(stage =>
    {
        var field = WidgetSheet.Open(stage).Child("Controls/Growing/Field");
        stage.Type(field, "short");
        var before = field.RectTransform.Size;

        stage.Type(string.Concat(Enumerable.Repeat(" and longer", 8)));

        Assert.Equal(before.X, field.RectTransform.Size.X);
        Assert.InRange(field.RectTransform.Size.Y - before.Y, 28, 42);
    });

    [Theory]
    [InlineData("chat", 192)]
    [InlineData("moved", 192)]
    [InlineData("lowered", 0)]
    public void A_panel_moves_clear_of_the_keyboard_and_returns(string way, float topRises) => WindowStage.Run(stage =>
    {
        var panel = WidgetSheet.Open(stage).RectTransform;
        var field = panel.SceneObject.Get<InputField>("Controls/Input");
        Vector2 rest = new(panel.OffsetMin.Y, panel.OffsetMax.Y);
        if (way == "chat")
        {
            ChatViewAdaptMobileKeyBoard.Create(panel.SceneObject, field);
        }
        else
        {
            var avoider = field.SceneObject.Add<SkelnTouchKeyBoard>();
            avoider.m_MovePanel = panel;
            avoider.m_ChangRectSize = way == "lowered";
        }

        stage.Click("Input");
        ScreenKeyboard.CoveredShare = .1f;
        stage.Frames();
        Assert.Equal(rest + new Vector2(192, topRises), new(panel.OffsetMin.Y, panel.OffsetMax.Y));
        stage.Type("\n");
        stage.Frames();
        ScreenKeyboard.CoveredShare = 0;

        Assert.Equal(rest, new(panel.OffsetMin.Y, panel.OffsetMax.Y));
    });

    [Fact]
    public void A_drop_down_shows_the_choice_and_closes_after_it_or_a_click_elsewhere() => WindowStage.Run(stage =>
    {
        int? chosen = null;
        WidgetSheet.Open(stage).Get<SkelnDropdown>("Controls/Choice").Changed = index => chosen = index;

        stage.Click("Choice");
        stage.Click(stage.All("Options/Item(Clone)")[2]);

        Assert.Equal(2, chosen);
        Assert.Equal("50", stage.Text("Caption"));
        Assert.False(stage.IsShown("Options"));
        stage.Click("Choice");
        stage.Click("Check");
        Assert.False(stage.IsShown("Options"));
    });

    [Theory]
    [InlineData("OpenB", "B SectionBody")]
    [InlineData("ShutA", "SectionBody")]
    [InlineData("Section", "A")]
    [InlineData("Gifts", "A SectionBody GiftList")]
    public void A_click_expands_and_collapses_lists(string button, string open) => WindowStage.Run(stage =>
    {
        string[] lists = ["A", "B", "SectionBody", "GiftList"];
        WidgetSheet.Open(stage);
        stage.Click("tabs/3");

        stage.Click(button);

        Assert.Equal(open, string.Join(' ', lists.Where(list => stage.IsShown(list))));
    });

    [Fact]
    public void A_dial_turned_by_a_slice_shows_the_next_view() => WindowStage.Run(stage =>
    {
        var dial = WidgetSheet.Open(stage).Child("Controls/Dial");
        Assert.True(stage.IsShown("Views/B"));

        stage.Drag(stage.PositionOf("Plate/A"), stage.PositionOf("Plate/B"));

        Assert.False(stage.IsShown("Views/B"));
        Assert.True(stage.IsShown("Views/C"));
        Assert.Equal(90, dial.Child("Plate").Transform.LocalEuler.Z, tolerance: .01);
    });

    [Fact]
    public void A_loose_panel_follows_the_finger_to_the_edge_of_the_screen() => WindowStage.Run(stage =>
    {
        stage.Resize(1080, 1920);
        WidgetSheet.Open(stage);

        stage.Drag(stage.PositionOf("Loose"), new Vector2(2, Screen.Height / 2f));

        Assert.Equal(48 * Screen.Width / 1080f, stage.PositionOf("Loose").X, tolerance: 1);
        Assert.Equal(Screen.Height / 2f, stage.PositionOf("Loose").Y, tolerance: 1);
    });

    [Fact]
    public void A_safe_area_applies_the_inset_of_one_side_to_both() => WindowStage.Run(stage =>
    {
        var panel = WidgetSheet.Open(stage).Add<UISafeArea>();

        panel.ApplySafeArea(new(0, 0, Screen.Width * .9f, Screen.Height));

        Assert.Equal(.1f, panel.RectTransform.AnchorMin.X, tolerance: .001);
        Assert.Equal(.9f, panel.RectTransform.AnchorMax.X, tolerance: .001);
    });

    [Theory]
    [InlineData("opening.mp4")]
    [InlineData("Art/story/1.svg")]
    public void A_missing_or_broken_video_finishes_at_once_and_logs_a_line(string url) => Stage.Run(() =>
    {
        List<string> events = [];
        var player = new SceneObject("Screen").Add<RawImage>().SceneObject.Add<SkelnVideoPlayer>();
        player.SetOnStartListener(() => events.Add("start"));
        player.SetOnFinishListener(() => events.Add("finish"));

        player.Play(url);
        Stage.Until(() => events.Count > 0);

        Assert.Equal(["finish"], events);
        Assert.Single(Stage.Logged, line => line.Text.Contains(url));
    });

    [Fact]
    public void A_video_stays_in_sync_with_its_sound_reports_each_change_once_and_keeps_its_last_frame() => Stage.Run(() =>
    {
        List<string> events = [];
        var player = new SceneObject("Screen").Add<RawImage>().SceneObject.Add<SkelnVideoPlayer>();
        var screen = player.SceneObject.Get<RawImage>();
        var speaker = player.SceneObject.Add<AudioSource>();
        player.SetOnStartListener(() => events.Add("start"));
        player.SetOnPauseListener(() => events.Add("pause"));
        player.OnResume = () => events.Add("resume");
        player.SetOnFinishListener(() => events.Add("finish"));
        Film.Add("flags.webp", seconds: 1, [Plain(255, 0, 0), Plain(0, 255, 0), Plain(0, 0, 255)], sound: "Assets/q5/Res/Audio/coin.ogg");

        player.Play("flags.webp");
        player.SetVideoTime(5);
        Stage.Until(() => events.Count > 0);
        Assert.Equal(0, player.GetVideoTime());
        Assert.Equal(3, player.GetVideoDuration());
        Assert.True(speaker.IsPlaying);
        Stage.Pass(1.5f);
        player.Pause();
        player.Pause();
        Shows(0, 255, 0);

        player.SetVideoTimeOffset(-10);
        Shows(255, 0, 0);
        Assert.Equal(0, player.GetVideoTime());
        Assert.False(speaker.IsPlaying);

        player.Resume();
        player.Resume();
        Assert.True(speaker.IsPlaying);
        Stage.Pass(2.8f);
        Assert.Equal(["start", "pause", "resume"], events);
        Stage.Pass(1);
        player.Resume();

        Assert.Equal(["start", "pause", "resume", "finish"], events);
        Shows(0, 0, 255);

        // The video's frames are decoded in the background, so wait for the colour.
        void Shows(byte red, byte green, byte blue)
        {
            byte[] pixels = new byte[4 * 8 * 8];
            Stage.Until(() =>
            {
                screen.Texture!.GetPixels(pixels);
                return Math.Abs(pixels[0] - red) + Math.Abs(pixels[1] - green) + Math.Abs(pixels[2] - blue) < 20;
            });
        }

        static Texture Plain(byte red, byte green, byte blue)
        {
            var picture = new Texture(8, 8);
            for (int i = 0; i < 64; i++) picture.SetPixels(i % 8, i / 8, 1, 1, [red, green, blue, 255]);
            return picture;
        }
    });

    [Theory]
    [InlineData(100, false)]
    [InlineData(300, true)]
    public void A_slider_shows_an_object_above_a_given_value(float drag, bool shown) => WindowStage.Run(stage =>
    {
        ScrollingSheet.Open(stage);

        stage.Drag("Slider/Handle", new Vector2(drag, 0));

        Assert.Equal(shown, stage.IsShown("Star"));
    });

    [Fact]
    public void A_screenshot_is_saved_without_its_margin() => WindowStage.Run(stage =>
    {
        var capture = WidgetSheet.Open(stage).Child("Controls/Skewed").Add<UICapture>();

        capture.CaptureScreenUI(new(10, 20, 0, 0), out string file);

        var saved = Texture.Decode(File.ReadAllBytes(file))!;
        Assert.Equal((Screen.Width - 20, Screen.Height - 40), (saved.Width, saved.Height));
    }, window: true);
}
