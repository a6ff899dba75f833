namespace Client.Tests;

public class WindowTests
{
    class Probe : UIBase
    {
        public List<string> Hooks { get; } = [];

        public override string assetPath => "Samples/Notice";

        public override void Pop() => Hooks.Add("pop");

        protected override void OnLoad() => Hooks.Add("load");

        protected override void OnShown() => Hooks.Add("shown");

        protected override void OnHidden(bool isClearAll) => Hooks.Add("hidden");

        protected override void OnDestroyed() => Hooks.Add("destroyed");
    }

    sealed class Once : Probe
    {
        public override EUIResCacheTypeEnum UICahceType => EUIResCacheTypeEnum.IMMEDIATELY;
    }

    sealed class StaysVisible : Probe
    {
        public override bool HideIfPop => false;
    }

    sealed class Exclusive : Probe
    {
        public override EPopPanelType PopPanelType => EPopPanelType.PopUpExclusive;
    }

    sealed class Mismatched : Probe
    {
        [PopupField("Root/Words")] public Slider Wrong = null!;

        public override EPopPanelType PopPanelType => EPopPanelType.Mask;
    }

    sealed class Clockwork : Probe
    {
        [PopupField("Root/Words")] public ListeningWidget Listener = null!;

        public override EUIResCacheTypeEnum UICahceType => EUIResCacheTypeEnum.IMMEDIATELY;

        public int Seconds { get; private set; }

        protected override void OnShown() => Every(1, () => Seconds++);

        [PopupEvent(TEventType.HeroPowerUp)]
        void OnPowerUp(long before, long now) => Hooks.Add($"{before} to {now}");
    }

    sealed class ListeningWidget(SceneObject root) : UIWidgetBase(root)
    {
        public long Heard { get; private set; }

        [PopupEvent(TEventType.HeroPowerUp)]
        void OnPowerUp(long before) => Heard += before;
    }

    sealed class Tab : SceneUI
    {
        public override string assetPath => "Samples/Notice";
    }

    [Fact]
    public void A_drag_outside_a_notice_hides_only_the_notice() => WindowStage.Run(stage =>
    {
        var beneath = stage.OpenWindow<Probe>();
        var notice = stage.OpenWindow<UINotice>(new UINoticeData());

        stage.Drag(new Vector2(20, 20), new Vector2(300, 20));

        Assert.True(beneath.IsShow);
        Assert.False(notice.IsShow);
    });

    [Fact]
    public void A_cached_window_loads_once_and_is_announced_each_time() => WindowStage.Run(stage =>
    {
        List<string> news = [];
        EventMgr.RegisterEvent(TEventType.ShowUI, (string name) => news.Add($"+{name}"), news);
        EventMgr.RegisterEvent(TEventType.HideUI, (string name) => news.Add($"-{name}"), news);

        var window = stage.OpenWindow<Probe>();
        stage.Back();
        Assert.Same(window, stage.OpenWindow<Probe>());

        Assert.Equal(["load", "shown", "hidden", "pop", "shown"], window.Hooks);
        Assert.Equal(["+Probe", "-Probe", "+Probe"], news);
    });

    [Fact]
    public void The_back_key_ignores_a_toast() => WindowStage.Run(stage =>
    {
        var window = stage.OpenWindow<Probe>();
        FloatTips.FloatMsg("Saved");

        stage.Back();

        Assert.False(window.IsShow);
        Assert.Equal("Saved", stage.Toast);
    });

    [Fact]
    public void Windows_get_their_sorting_orders_from_one_counter() => WindowStage.Run(stage =>
    {
        var first = stage.OpenWindow<Probe>();
        var second = stage.OpenWindow<StaysVisible>();
        Assert.Equal((1200, 1400), (first.CanvasOrder, second.CanvasOrder));

        WndMgr.Hide<Probe>();
        stage.Back();

        Assert.Equal(1200, WndMgr.GetOrder(0));
        Assert.True(second.IsShow);
        Assert.Equal("pop", second.Hooks[^1]);
    });

