namespace UI;

/// <summary>
/// Animates a wheel with twelve fields. The wheel starts immediately and keeps turning until the target field is known, no matter how late
/// that is. Then it slows down to stop there.
/// </summary>
public sealed class WheelSpin(Transform wheel)
{
    const int Fields = 12;
    const float Step = 360f / Fields;

    /// <summary>Duration of the acceleration.</summary>
    const float AccelerationSeconds = 2.5f;

    /// <summary>Degrees the wheel turns while accelerating.</summary>
    const float AccelerationDegrees = 4 * 360;

    /// <summary>Duration of the deceleration.</summary>
    const float DecelerationSeconds = 2;

    /// <summary>Minimum degrees the wheel turns while slowing down. Up to one more turn is added to reach the target field.</summary>
    const float MinDecelerationDegrees = 2 * 360;

    /// <summary>In degrees per second.</summary>
    const float MaxSpeed = 3 * AccelerationDegrees / AccelerationSeconds;

    /// <summary>Angle at which the wheel began to speed up or slow down.</summary>
    float from;

    /// <summary>Seconds since then.</summary>
    float age;

    /// <summary>Degrees the wheel turns while slowing down.</summary>
    float way;

    bool isDecelerating;
    int? target;
    Action? arrived;

    public bool IsSpinning { get; private set; }

    /// <summary>In degrees per second.</summary>
    public float Speed => (IsSpinning, isDecelerating) switch
    {
        (false, _) => 0,
        (_, true) => 3 * way / DecelerationSeconds * MathF.Pow(1 - Math.Min(1, age / DecelerationSeconds), 2),
        _ => MaxSpeed * MathF.Pow(Math.Min(1, age / AccelerationSeconds), 2),
    };

    /// <summary>Starts the wheel, which keeps turning until <see cref="StopAt"/> gives it a target.</summary>
    public void Start()
    {
        IsSpinning = true;
        isDecelerating = false;
        target = null;
        from = wheel.LocalEuler.Z;
        age = 0;
    }

    /// <param name="field">Number of the field, from 1.</param>
    public void StopAt(int field, Action onArrived)
    {
        if (!IsSpinning) Start();
        target = field;
        arrived = onArrived;
    }

    /// <summary>Stops the wheel at the field immediately, without the arrival callback.</summary>
    public void JumpTo(int field)
    {
        Stop();
        wheel.LocalEuler = new(0, 0, AngleOf(field));
    }

    /// <summary>Stops the wheel where it is, without the arrival callback.</summary>
    public void Stop() => IsSpinning = false;

    /// <summary>Lets the wheel slow down to a stop when there is no reward. Does nothing if it isn't spinning.</summary>
    public void Cancel()
    {
        if (!IsSpinning) return;

        int steps = (int)(wheel.LocalEuler.Z / Step + Fields);
        int fieldOnTop = 1 + steps % Fields;
        StopAt(fieldOnTop, () => { });
    }

    public void Update(float deltaTime)
    {
        if (!IsSpinning) return;

        age += deltaTime;
        wheel.LocalEuler = new(0, 0, from - (isDecelerating ? DegreesWhileSlowing : DegreesBeforeSlowing));
        if (!isDecelerating)
        {
            if (target is { } field && age >= AccelerationSeconds) Decelerate(field);
        }
        else if (age >= DecelerationSeconds)
        {
            Stop();
            arrived?.Invoke();
        }
    }

    float DegreesBeforeSlowing => age < AccelerationSeconds
        ? AccelerationDegrees * MathF.Pow(age / AccelerationSeconds, 3)
        : AccelerationDegrees + MaxSpeed * (age - AccelerationSeconds);

    float DegreesWhileSlowing => way * (1 - MathF.Pow(1 - Math.Min(1, age / DecelerationSeconds), 3));

    void Decelerate(int field)
    {
        from = wheel.LocalEuler.Z;
        age = 0;
        isDecelerating = true;
        way = MinDecelerationDegrees + (from - AngleOf(field)) % 360;
        if (way <= MinDecelerationDegrees) way += 360;
    }

    static float AngleOf(int field) => (field - 1) * Step;
}
