using Dizi.Game.Sprite;
using static Dizi.Game.Sprite.SpriteDirectionEnum;

namespace Dizi.Game.Utils;

/// <summary>Determines which of the eight directions points at a position on the screen, and which way each points on the ground.</summary>
public static class DirUtils
{
    /// <summary>The tangents of 67.5 and of 22.5 degrees.</summary>
    const double Steep = 2.4142135623730945, Flat = .4142135623730951;

    /// <summary>Rotation of the view while there is no camera.</summary>
    static readonly Quaternion defaultView = Quaternion.FromEuler(new(45, 90, 0));

    static Quaternion View => GameInstance.MainCamera.Alive?.Transform.Rotation ?? defaultView;

    public static Vector2 GetScreenPosition(Vector3 point) => GameInstance.MainCamera!.WorldToScreen(point).XY;

    /// <summary>Returns the direction from <paramref name="pos"/> to the target, as seen by the battle camera.</summary>
    public static SpriteDirectionEnum GetDirNew(Vector3 target, Vector3 pos)
    {
        var seen = Vector3.Transform(target - pos, Quaternion.Conjugate(View));
        return GetDirectionByTan(seen.X, seen.Y, currentX: 0, currentY: 0);
    }

    /// <summary>
    /// Returns the direction from one point on the screen to another, with y pointing up. If they are the same, returns south.
    /// </summary>
    public static SpriteDirectionEnum GetDirectionByTan(double targetX, double targetY, double currentX, double currentY)
    {
        bool right = targetX > currentX, up = targetY > currentY;
        return Math.Abs((targetY - currentY) / (targetX - currentX)) switch
        {
            double.NaN => S,
            >= Steep => up ? N : S,
            <= Flat => right ? E : W,
            _ when up => right ? NE : NW,
            _ => right ? SE : SW,
        };
    }

    /// <summary>Rotates the transform so that its x axis points in the direction.</summary>
    public static void SetEffectRotationDirection(Transform transform, SpriteDirectionEnum direction) =>
        transform.Rotation = Quaternion.Facing(Vector3.Cross(GetRealForwardDirection(direction), Vector3.UnitY));

    /// <summary>Returns the direction on the ground, with a length of 1. It depends on the camera: north points away from it.</summary>
    public static Vector3 GetRealForwardDirection(SpriteDirectionEnum direction)
    {
        var east = Vector3.Transform(Vector3.UnitX, View);
        var (left, ahead) = float.SinCosPi((direction - N) / 4f);
        return Vector3.Cross(east, Vector3.UnitY) * ahead - east * left;
    }
}
