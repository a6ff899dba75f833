namespace UI;

/// <summary>
/// Moves its object along an arc. If there is a target that has moved in the meantime, the object follows it before calling back. The game
/// only uses flights without a target.
/// </summary>
public class PlayParabolaAnimation : Component
{
    const int PointCount = 20;
    const float MoveTargetSpeed = 5;
    const float Arrived = .001f;

    public float Duration = 10;

    /// <summary>Delay before the flight, in seconds.</summary>
    public float delayed;

    // Offset of the arc's control point from the middle of the flight: fixed, or random for each flight.
    public float OffsetX, MinOffsetX, MaxOffsetX;
    public float OffsetY, MinOffsetY, MaxOffsetY;
    public float OffsetZ, MinOffsetZ, MaxOffsetZ;
    public bool IsXRandom, IsYRandom, IsZRandom;

    public Curve easeCurve = new();

    /// <summary>Particle systems below this node get the same scale as the object.</summary>
    public Transform? ParticlesParent;

    /// <summary>Has no effect.</summary>
    public bool IsDestory = true;

    ParticleSystem[]? particles;
    Tween? flight;
    bool startFly;

    public void SetDuration(float time) => Duration = time;

    public void SetOffset(Vector3 offset)
    {
        OffsetX = offset.X;
        OffsetY = offset.Y;
        OffsetZ = offset.Z;
    }

    /// <summary>Skips the delay.</summary>
    public void AdvanceStart() => startFly = true;

    /// <summary>Replaces a flight in progress. If the object is hidden, nothing happens and there are no callbacks.</summary>
    /// <param name="isOffset">Whether to use the fixed offset as it is, neither random nor mirrored for the direction of flight.</param>
    public void BeginPlay(
        Vector3 beginPos, Vector3 endPos, Transform? targetTrans = null, bool isOffset = false, Action? onComplete = null,
        Action<SceneObject>? onStart = null)
    {
        StopRoutines();
        flight?.Kill();
        startFly = delayed <= 0;
        if (!SceneObject.IsActiveInScene) return;

        var offset = isOffset ? new Vector3(OffsetX, OffsetY, OffsetZ) : PickOffset(goesLeft: endPos.X < beginPos.X);
        var arc = new Bezierd(beginPos, (endPos - beginPos) / 2 + offset, Vector3.Zero, endPos);
        StartRoutine(Fly(arc, targetTrans, onComplete, onStart));
    }

    public void SetParticlesLocalScale()
    {
        particles ??= ParticlesParent.Alive?.SceneObject.AllBelow<ParticleSystem>() ?? [];
        foreach (var system in particles) system.Alive?.Transform.LocalScale = Transform.LocalScale;
    }

    /// <summary>Returns the direction from the end back to the beginning, in degrees; 0 if both are at the same height.</summary>
    public static float GetRotateAngleOfZ(Vector3 start, Vector3 end) =>
        start.Y == end.Y ? 0 : float.RadiansToDegrees(MathF.Atan2(start.Y - end.Y, start.X - end.X));

    protected override void OnDisable() => flight?.Kill();

    IEnumerator Fly(Bezierd arc, Transform? target, Action? onComplete, Action<SceneObject>? onStart)
    {
        float takeOff = Clock.Time + delayed;
        while (!startFly && Clock.Time < takeOff) yield return null;

        onStart?.Invoke(SceneObject);
        var points = Enumerable.Range(1, PointCount).Select(k => arc.GetPointAtTime((float)k / PointCount));
        flight = Tween.Path(Transform, [.. points], Duration).Ease(easeCurve);
        while (!flight.IsDone)
        {
            SetParticlesLocalScale();
            yield return null;
        }

        while (target != null && Vector3.Distance(Transform.Position, target.Position) > Arrived)
        {
            var delta = target.Position - Transform.Position;
            Transform.Position += delta.Unit * Math.Min(delta.Length(), MoveTargetSpeed * Clock.Delta);
            yield return null;
        }

        onComplete?.Invoke();
    }

    Vector3 PickOffset(bool goesLeft)
    {
        float aside = goesLeft ? OffsetX : -OffsetX;
        return new(
            IsXRandom ? Draw(MinOffsetX, MaxOffsetX) : aside,
            IsYRandom ? Draw(MinOffsetY, MaxOffsetY) : OffsetY,
            IsZRandom ? Draw(MinOffsetZ, MaxOffsetZ) : OffsetZ);
    }

    // Don't use Dice, since decoration must not affect a fight.
    static float Draw(float min, float max) => float.Lerp(min, max, Random.Shared.Next(1, 1000) / 1000f);
}

/// <summary>A cubic curve from p0 to p3. The control points p1 and p2 are relative to the nearest end.</summary>
public sealed class Bezierd(Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3)
{
    public Vector3 p0 = p0, p1 = p1, p2 = p2, p3 = p3;

    public Vector3 GetPointAtTime(float t) => Bezier.BezierCurve(p0, p0 + p1, p3 + p2, p3, t);
}
