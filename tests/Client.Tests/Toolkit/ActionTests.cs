namespace Client.Tests;

public class ActionTests
{
    static SceneObject Picture() => new SceneObject("Picture").Add<Image>().SceneObject.Add<UISkewImage>().SceneObject;

    static readonly Dictionary<string, (Func<UIAction> Make, Func<SceneObject, float> Read, float Half, float End)> Kinds = new()
    {
        ["move to"] = (() => new MoveTo(new Vector3(30, 0, 9), 1), go => go.RectTransform.AnchoredPosition.X, 20, 30),
        ["move by"] = (() => new MoveBy(new(30, 0), 1), go => go.RectTransform.AnchoredPosition.X, 25, 40),
        ["curve"] =
            (() => new BezirAction(default, new(8, 0, 0), new Vector3(0, 8, 0), 1), go => go.RectTransform.AnchoredPosition.Y, 4, 0),
        ["scale by"] = (() => new ScaleBy(new(1, 1, 0), 1), go => go.Transform.LocalScale.X, 1.5f, 2),
        ["the long way round"] = (() => new RotateTo(new(0, 0, 10), 1), go => go.Transform.LocalEuler.Z, 180, 10),
        ["skew to"] = (() => new SkewTo(new(8, 0, 0), default, default, default, 1), go => go.Get<UISkewImage>().OffsetLeftTop.X, 4, 8),
        ["fade to, from 0"] = (() => new FadeTo(1, .6f), go => go.Get<Image>().Tint.A, .3f, .6f),
        ["fade out all"] = (() => new FadeOutAll(1), go => go.Get<CanvasGroup>().Alpha, .5f, 0),
        ["colour, as a tint"] = (() => new ColorTo(Color.Black, 1), go => go.Get<Image>().Tint.R + go.Get<Image>().Color.R, 1.5f, 1),
    };

    public static TheoryData<string> KindNames => [.. Kinds.Keys];

    [Theory]
    [MemberData(nameof(KindNames))]
    public void A_timed_action_runs_evenly_and_ends_exactly(string kind) => WindowStage.Run(stage =>
    {
        var (make, read, half, end) = Kinds[kind];
        var target = Picture();
        var action = make().Clone();
        target.RectTransform.AnchoredPosition = new(10, 0);
        target.Transform.LocalEuler = new(0, 0, 350);

        UIActionMgr.RunAction(target, action);
        stage.Seconds(.5f);
        Assert.Equal(half, read(target), tolerance: .01);
        stage.Seconds(.6f);

        Assert.Equal(end, read(target), tolerance: .01);
        Assert.True(action.IsEnd());
    });

    [Theory]
    [InlineData("PopMoveIn", 75)]
    [InlineData("no such track", 50)]
    public void A_track_controls_the_pace_of_each_repetition_of_an_action(string track, float half) => WindowStage.Run(stage =>
    {
        TrackMgr.Init("Assets/Res/Track/track_assets.asset");
        var target = Picture();
        var action = new Repeat(new TrackAction(new MoveBy(new(100, 0), 1), track), 2);

        UIActionMgr.RunAction(target, action);

        // Each of the two actions around the movement delays its start by a frame.
        stage.Frames(2);
        stage.Seconds(.5f);
        Assert.Equal(half, target.RectTransform.AnchoredPosition.X, tolerance: .5);
        stage.Seconds(2);

        Assert.Equal(200, target.RectTransform.AnchoredPosition.X);
        Assert.True(action.IsEnd());
    });

    [Theory]
    [InlineData(0)]
    [InlineData(3)]
    public void Each_repetition_starts_where_the_last_ended(int count) => WindowStage.Run(stage =>
    {
        var target = Picture();
        int calls = 0;
        var step = new Sequence(new Together(new MoveBy(new(10, 0), .2f), new DelayAction(0)), new CallFunc(() => calls++));

        UIActionMgr.RunAction(target, new Repeat(step, count));
        stage.Seconds(3);

        Assert.Equal((count, 10f * count), (calls, target.RectTransform.AnchoredPosition.X));
    });

