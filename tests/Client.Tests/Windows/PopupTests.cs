namespace Client.Tests;

public class PopupTests
{
    static readonly List<string> Hooks = [];

    static PopupManager Popups => PopupManager.I;

    /// <summary>Logs each hook that is called, with the data of the current request.</summary>
    [Popup("Samples/Note")]
    class A : BasePopup
    {
        protected override void OnOpenStart() => Note("open");

        protected override void OnShowStart() => Note("show");

        protected override void OnBackComplete() => Note("back");

        protected override void OnHideStart() => Note("hide");

        protected override void OnCloseStart() => Note("close");

        protected override void OnDispose() => Note("dispose");

        void Note(string hook) => Hooks.Add($"{GetType().Name}{Data}.{hook}");
    }

    sealed class B : A;

    [CloseOn(TEventType.AllianceExitSuccess)]
    sealed class Member : A;

    sealed class Disposable : A
    {
        public override bool DisposeOnClose => true;
    }

    sealed class Animated : A
    {
        public override bool PopCloseAnim => true;

        protected override IPopupAnimation OnAnimationInit() => new BindingPopupAnimation(this);
    }

    sealed class ClosesAtOnce : A
    {
        protected override void OnOpenStart() => Close();
    }

    sealed class Mismatched : A
    {
        [PopupField("Root/Nowhere")] public Text Missing = null!;
    }

    sealed class ThrowsOnCreation : A
    {
        public ThrowsOnCreation() => throw new InvalidOperationException("no luck");
    }

    static void Run(Action<WindowStage> test) => WindowStage.Run(stage =>
    {
        Hooks.Clear();
        test(stage);
    });

    static bool IsMasked(string level) => Scenes.FindTagged("UICamera")!.Parent!.Child($"{level}/Mask").Active;

    [Fact]
    public void Opening_a_popup_again_loads_nothing_and_searches_no_nodes() => WindowStage.Run(stage =>
    {
        var note = stage.OpenPanel<UINote>(new UINoteData());
        var words = stage.Node("Root/Words");
        note.Close();
        foreach (var node in note.SceneObject.AllBelow<Transform>(inactive: true))
            node.SceneObject.Name = "renamed";

        Popups.ShowPanel<UINote>(new UINoteData { words = "Again" });

        Assert.Equal("Again", words.Get<Text>().Value);
    });

    [Theory]
    [InlineData(Priority.High, "A.open A.hide B.open B.close A.show")]
    [InlineData(Priority.Normal, "A.open A.close B.open")]
    [InlineData(Priority.Low, "A.open A.close B.open")]
    public void The_priority_decides_which_popup_waits(Priority priority, string hooks) => Run(stage =>
    {
        stage.OpenPanel<A>();
        Popups.ShowPanel<B>(priority: priority);
        stage.Settle();

        stage.Back();
        stage.Settle();

        Assert.Equal(hooks, string.Join(' ', Hooks));
    });

    [Fact]
    public void A_popup_that_closes_on_an_event_also_closes_where_it_waits_a_second_time() => Run(stage =>
    {
        stage.OpenPanel<Member>();
        stage.OpenPanel<B>();
        stage.OpenPanel<Member>();

        EventMgr.FireEvent(TEventType.AllianceExitSuccess);
        stage.Settle();
        Assert.NotNull(Popups.FindPopup<B>());
        stage.Back();
        stage.Settle();

        Assert.False(Popups.AnyPopup);
    });

    [Fact]
    public void A_popup_that_closes_itself_below_another_doesnt_reappear() => Run(stage =>
    {
        var covered = stage.OpenPanel<A>();
        stage.OpenPanel<B>();

        covered.Close();
        stage.Settle();
        Assert.True(Popups.FindPopup<B>()!.SceneObject.Active);
        stage.Back();
        stage.Settle();

        Assert.Equal("A.open A.hide B.open A.close B.close", string.Join(' ', Hooks));
        Assert.False(Popups.AnyPopup || IsMasked("PanelUI"));
    });

