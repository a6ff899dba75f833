using Game.Sprite;
using Skeln.Map;

namespace Game.Utils;

/// <summary>Calculates in which of the eight directions a target lies.</summary>
public static class DirUtils
{
    /// <summary>The direction on the ground, where z is north.</summary>
    public static SpriteDirectionEnum GetDirection(Vector3 source, Vector3 target) =>
        GetDirectionByTan(target.X, target.Z, source.X, source.Z);

    /// <summary>The direction on the screen, for two points of the world map.</summary>
    public static SpriteDirectionEnum GetDirectionOutMap(Vector3 source, Vector3 target) =>
        GetDirectionUI(new(GetScreenPosition(MapMgr.MapCamera, source), 0), new(GetScreenPosition(MapMgr.MapCamera, target), 0));

    public static SpriteDirectionEnum GetDirectionUI(Vector3 source, Vector3 target) =>
        GetDirectionByTan(target.X, target.Y, source.X, source.Y);

    public static Vector2 GetScreenPosition(Camera? cam, Vector3 position) => cam.Alive?.WorldToScreen(position).XY ?? default;

    /// <summary>Two equal points give south.</summary>
    public static SpriteDirectionEnum GetDirectionByTan(double targetX, double targetY, double currentX, double currentY) =>
        (SpriteDirectionEnum)Dizi.Game.Utils.DirUtils.GetDirectionByTan(targetX, targetY, currentX, currentY);
}
