namespace UI;

/// <summary>
/// Turns a wheel of twelve fields. It sets off at once, and slows down when it knows where to stop, however late that comes: it never
/// jumps.
/// </summary>
public sealed class WheelSpin(Transform wheel)
{
    const int Fields = 12;
    const float Step = 360f / Fields;

    /// <summary>How long the wheel gathers speed.</summary>
    const float RiseSeconds = 2.5f;

    /// <summary>How many degrees it turns meanwhile.</summary>
    const float RiseWay = 4 * 360;

    /// <summary>How long it slows down.</summary>
    const float FallSeconds = 2;

    /// <summary>How many degrees it turns meanwhile at least. Up to a turn more leads to its field.</summary>
    const float LeastFall = 2 * 360;

    /// <summary>In degrees a second.</summary>
    const float FullSpeed = 3 * RiseWay / RiseSeconds;

    /// <summary>The angle at which the wheel began to gather speed or to slow down.</summary>
    float from;

    /// <summary>How many seconds ago that was.</summary>
    float age;

    /// <summary>How many degrees it turns while it slows down.</summary>
    float way;

    bool isFalling;
    int? target;
    Action? arrived;

    public bool IsTurning { get; private set; }

    /// <summary>In degrees a second.</summary>
    public float Speed => (IsTurning, isFalling) switch
    {
        (false, _) => 0,
        (_, true) => 3 * way / FallSeconds * MathF.Pow(1 - Math.Min(1, age / FallSeconds), 2),
        _ => FullSpeed * MathF.Pow(Math.Min(1, age / RiseSeconds), 2),
    };

    /// <summary>Sets off. The wheel turns until it is told where to stop.</summary>
    public void Start()
    {
        IsTurning = true;
        isFalling = false;
        target = null;
        from = wheel.LocalEuler.Z;
        age = 0;
    }

    /// <param name="field">Its number, from 1.</param>
    public void StopAt(int field, Action onArrived)
    {
        if (!IsTurning) Start();
        target = field;
        arrived = onArrived;
    }

    /// <summary>Stands there at once, for players who don't want to wait.</summary>
    public void JumpTo(int field)
    {
        Halt();
        wheel.LocalEuler = new(0, 0, AngleOf(field));
    }

    /// <summary>Stands still where it is. Nobody hears that it has arrived.</summary>
    public void Halt() => IsTurning = false;

    /// <summary>Lets the wheel run down when nothing is to be won.</summary>
    public void Cancel()
    {
        int steps = (int)(wheel.LocalEuler.Z / Step + Fields);
        int fieldOnTop = 1 + steps % Fields;
        StopAt(fieldOnTop, () => { });
    }

    public void Update(float deltaTime)
    {
        if (!IsTurning) return;

        age += deltaTime;
        wheel.LocalEuler = new(0, 0, from - (isFalling ? Fallen : Risen));
        if (!isFalling)
        {
            if (target is { } field && age >= RiseSeconds) SlowDown(field);
        }
        else if (age >= FallSeconds)
        {
            Halt();
            arrived?.Invoke();
        }
    }

    float Risen => age < RiseSeconds ? RiseWay * MathF.Pow(age / RiseSeconds, 3) : RiseWay + FullSpeed * (age - RiseSeconds);

    float Fallen => way * (1 - MathF.Pow(1 - Math.Min(1, age / FallSeconds), 3));

    void SlowDown(int field)
    {
        from = wheel.LocalEuler.Z;
        age = 0;
        isFalling = true;
        way = LeastFall + (from - AngleOf(field)) % 360;
        if (way <= LeastFall) way += 360;
    }

    static float AngleOf(int field) => (field - 1) * Step;
}
