using DeepUI.TestCase;

namespace Client.Tests;

public class TransitionTests
{
    [Popup("Samples/Curtain")]
    internal sealed class Curtain : BasePopup
    {
        public override bool PopCloseAnim => true;

        protected override void OnStart() => BindClickListener(GetChild("Root/CloseBtn"), () => Close());

        protected override IPopupAnimation OnAnimationInit() => new BindingPopupAnimator(this);
    }

    [Popup("Samples/Note")]
    sealed class Slow : BasePopup
    {
        protected override IPopupAnimation OnAnimationInit() =>
            new DelayAnimation(this, openDelay: 1, showDelay: 1, hideDelay: 1, closeDelay: 0);
    }

    /// <summary>Asks the controller of its level for the blur, unlike any normal overlay.</summary>
    [Popup("Samples/Note")]
    internal sealed class Blurring : BasePopup
    {
        public override bool PopBackEnabled => true;

        protected override void OnOpenStart() => SceneObject.FindAbove<PopupController>()!.SetBlurActive(true);
    }

    [Popup("Samples/Note")]
    sealed class SeeThrough : BasePopup
    {
        public override bool IsSeeThrough => true;
    }

    static PopupManager Popups => PopupManager.I;

    [Fact]
    public void An_animator_opens_and_closes_its_popup_which_accepts_no_clicks_meanwhile() => WindowStage.Run(stage =>
    {
        Popups.PreLoadPanelPopup<Curtain>();
        stage.Until(() => Popups.FindPopupFromPool<Curtain>() != null);
        var popup = Popups.FindPopupFromPool<Curtain>()!;
        var board = popup.GetChild("Root")!;
        var input = popup.SceneObject.Get<CanvasGroup>();
        for (int round = 0; round < 2; round++)
        {
            bool opened = false;
            Popups.ShowPanel<Curtain>(onComplete: displayed => opened = displayed);
            stage.Seconds(.1f);
            Assert.False(opened);
            Assert.False(input.Touchable);
            Assert.InRange(stage.PositionOf(board).Y / Screen.Height, .6f, 1);
            stage.Seconds(.6f);
            Assert.True(opened);

            stage.Click("Root/CloseBtn");
            stage.Seconds(.2f);
            Assert.True(stage.IsShown(board));
            Assert.False(input.Touchable);
            stage.Seconds(.3f);
            Assert.False(popup.SceneObject.Active);
        }
    });

    [Fact]
    public void A_panel_waits_until_the_one_that_it_covers_has_hidden() => WindowStage.Run(stage =>
    {
        var slow = stage.OpenPanel<Slow>();
        Popups.ShowPanel<UINote>(new UINoteData());
        stage.Seconds(.8f);
        Assert.True(slow.SceneObject.Active);
        Assert.Null(Popups.FindPopupFromPool<UINote>());

        stage.WaitFor<UINote>();
        Assert.False(slow.SceneObject.Active);
        stage.Back();
        Assert.False(Popups.PopBack()); // the panel below is still returning
        stage.Seconds(1.1f);

        Assert.True(Popups.PopBack());
        Assert.False(Popups.AnyPopup);
    });

    [Fact]
    public void The_blur_disappears_with_its_popup_even_before_its_picture_is_ready() => WindowStage.Run(stage =>
    {
        stage.OpenPanel<Blurring>();
        Assert.True(stage.Node("PanelUI/Blur").Get<RawImage>().Texture != null);
        stage.Tap(new(20, 20));
        Assert.False(Popups.AnyPopup || stage.IsShown("PanelUI/Blur"));

        Popups.ShowPanel<Blurring>();
        Popups.ClosePopup<Blurring>();
        stage.Settle();

        Assert.False(stage.IsShown("PanelUI/Blur"));
    });

    [Fact]
    public void Windows_behind_a_transparent_layer_reappear_when_the_cover_closes() => WindowStage.Run(stage =>
    {
        stage.OpenWindow<UINotice>(new UINoticeData { words = "Behind" });
        var behind = stage.Node("Root/Words");
        stage.OpenLayer<SeeThrough>();
        stage.OpenLayer<UINote>(new UINoteData());
        Assert.False(stage.IsShown(behind));

        stage.Back();

        Assert.True(stage.IsShown(behind));
    });

    [Fact]
    public void A_window_hidden_while_it_was_opening_reappears_completely() => WindowStage.Run(stage =>
    {
        WndMgr.Show<UINotice>(new UINoticeData());
        stage.Until(() => WndMgr.IsUIShow<UINotice>());
        stage.Seconds(.05f);
        var sheet = stage.Node("Root/Words").Parent!;
        Assert.InRange(sheet.Get<CanvasGroup>().Alpha, 0, .9f);

        sheet.Active = false;
        stage.Seconds(.1f);
        sheet.Active = true;
        stage.Seconds(.1f);

        Assert.Equal((1, Vector3.One), (sheet.Get<CanvasGroup>().Alpha, sheet.Transform.LocalScale));
    });
}
