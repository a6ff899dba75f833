namespace UI;

/// <summary>
/// Turns its node, a wheel of equal fields, until a given one is on top. The lucky wheel sets off before it knows its field, and has
/// <see cref="WheelSpin"/> instead.
/// </summary>
public sealed class UISpinWheel : Component
{
    const float SecondsUntilEnd = .8f;

    /// <summary>How a spin runs: the share of the way over the share of the time. Each spin follows one of these curves.</summary>
    public List<Curve> animationCurves = [];

    /// <summary>The seconds that a spin takes, and the whole turns before its last one.</summary>
    public int randomTime = 5;

    Spin? next, current;

    /// <summary>
    /// Turns the wheel until that field is on top. During a spin this waits for its end, and only the latest request counts.
    /// </summary>
    /// <param name="itemIndex">The number of the field. That at the wheel's angle 0 is number 0.</param>
    /// <param name="delateAction">Called when the wheel stands still.</param>
    /// <param name="callback">Called after that, at once or with a short rest.</param>
    public void RotateUp(int itemNum, int itemIndex, bool cw, Action? callback, Action? delateAction, bool isDelate) => next = new()
    {
        Angle = itemNum == 0 ? 0 : 360 / itemNum * itemIndex,
        Direction = cw ? -1 : 1,
        Stopped = delateAction,
        Ended = callback,
        Rest = isDelate ? SecondsUntilEnd : 0,
    };

    /// <summary>Forgets the spin: the wheel stays as it is, and nobody is called.</summary>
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

        // Whoever was told of the stop may have ended it.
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
        Transform.Euler = new(0, 0, spin.AngleNow);
        if (spin.Age < spin.Length) return;

        spin.HasStopped = true;
        spin.Stopped?.Invoke();
    }

    sealed class Spin
    {
        /// <summary>The angle of the field on the wheel, in degrees.</summary>
        public float Angle;

        /// <summary>1, or -1 for clockwise.</summary>
        public float Direction;

        /// <summary>The seconds for which the wheel turns.</summary>
        public float Length;

        /// <summary>The seconds since the spin began.</summary>
        public float Age;

        /// <summary>The seconds for which the wheel stands still before the spin ends.</summary>
        public float Rest;

        public bool HasStopped;
        public Action? Stopped, Ended;

        float from, way;
        Curve curve = null!;

        public float AngleNow => from + way * Direction * (Age < Length ? curve.At(Age / Length) : 1);

        public void Begin(float from, int time, Curve curve)
        {
            this.from = from;
            this.curve = curve;
            Length = time;
            way = Angle + time * 360 - from % 360 * Direction;
        }
    }
}
