using DeepUI.TestCase;

namespace Client.Tests;

/// <summary>
/// Opens and closes popups at random, even while others are loading or moving, and checks the screen when everything has settled.
/// </summary>
public class PopupOrderTests
{
    const int Rounds = 12;
    const float MaxChainSeconds = 6;

    static readonly string[] Levels = ["DialogUI", "PanelUI", "LayerUI"];

    [Popup("Samples/Note")]
    class Plain : BasePopup
    {
        public override bool PopBackEnabled => true;
    }

    sealed class Once : Plain
    {
        public override bool DisposeOnClose => true;
    }

    sealed class Mandatory : Plain, IRequiresAnswer;

    sealed class Slow : Plain
    {
        protected override IPopupAnimation OnAnimationInit() => new DelayAnimation(this, .5f, .4f, .3f, .2f);
    }

    [Popup("Samples/Curtain")]
    sealed class Curtain : BasePopup
    {
        public override bool PopCloseAnim => true;

        protected override IPopupAnimation OnAnimationInit() => new BindingPopupAnimator(this);
    }

    static PopupManager Popups => PopupManager.I;

    static SceneObject Root => Scenes.FindTagged("UICamera")!.Parent!;

    public static TheoryData<int> Seeds => [.. Enumerable.Range(0, 25)];

    [Theory]
    [MemberData(nameof(Seeds))]
    public void Each_level_shows_its_topmost_popup_and_only_the_highest_one_dims(int seed) => WindowStage.Run(stage =>
    {
        var dice = new Random(seed);
        for (int round = 0; round < Rounds; round++)
        {
            for (int steps = dice.Next(1, 8); steps > 0; steps--)
            {
                Step(dice, dice.Next(5));
                stage.Frames(dice.Next(3) == 0 ? 0 : dice.Next(25));
            }

            stage.Seconds(MaxChainSeconds);
            CheckScreen();
        }
    });

    [Fact]
    public void An_overtaken_clear_request_closes_nothing_that_opens_later() => WindowStage.Run(stage =>
    {
        stage.OpenLayer<Slow>();
        Popups.ClearAllDeepUI();
        Popups.ShowLayer<Once>();
        Popups.ClearAllDeepUI();

        stage.OpenLayer<Plain>();
        stage.OpenLayer<Curtain>();
        Popups.ClearLayer<Curtain>();
        stage.Seconds(MaxChainSeconds);

        Assert.NotNull(Popups.FindPopup<Plain>());
    });

    static void Step(Random dice, int kind)
    {
        switch (kind)
        {
            case 0: Step<Plain>(dice); break;
            case 1: Step<Once>(dice); break;
            case 2: Step<Slow>(dice); break;
            case 3: Step<Mandatory>(dice); break;
            default: Step<Curtain>(dice); break;
        }
    }

    static void Step<T>(Random dice) where T : BasePopup
    {
        var priority = dice.Next(5) switch { 0 => Priority.Low, 1 => Priority.Normal, _ => Priority.High };
        Action[] steps =
        [
            () => Popups.ShowDialog<T>(priority: priority), () => Popups.ShowPanel<T>(priority: priority),
            () => Popups.ShowLayer<T>(priority: priority),
            () => Popups.ShowDialog<T>(), () => Popups.ShowPanel<T>(), () => Popups.ShowLayer<T>(),
            () => Popups.ClearDialog<T>(), () => Popups.ClearPanel<T>(), () => Popups.ClearLayer<T>(),
            () => Popups.PopBack(), () => Popups.PopBack(), () => Popups.ClearAllDialog(), Popups.ClearAllDeepUI,
        ];
        steps[dice.Next(steps.Length)]();
    }

    static void CheckScreen()
    {
        bool[] open = [.. Levels.Select(level => Root.Child(level).Get<PopupController>().AnyPopup)];
        string[] shown = [.. Levels.Select(level => string.Join(' ', Root.Child(level).Children.Where(IsShownPopup).Select(Describe)))];

        Assert.Equal(open.Select(any => any ? "touchable" : ""), shown);
        Assert.Equal(Array.IndexOf(open, true), Array.FindIndex(Levels, level => Root.Child($"{level}/Mask").Active));
        Assert.InRange(Levels.Count(level => Root.Child($"{level}/Mask").Active), 0, 1);
        Assert.Equal(open[^1] ? 0 : 1, UIMgr.UIRoot.Transform.LocalScale.Z);
    }

    static bool IsShownPopup(SceneObject node) => node.Active && node.Name is not ("Mask" or "Blur");

    static string Describe(SceneObject popup) => popup.Get<CanvasGroup>().Touchable ? "touchable" : "locked";
}
