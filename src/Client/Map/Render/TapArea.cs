namespace Render;

/// <summary>The area of a picture that stands on the map and leans back, away from the camera. In units.</summary>
/// <param name="Feet">How far the picture extends towards the camera.</param>
public readonly record struct TapArea(float Width, float Height, float Feet)
{
    /// <param name="ground">A point on the ground, relative to the position of the picture.</param>
    public bool Covers(Vector3 ground)
    {
        // A picture that leans back by 45 degrees hides the ground behind it, up to this many times its height.
        const float shadow = 1.414f;
        bool isWithinWidth = MathF.Abs(ground.X) <= Width / 2;
        bool isWithinHeight = ground.Z >= -Feet && ground.Z <= (Height - Feet) * shadow;
        return isWithinWidth && isWithinHeight;
    }
}
