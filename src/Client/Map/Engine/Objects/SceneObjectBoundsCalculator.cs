namespace Skeln.Map;

/// <summary>Measures the size of objects.</summary>
public static class SceneObjectBoundsCalculator
{
    /// <summary>
    /// Returns the box around all renderers and mesh colliders, without inactive children. Without any, it is empty and at the origin.
    /// </summary>
    /// <param name="resetTransform">Whether to measure as if the object were at the origin, without rotation or scale.</param>
    public static Bounds CalculateBounds(SceneObject? obj, bool resetTransform)
    {
        if (obj == null) return default;

        return resetTransform ? AtOrigin(obj, Quaternion.Identity, Vector3.One) : Around(obj);
    }

    /// <summary>Returns the area of that box on the ground.</summary>
    public static Rect CalculateRect(SceneObject? obj, bool resetTransform) =>
        Utils.BoundsToRect(CalculateBounds(obj, resetTransform));

    /// <summary>Returns the area that a rotated and scaled template covers at the origin.</summary>
    public static Rect CalculateRect(SceneObject template, Quaternion rotation, Vector3 scale) =>
        Utils.BoundsToRect(AtOrigin(template, rotation, scale));

    static Bounds AtOrigin(SceneObject obj, Quaternion rotation, Vector3 scale)
    {
        var place = obj.Transform;
        var before = (place.Position, place.Rotation, place.LocalScale);
        (place.Position, place.Rotation, place.LocalScale) = (default, rotation, scale);
        var box = Around(obj);
        (place.Position, place.Rotation, place.LocalScale) = before;
        return box;
    }

    static Bounds Around(SceneObject obj)
    {
        Bounds? box = null;
        foreach (var renderer in obj.AllBelow<Renderer>()) Add(renderer.Bounds);
        foreach (var collider in obj.AllBelow<MeshCollider>())
            if (collider.Mesh.Alive is { } mesh) Add(Utils.TransformBounds(mesh.Bounds, collider.Transform));
        return box ?? default;

        void Add(Bounds part) => box = box?.Join(part) ?? part;
    }
}
