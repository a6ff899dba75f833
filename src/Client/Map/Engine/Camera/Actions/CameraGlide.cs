namespace Skeln.Map;

/// <summary>A motion in one direction that loses speed, in game time.</summary>
/// <param name="ease">Gives the speed between the first and the last one for a share of the time.</param>
struct CameraGlide(Vector3 direction, float speed, float endSpeed, float duration, Func<float, float, float, float> ease)
{
    float elapsed;

    public readonly float EndSpeed => endSpeed;
    public readonly bool IsOver => elapsed >= duration;

    /// <summary>The way of this frame.</summary>
    public Vector3 Step()
    {
        elapsed += Clock.Delta;

        // The speed in the middle of the frame counts, so that long frames lead as far as short ones.
        float share = duration > 0 ? MathF.Min((elapsed - Clock.Delta / 2) / duration, 1) : 1;
        return direction * (ease(speed, endSpeed, share) * Clock.Delta);
    }
}
