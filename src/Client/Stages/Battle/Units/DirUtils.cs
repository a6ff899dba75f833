using Dizi.Game.Sprite;
using static Dizi.Game.Sprite.SpriteDirectionEnum;

namespace Dizi.Game.Utils;

/// <summary>The eight facings: which one looks at a point on the screen, and what each means on the ground.</summary>
public static class DirUtils
{
    /// <summary>The tangents of 67.5 and of 22.5 degrees.</summary>
    const double Steep = 2.4142135623730945, Flat = .4142135623730951;

    /// <summary>How the field is seen while no camera looks at it.</summary>
    static readonly Quaternion usualView = Quaternion.FromEuler(new(45, 90, 0));

    static Quaternion View => GameInstance.MainCamera.Alive?.Transform.Rotation ?? usualView;

    public static Vector2 GetScreenPosition(Vector3 point) => GameInstance.MainCamera!.WorldToScreen(point).XY;

    /// <summary>The facing of one who stands at <paramref name="pos"/> and looks at the target, as the battle camera sees it.</summary>
    public static SpriteDirectionEnum GetDirNew(Vector3 target, Vector3 pos)
    {
        var seen = Vector3.Transform(target - pos, Quaternion.Conjugate(View));
        return GetDirectionByTan(seen.X, seen.Y, currentX: 0, currentY: 0);
    }

    /// <summary>The facing from one point of the screen to another, where y goes up. Two equal points give south.</summary>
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

    /// <summary>Turns the transform so that its x axis points along the facing.</summary>
    public static void SetEffectRotationDirection(Transform transform, SpriteDirectionEnum direction) =>
        transform.Rotation = Quaternion.Facing(Vector3.Cross(GetRealForwardDirection(direction), Vector3.UnitY));

    /// <summary>The facing on the ground, of length 1. It turns with the camera: north is away from it.</summary>
    public static Vector3 GetRealForwardDirection(SpriteDirectionEnum direction)
    {
        var east = Vector3.Transform(Vector3.UnitX, View);
        var (left, ahead) = float.SinCosPi((direction - N) / 4f);
        return Vector3.Cross(east, Vector3.UnitY) * ahead - east * left;
    }
}
