namespace UI;

/// <summary>
/// Turns a wheel of twelve fields. It sets off at once, and slows down when it knows where to stop, however late that comes: it never
/// jumps.
/// </summary>
public sealed class WheelSpin(Transform wheel)
{
    const int Fields = 12;
    const float Step = 360f / Fields;

    /// <summary>In degrees a second, and a second squared.</summary>
    const float FullSpeed = 900, Pull = 1200;

    /// <summary>Whole turns while it slows down, at least.</summary>
    const float LastTurns = 1.5f * 360;

    float speed, from, way, age, length;
    int? target;
    Action? arrived;

    public bool IsTurning { get; private set; }

    /// <summary>Without a target yet it keeps turning.</summary>
    public void Start()
    {
        IsTurning = true;
        target = null;
        length = 0;
    }

    /// <param name="field">From 1.</param>
    public void StopAt(int field, Action onArrived)
    {
        if (!IsTurning) Start();
        target = field;
        arrived = onArrived;
    }

    /// <summary>Stands there at once, for who doesn't want to wait.</summary>
    public void JumpTo(int field)
    {
        Halt();
        wheel.LocalEuler = new(0, 0, AngleOf(field));
    }

    /// <summary>Stands still where it is. Nobody hears that it has arrived.</summary>
    public void Halt()
    {
        IsTurning = false;
        speed = 0;
    }

    /// <summary>Nothing is to be won: it runs down.</summary>
    public void Cancel() => StopAt(1 + (int)(wheel.LocalEuler.Z / Step + Fields) % Fields, () => { });

    public void Update(float deltaTime)
    {
        if (!IsTurning) return;

        if (length == 0)
        {
            speed = Math.Min(FullSpeed, speed + Pull * deltaTime);
            wheel.LocalEuler = new(0, 0, wheel.LocalEuler.Z - speed * deltaTime);
            if (target is { } field && speed >= FullSpeed) SlowDown(field);
            return;
        }

        age = Math.Min(age + deltaTime, length);
        wheel.LocalEuler = new(0, 0, from - way * Eased(age / length));
        if (age < length) return;

        Halt();
        arrived?.Invoke();
    }

    /// <summary>The curve begins with the speed that the wheel has.</summary>
    void SlowDown(int field)
    {
        const float steepness = 3;
        from = wheel.LocalEuler.Z;
        way = LastTurns + (from - LastTurns - AngleOf(field)) % 360;
        if (way < LastTurns) way += 360;
        length = steepness * way / FullSpeed;
        age = 0;
    }

    static float Eased(float share) => 1 - MathF.Pow(1 - share, 3);

    static float AngleOf(int field) => (field - 1) * Step;
}
