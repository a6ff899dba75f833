namespace UI;

/// <summary>
/// Spins its node, a wheel of equal fields, until a given field is on top. The game doesn't use it: the lucky wheel starts before its
/// field is known, and has <see cref="WheelSpin"/>.
/// </summary>
public sealed class UISpinWheel : Component
{
    const float EndDelay = .8f;

    /// <summary>Easing curves (progress over time). Each spin uses one of them.</summary>
    public List<Curve> animationCurves = [];

    /// <summary>Duration of a spin in seconds, and roughly the number of its turns.</summary>
    public int randomTime = 5;

    Spin? next, current;

    /// <summary>
    /// Spins the wheel until the given field is on top. A request made during a spin starts when that spin ends; only the latest one
    /// counts.
    /// </summary>
    /// <param name="itemIndex">Index of the field, counted against the direction of the spin. Field 0 is on top when the wheel's angle is
    /// 0.</param>
    /// <param name="delateAction">Called when the wheel has stopped.</param>
    /// <param name="callback">Called after that, either immediately or after a short pause.</param>
    public void RotateUp(int itemNum, int itemIndex, bool cw, Action? callback, Action? delateAction, bool isDelate) => next = new()
    {
        Angle = itemNum == 0 ? 0 : 360 / itemNum * itemIndex,
        Direction = cw ? -1 : 1,
        Stopped = delateAction,
        Ended = callback,
        Rest = isDelate ? EndDelay : 0,
    };

    /// <summary>
    /// Cancels the current spin. The wheel stays where it is, and the spin's callbacks don't run. A spin that was requested in the meantime
    /// still starts.
    /// </summary>
    public void Clear() => current = null;

    protected override void OnStart()
    {
        if (animationCurves is []) animationCurves.Add(new Curve(new(0, 0), new(.5f, .5f, 1, 1), new(1, 1)));
    }

    protected override void OnUpdate()
    {
        if (current == null && next != null) BeginNext();
        if (current is not { } spin) return;

        if (!spin.HasStopped) Turn(spin);

        // The callback for the stop may have cancelled the spin.
        if (current == spin && spin.HasStopped && spin.Age >= spin.Length + spin.Rest)
        {
            current = null;
            spin.Ended?.Invoke();
        }

        spin.Age += Clock.Delta;
    }

    void BeginNext()
    {
        current = next!;
        next = null;
        current.Begin(Transform.Euler.Z, randomTime, animationCurves[Random.Shared.Next(animationCurves.Count)]);
    }

    void Turn(Spin spin)
    {
        Transform.Euler = new(0, 0, spin.CurrentAngle);
        if (spin.Age < spin.Length) return;

        spin.HasStopped = true;
        spin.Stopped?.Invoke();
    }

    sealed class Spin
    {
        /// <summary>Angle of the target field on the wheel, in degrees.</summary>
        public float Angle;

        /// <summary>1 for anticlockwise, -1 for clockwise.</summary>
        public float Direction;

        /// <summary>How long the wheel turns, in seconds.</summary>
        public float Length;

        /// <summary>Seconds since the spin began.</summary>
        public float Age;

        /// <summary>Pause between the stop and the end of the spin, in seconds.</summary>
        public float Rest;

        public bool HasStopped;
        public Action? Stopped, Ended;

        float from, way;
        Curve curve = null!;

        public float CurrentAngle => from + way * Direction * (Age < Length ? curve.At(Age / Length) : 1);

        public void Begin(float from, int time, Curve curve)
        {
            this.from = from;
            this.curve = curve;
            Length = time;
            way = Angle + time * 360 - from % 360 * Direction;
        }
    }
}