    [Fact]
    public void Two_requests_share_one_popup_which_survives_the_first_close() => Run(stage =>
    {
        var first = stage.OpenDialog<Disposable>(1);
        Assert.Same(first, stage.OpenDialog<Disposable>(2));

        stage.Back();
        stage.Back();
        stage.Settle();

        Assert.Equal("1.open 1.hide 2.open 2.close 1.show 1.close .dispose", string.Join(' ', Hooks).Replace("Disposable", ""));
        Assert.True(first.SceneObject == null);
    });

    [Fact]
    public void The_back_key_works_down_the_levels_and_only_the_highest_dims() => Run(stage =>
    {
        var window = stage.OpenWindow<UINotice>(new UINoticeData());
        stage.OpenLayer<A>(1);
        stage.OpenPanel<A>(2);
        stage.OpenDialog<A>(3);
        Assert.True(IsMasked("DialogUI"));
        Assert.False(IsMasked("PanelUI"));
        Assert.False(IsMasked("LayerUI"));
        Hooks.Clear();

        stage.Back();
        Assert.False(IsMasked("DialogUI"));
        Assert.True(IsMasked("PanelUI"));
        Assert.False(IsMasked("LayerUI"));
        stage.Back();
        stage.Back();
        Assert.True(window.IsShow);
        stage.Back();

        Assert.Equal(["A3.close", "A2.close", "A1.close"], Hooks);
        Assert.False(window.IsShow || IsMasked("LayerUI"));
    });

    [Fact]
    public void A_new_layer_is_in_front_while_the_old_one_has_the_same_order() => Run(stage =>
    {
        var old = stage.OpenLayer<A>();
        Popups.ShowLayer<Animated>();
        stage.Until(() => Hooks.Contains("Animated.open"));
        var front = Popups.FindPopup<Animated>()!;
        front.SceneObject.Get<CanvasGroup>().Touchable = true;

        List<SceneObject> hits = [];
        stage.Frames(4);
        UIInput.FindHits(new(Screen.Width / 2f, Screen.Height / 2f), hits);

        Assert.Equal(old.canvas.SortingOrder, front.canvas.SortingOrder);
        Assert.Equal([front.canvas, old.canvas], hits.Select(hit => hit.FindAbove<Canvas>()!).Distinct().Take(2));
        stage.Settle();
        stage.Back();
        stage.Settle();
        Assert.Equal("A.open Animated.open A.hide A.show Animated.close A.back", string.Join(' ', Hooks));
    });

    [Fact]
    public void A_layer_hides_the_older_windows_until_the_last_one_closes() => Run(stage =>
    {
        stage.OpenWindow<UINotice>(new UINoticeData { words = "Old" });
        var words = stage.Node("Root/Words");
        stage.OpenLayer<A>();
        Popups.ShowLayer<B>(priority: Priority.Low);

        stage.Back();
        stage.WaitFor<B>();
        Assert.Equal(0, UIMgr.UIRoot.Transform.LocalScale.Z);
        stage.Back();
        stage.Settle();

        Assert.True(stage.IsShown(words));
    });

    [Fact]
    public void Popups_open_answer_and_close_while_the_game_is_paused() => Run(stage =>
    {
        Clock.Scale = 0;
        var popup = stage.OpenPanel<Animated>();
        popup.SceneObject.Child("Root/CloseBtn").OnClick(() => popup.Close());

        stage.Click("Root/CloseBtn");
        stage.Settle();

        Assert.False(popup.SceneObject.Active || Popups.AnyPopup || IsMasked("PanelUI"));
    });

    [Fact]
    public void A_closing_popup_stays_visible_but_accepts_no_second_click() => Run(stage =>
    {
        int agreed = 0;
        stage.OpenPanel<UINote>(new UINoteData { onAgreed = () => agreed++ });
        var button = stage.PositionOf("Root/OKBtn");

        stage.Tap(button);
        Assert.True(stage.IsShown("Root/OKBtn"));
        stage.Tap(button);
        stage.OpenPanel<UINote>(new UINoteData { words = "Again", onAgreed = () => agreed += 10 });
        stage.Click("Root/OKBtn");

        Assert.Equal(11, agreed);
    });

