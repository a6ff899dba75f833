namespace Render;

/// <summary>A picture that stands on the map and leans back towards the land behind it. In units.</summary>
/// <param name="Feet">How far it reaches towards the camera.</param>
public readonly record struct TapArea(float Width, float Height, float Feet)
{
    /// <param name="ground">A point of the land, as seen from where the picture stands.</param>
    public bool Covers(Vector3 ground)
    {
        // A picture that leans back by half a right angle hides the ground behind it to this times its height.
        const float shadow = 1.414f;
        bool isWithinWidth = MathF.Abs(ground.X) <= Width / 2;
        bool isWithinHeight = ground.Z >= -Feet && ground.Z <= (Height - Feet) * shadow;
        return isWithinWidth && isWithinHeight;
    }
}