    [Fact]
    public void An_imitator_copies_changes_only_while_its_bound_action_runs() => WindowStage.Run(stage =>
    {
        var model = Picture();
        var imitator = Picture();
        var first = new MoveBy(new(100, 0), 1);
        imitator.Transform.LocalPosition = new(7, 0, 0);
        UIActionMgr.RunAction(imitator, new BindAction(new ImitateAction(model), boundTo: first));
        UIActionMgr.RunAction(model, new Sequence(first, new MoveBy(new(500, 0), 1)));

        stage.Seconds(3);

        // The imitator sees each step one update late.
        Assert.InRange(imitator.Transform.LocalPosition.X, 100, 107);
    });

    [Fact]
    public void A_follower_never_overshoots() => WindowStage.Run(stage =>
    {
        var camera = new SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        camera.Orthographic = true;
        camera.HalfHeight = Screen.Height / 2f;
        camera.Transform.Position = new(0, 0, -10);
        var (follower, goal) = (new SceneObject("Follower"), new SceneObject("Goal"));
        goal.Transform.Position = new(12, 0, 0);
        UIActionMgr.RunAction(follower, new FollowAction(goal, speed: 5));

        foreach (float expected in new[] { 5, 10, 12, 12 })
        {
            stage.Frames();
            Assert.Equal(expected, follower.Transform.Position.X, tolerance: .01);
        }
    });

    [Fact]
    public void A_callback_that_throws_stops_neither_its_sequence_nor_the_others() => WindowStage.Run(stage =>
    {
        int calls = 0;
        UIActionMgr.RunAction(
            Picture(), new Sequence(new CallFunc(() => throw new InvalidOperationException("Broken")), new CallFunc(() => calls++)));
        UIActionMgr.RunAction(Picture(), new CallFunc(() => calls++));

        stage.Frames(5);

        Assert.Equal(2, calls);
        Assert.Contains("Broken", Assert.Single(Stage.TakeErrors()));
    });

    [Fact]
    public void Removing_all_actions_of_a_target_doesnt_affect_later_ones() => WindowStage.Run(stage =>
    {
        var target = Picture();
        UIActionMgr.RunAction(target, new MoveBy(new(100, 0), 1));
        stage.Seconds(.5f);

        UIActionMgr.RemoveTargetAllAction(target);
        UIActionMgr.RunAction(target, new ScaleTo(new(2), .2f));
        stage.Seconds(1);

        Assert.Equal(50, target.RectTransform.AnchoredPosition.X, tolerance: .01);
        Assert.Equal(2, target.Transform.LocalScale.X);
    });

    [Fact]
    public void While_paused_only_unscaled_actions_run_and_a_destroyed_target_ends_its_action() => WindowStage.Run(stage =>
    {
        var paused = new DelayAction(.1f);
        var moving = new DelayAction(.1f);
        var doomed = new Repeat(new MoveBy(Vector2.One, 1), -1);
        moving.SetUnScaleTime(true);
        Clock.Scale = 0;
        foreach (var action in new UIAction[] { paused, moving, doomed })
            UIActionMgr.RunAction(Picture(), action);

        doomed.GetTarget().Destroy();
        stage.Seconds(1);

        Assert.False(paused.IsEnd());
        Assert.True(moving.IsEnd());
        Assert.True(doomed.IsEnd());
    });

    [Fact]
    public void The_game_slows_to_a_stop_on_time_even_if_the_actions_target_is_hidden() => WindowStage.Run(stage =>
    {
        var target = Picture();
        var action = new TimeScaleTo(0, 1);
        action.SetUnScaleTime(true);
        UIActionMgr.RunAction(target, action);
        target.Active = false;

        stage.Seconds(.5f);
        Assert.Equal(.5f, Clock.Scale, tolerance: .01);
        stage.Seconds(.6f);

        Assert.Equal(0, Clock.Scale);
        Assert.True(action.IsEnd());
    });
}