    [Fact]
    public void A_template_that_lacks_a_mandatory_node_is_reported_in_one_line_and_the_game_continues() => Run(stage =>
    {
        bool? displayed = null;
        stage.OpenPanel<UINote>(new UINoteData());

        Popups.ShowPanel<Mismatched>(onComplete: result => displayed = result);
        stage.Until(() => displayed != null);

        Assert.Equal(["Mismatched Missing Mandatory Path Root/Nowhere"], Stage.TakeErrors());
        Assert.False(displayed);
        stage.Click("Root/CloseBtn");
        Assert.False(Popups.AnyPopup || IsMasked("PanelUI"));
    });

    [Fact]
    public void A_popup_whose_constructor_throws_leaves_no_mask() => Run(stage =>
    {
        bool? displayed = null;

        Popups.ShowPanel<ThrowsOnCreation>(onComplete: result => displayed = result);

        Assert.Contains("no luck", Assert.Single(Stage.TakeErrors()));
        Assert.False(displayed);
        Assert.False(Popups.AnyPopup);
        Assert.False(IsMasked("PanelUI"));
    });

    [Fact]
    public void A_request_that_ends_before_it_is_displayed_leaves_no_mask() => Run(stage =>
    {
        Popups.ShowPanel<A>();
        Popups.ClearPanel<A>();
        Popups.ShowLayer<ClosesAtOnce>();
        stage.Until(() => Popups.FindPopupFromPool<A>() != null && Popups.FindPopupFromPool<ClosesAtOnce>() != null);

        Assert.False(Popups.AnyPopup || IsMasked("PanelUI") || IsMasked("LayerUI"));
        Assert.Equal(1, UIMgr.UIRoot.Transform.LocalScale.Z);
    });

    [Fact]
    public void The_second_half_of_a_double_click_doesnt_close_what_the_first_opened() => Run(stage =>
    {
        stage.Tap(new(20, 20));
        Popups.ShowDialog<UINote>(new UINoteData());
        stage.Until(() => Popups.FindPopup<UINote>()?.Context?.Exposure == true);

        stage.Tap(new(20, 20));
        Assert.NotNull(Popups.FindPopup<UINote>());

        stage.Settle();
        stage.Tap(new(20, 20));
        Assert.Null(Popups.FindPopup<UINote>());
    });

    [Fact]
    public void A_click_outside_a_popup_closes_it_only_if_it_allows_that() => Run(stage =>
    {
        stage.OpenPanel<A>();
        stage.OpenDialog<UINote>(new UINoteData());

        stage.Tap(new(20, 20));
        stage.Settle();
        stage.Tap(new(20, 20));

        Assert.Null(Popups.FindPopup<UINote>());
        Assert.NotNull(Popups.FindPopup<A>());
    });

    [Fact]
    public void A_declared_event_closes_every_request_of_its_popup() => Run(stage =>
    {
        stage.OpenPanel<UINote>(new UINoteData());
        stage.OpenPanel<UINote>(new UINoteData());
        stage.Back();

        EventMgr.FireEvent(TEventType.AllianceExitSuccess);

        Assert.False(Popups.AnyPopup);
    });

    [Fact]
    public void A_pipeline_that_was_put_away_is_restored_unchanged() => Run(stage =>
    {
        Popups.RegistryPipelines("battle");
        stage.OpenPanel<A>();

        Popups.PackageAllPopup("battle");
        Assert.False(Popups.AnyPopup || IsMasked("PanelUI"));
        Popups.PackageAllPopup(PopupManager.DEFAULT_PIPELINE);
        Popups.ReleaseAllPopup();
        stage.Settle();

        Assert.Equal("A.open A.hide A.show", string.Join(' ', Hooks));
        Assert.Throws<ArgumentException>(() => Popups.ShowPanel<A>(pipeline: "nowhere"));
    });
}
