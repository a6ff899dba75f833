namespace Skeln.Map;

/// <summary>A smooth movement from one position to another, in game time.</summary>
struct CameraPath(Vector3 start, Vector3 end, float duration)
{
    float elapsed;

    public readonly bool IsOver => elapsed >= duration;

    public Vector3 Advance()
    {
        elapsed += Clock.Delta;
        float share = duration > 0 ? MathF.Min(elapsed / duration, 1) : 1;
        return share == 1 ? end : Vector3.Lerp(start, end, Utils.SmoothStep(0, 1, share));
    }
}

/// <summary>A movement from one position to another at constant speed, in units per second of game time.</summary>
struct LinearCameraPath(Vector3 position, Vector3 end, float speed)
{
    public readonly bool IsOver => position == end;

    public Vector3 Advance() => position = Utils.MoveTowards(position, end, speed * Clock.Delta);
}
