namespace UI;

/// <summary>Ready-made actions, not yet started.</summary>
public static class UIActionCreator
{
    /// <summary>How far a toast rises before it stays for a while, in units.</summary>
    public const float ToastHeight = 300;

    /// <summary>Height above the start at which a toast begins to fade out, in units.</summary>
    const float ToastExitHeight = 450;

    /// <summary>Number of steps at the end of each toast action in which the toast leaves: it rises and fades out.</summary>
    const int ToastLeavingSteps = 2;

    /// <summary>The config row that says how many seconds a toast stays.</summary>
    const int ToastRow = 10134015;
    const float DefaultToastSeconds = 3;

    const string PopTrack = "PopMoveIn";

    /// <summary>Makes a <see cref="Repeat"/> run forever.</summary>
    const int Forever = -1;

    /// <summary>The complete animation of a toast: it appears, rises, stays, rises further and fades out.</summary>
    public static Sequence FloatTipsAction(Vector2 start) => new(
        new FadeIn(.01f),
        RiseTo(start, ToastHeight, .2f, Ease.OutBack),
        new DelayAction(ToastSeconds),
        RiseTo(start, ToastExitHeight, .4f, Ease.InQuad),
        new FadeOut(.2f));

    /// <summary>Moves a toast that is in the way. It continues as if it had risen from the new start.</summary>
    /// <param name="age">How long the toast has been visible. Moving it doesn't make it stay longer.</param>
    public static Sequence MoveFloatTipsAction(Vector2 start, float age) => new(
        RiseTo(start, ToastHeight, .2f, Ease.OutCubic),
        new DelayAction(Math.Max(0, ToastSeconds - age)),
        RiseTo(start, ToastExitHeight, .4f, Ease.InQuad),
        new FadeOut(.2f));

    /// <summary>Makes a toast disappear because the next one takes its place.</summary>
    public static Sequence HideFloatTipsAction(Vector2 start) => new(
        RiseTo(start, ToastExitHeight, .4f, Ease.OutCubic),
        new FadeOut(.2f));

    /// <summary>Whether a toast that runs one of the actions above has started to leave.</summary>
    public static bool IsToastLeaving(Sequence action) => action.GetLastActionCount() <= ToastLeavingSteps;

    /// <summary>Makes a number swell and shrink back.</summary>
    public static Sequence NumChangeAction() => new(Stretch(1.5f, 1.5f, .1f), Stretch(1, 1, .35f));

    /// <summary>The new type overshoots a little.</summary>
    public static Sequence PopAppearAction(bool useNewType) => useNewType
        ? new(new ScaleSet(new(.5f)), new TrackAction(Stretch(1.05f, 1.05f, .06f), PopTrack), Stretch(1, 1, .04f))
        : new(new ScaleSet(new(.5f)), new TrackAction(Stretch(1, 1, .091f), PopTrack));

    public static UIAction PopDisappearAction(bool useNewType) =>
        useNewType
            ? new Sequence(new ScaleTo(new(1.05f, 1.05f, 1.1f), .04f), new ScaleTo(Vector3.Zero, .06f))
            : new ScaleTo(Vector3.Zero, .1f);

    /// <summary>Rocks now and then, until it is removed.</summary>
    public static Repeat RockAction()
    {
        var rock = new Sequence(Turn(10, .06f), Turn(-20, .12f), Turn(10, .06f), new DelayAction(1.2f));
        return new(rock, Forever);
    }

    /// <summary>Crouches and hops, until it is removed.</summary>
    public static Repeat AdvanceButtonAction(Vector3 initLocalScale, Vector3 initPosition)
    {
        var scale = initLocalScale;
        var place = initPosition.XY;

        // Each line is a part of the hop: crouch, jump, landing.
        var hop = new Sequence(
            Stretch(scale.X * 1.05f, scale.Y * .95f, .05f), RiseTo(place, -8, .05f), new DelayAction(.02f),
            Stretch(scale.X * .99f, scale.Y * 1.15f, .025f), RiseTo(place, 12.5f, .1f),
            new ScaleTo(scale, .025f), RiseTo(place, 0, .2f), new DelayAction(.75f));
        return new(hop, Forever);
    }

    public static ScaleTo ButtonPressAction(Vector3 initLocalScale) => Resize(initLocalScale, .88f, .1f);

    public static Sequence ButtonReleaseAction(Vector3 initLocalScale) =>
        new(Resize(initLocalScale, 1.1f, .1f), Resize(initLocalScale, .95f, .07f), new ScaleTo(initLocalScale, .04f));

    static ScaleTo Stretch(float x, float y, float seconds) => new(new(x, y, 1), seconds);

    static ScaleTo Resize(Vector3 scale, float factor, float seconds) => Stretch(scale.X * factor, scale.Y * factor, seconds);

    static RotateBy Turn(float degrees, float seconds) => new(new(0, 0, degrees), seconds);

    static float ToastSeconds
    {
        get
        {
            float seconds = CH<CConstConfig>.I(ToastRow)?.Val ?? 0;
            return seconds > 0 ? seconds : DefaultToastSeconds;
        }
    }

    static MoveTo RiseTo(Vector2 start, float height, float seconds, Ease ease = Ease.Linear) =>
        new(start + new Vector2(0, height), seconds) { Ease = ease };
}
