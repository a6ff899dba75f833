namespace UI;

/// <summary>
/// A label with one of the player's power values. If the value rises while it is visible, the number can count up, and a glow can fly to it
/// from where the power was gained.
/// </summary>
public sealed class PowerText : Component
{
    /// <summary>Duration of each of the glow's two flights, and of the pause between them.</summary>
    const float LegSeconds = .6f;
    const float CountSeconds = 1.2f;

    const int MinDetour = 100, MaxDetour = 300;

    /// <summary>The kind of power; below 1, as in all templates, the label shows the total.</summary>
    public int PowerID;

    /// <summary>If false, changes are shown without animation.</summary>
    public bool ShowPowerTip;

    /// <summary>Where the gain appears, between the glow's two flights.</summary>
    public Transform centerPoint;

    /// <summary>Where the glow lands.</summary>
    public Transform endPoint;

    public SceneObject powerLoop, powerText;
    public Text addPowerText;
    public SceneObject powetTargetParticle;

    Text textLabel = null!;
    long curValue;
    Tween? countTween;

    /// <summary>Where the power was gained; null if nothing should fly.</summary>
    Transform? startPoint;

    /// <summary>The flight of the glow.</summary>
    Tween? aniTweenSeq;

    /// <summary>The gained amount, which pops up when the glow pauses, and then fades out.</summary>
    Tween? textPlaySeq;

    /// <summary>Returns a random point around the middle of the straight line, but always inside the rectangle between its ends.</summary>
    public static Vector2 Detour(Vector2 from, Vector2 to)
    {
        var aside = new Vector2(Aside(), Aside());
        return Vector2.Clamp((from + to) / 2 + aside, Vector2.Min(from, to), Vector2.Max(from, to));

        static int Aside() => Dice.Between(MinDetour, MaxDetour) * (Dice.Between(0, 2) == 0 ? 1 : -1);
    }

    protected override void OnCreate()
    {
        textLabel = SceneObject.Get<Text>();
        HideFlight();
    }

    protected override void OnEnable()
    {
        EventMgr.RegisterEvent(TEventType.PlayerPowerChange, () => Refresh(mayPlay: true), this);
        EventMgr.RegisterEvent(TEventType.PowerFlyStartPointSet, (Transform from) => { startPoint = from; }, this);
        Refresh(mayPlay: false);
    }

    protected override void OnDisable()
    {
        EventMgr.UnregisterEvent(this);
        StopFlight();
        countTween?.Kill();
    }

    void Refresh(bool mayPlay)
    {
        long? current = PowerID > 0 ? LPlayer.I.GetPower(PowerID)?.val : LPlayer.I.TotalPower;
        if (current is not { } power) return;

        // A count still in progress belongs to the previous gain.
        countTween?.Complete();
        if (!mayPlay || !ShowPowerTip || power == curValue)
        {
            Write(power);
            return;
        }

        addPowerText.Value = $"{power - curValue:+0;-0}";
        if (startPoint.Alive is { } from)
            Fly(from.Position, power);
        else
            CountTo(power);
    }

    void Write(long power)
    {
        curValue = power;
        textLabel.Value = UIStringUtils.ExchangeCostValue(power);
    }

    void Fly(Vector3 from, long power)
    {
        StopFlight();
        powerLoop.Transform.Position = from;
        powerLoop.Active = true;
        aniTweenSeq = Tween.Chain(
            Leg(from, centerPoint.Position).OnEnd(ShowGain),
            Tween.Pause(LegSeconds).OnEnd(() => powerLoop.Active = true),
            Leg(centerPoint.Position, endPoint.Position).OnEnd(() => Land(power)));
    }

    Tween Leg(Vector3 from, Vector3 to)
    {
        var camera = GameInstance.UICamera!;
        var (start, end) = (camera.WorldToScreen(from), camera.WorldToScreen(to));
        var between = camera.ScreenToWorld(new(Detour(start.XY, end.XY), (start.Z + end.Z) / 2));
        return Tween.Path(powerLoop.Transform, CatmullRom.Interpolate(from, between, to), LegSeconds);
    }

    void ShowGain()
    {
        const float fadeSeconds = .5f;
        const float rise = 20;

        var gain = powerText.Transform;
        var group = powerText.Get<CanvasGroup>();

        powerLoop.Active = false;
        powerText.Active = true;
        group.Alpha = 1;
        gain.LocalPosition = default;
        gain.LocalScale = default;
        textPlaySeq = Tween.Chain(
            Tween.Scale(gain, new(1.2f), .2f),
            Tween.Scale(gain, new(1), .1f),
            Tween.Pause(.3f),
            Tween.Run(powerText, fadeSeconds, Leave)).OnEnd(() => powerText.Active = false);

        void Leave(float share)
        {
            group.Alpha = 1 - share;
            gain.LocalPosition = new(0, rise * share, 0);
        }
    }

    void Land(long power)
    {
        startPoint = null;
        powerLoop.Active = false;
        powetTargetParticle.Active = true;
        CountTo(power);
    }

    void CountTo(long power)
    {
        countTween?.Kill();
        if (power <= 0) return;

        long from = curValue;
        if (from < power)
            countTween = Tween.Run(textLabel, CountSeconds, WriteProgress);
        else
            Write(power);

        void WriteProgress(float share)
        {
            double gained = (power - from) * (double)share;
            Write(from + (long)gained);
        }
    }

    void StopFlight()
    {
        aniTweenSeq?.Kill();
        textPlaySeq?.Kill();
        HideFlight();
    }

    void HideFlight()
    {
        powerLoop.Active = false;
        powerText.Active = false;
        powetTargetParticle.Active = false;
    }
}