    [Fact]
    public void A_window_hidden_before_its_template_arrives_never_shows() => WindowStage.Run(stage =>
    {
        var cached = WndMgr.Show<Probe>();
        var once = WndMgr.Show<Once>();
        WndMgr.Hide<Probe>();
        WndMgr.Hide<Once>();
        stage.Until(() => cached.IsLoaded);
        stage.Settle();

        Assert.Equal(["load"], cached.Hooks);
        Assert.Empty(once.Hooks);
        Assert.False(Assert.Single(UIMgr.UIRoot.Children).Active);
        Assert.Equal(1000, WndMgr.GetOrder(0));
    });

    [Fact]
    public void Showing_a_window_twice_while_it_loads_stacks_it_once() => WindowStage.Run(_ =>
    {
        WndMgr.Show<Probe>();
        WndMgr.Show<Probe>();

        Assert.Equal(["Probe"], WndMgr.GetShowUIName());
    });

    [Fact]
    public void A_new_window_hides_an_exclusive_one_and_hiding_all_spares_the_named() => WindowStage.Run(stage =>
    {
        var exclusive = stage.OpenWindow<Exclusive>();
        var once = stage.OpenWindow<Once>();
        var spared = stage.OpenWindow<StaysVisible>();
        Assert.False(exclusive.IsShow);

        WndMgr.HideAll(typeof(StaysVisible));

        Assert.Equal([spared], WndMgr.GetShowUIs());
        Assert.Equal("destroyed", once.Hooks[^1]);
        Assert.Null(WndMgr.Get<Once>());
    });

    [Fact]
    public void A_window_that_doesnt_match_its_template_is_removed_with_its_mask() => WindowStage.Run(stage =>
    {
        var notice = stage.OpenWindow<UINotice>(new UINoticeData());

        var broken = WndMgr.Show<Mismatched>();
        stage.Until(() => !broken.IsLoading);

        Assert.Equal(["Mismatched Missing Component Slider Path Root/Words"], Stage.TakeErrors());
        Assert.Same(notice, WndMgr.GetTopStackUI());
        stage.Click("Root/CloseBtn");
        Assert.False(notice.IsShow);
    });

    [Fact]
    public void Events_and_timers_declared_by_a_window_end_with_it() => WindowStage.Run(stage =>
    {
        var window = stage.OpenWindow<Clockwork>();
        EventMgr.FireEvent(TEventType.HeroPowerUp, 3L, 5L);
        stage.Seconds(2.5f);
        int seconds = window.Seconds;

        stage.Click("Root/CloseBtn");
        EventMgr.FireEvent(TEventType.HeroPowerUp, 5L, 8L);
        stage.Seconds(2.5f);

        Assert.InRange(seconds, 2, 3);
        Assert.False(window.IsShow);
        Assert.Equal(seconds, window.Seconds);
        Assert.Equal(3L, window.Listener.Heard);
        Assert.Equal(["load", "3 to 5", "hidden", "destroyed"], window.Hooks);
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Leaving_a_tab_window_for_the_city_is_delayed_and_can_be_undone(bool turnsBack) => WindowStage.Run(stage =>
    {
        List<bool> camera = [];
        var scenes = new SceneManager();
        scenes.RegistrySceneUI<Tab>("Hero");
        scenes.RegistrySceneCameraHandler("Train", camera.Add);
        var tab = stage.OpenWindow<Tab>();

        scenes.SwitchScene("Hero", "Train");
        Assert.Equal(SpecialSortingUI.BACK_DISTANCE, tab.canvas!.PlaneDistance);
        Assert.Empty(camera);
        if (turnsBack) scenes.SwitchScene("Train", "Hero");
        stage.Settle();

        Assert.Equal(turnsBack, tab.IsShow);
        Assert.Equal([!turnsBack], camera);
    });
}
