namespace Skeln.Map;

/// <summary>A movement in one direction that slows down, in game time.</summary>
/// <param name="ease">Returns the speed between the first and the last one for a fraction of the time.</param>
struct CameraGlide(Vector3 direction, float speed, float endSpeed, float duration, Func<float, float, float, float> ease)
{
    float elapsed;

    public readonly float EndSpeed => endSpeed;
    public readonly bool IsOver => elapsed >= duration;

    /// <summary>Returns the movement for this frame.</summary>
    public Vector3 Step()
    {
        elapsed += Clock.Delta;

        // Uses the speed in the middle of the frame, so that the distance hardly depends on the frame rate.
        float share = duration > 0 ? MathF.Min((elapsed - Clock.Delta / 2) / duration, 1) : 1;
        return direction * (ease(speed, endSpeed, share) * Clock.Delta);
    }
}
