/*
 * Reflects the vertices of a graphic in Change; both setters go through Flip, which stores the
 * axis and marks the graphic dirty.
 */
namespace Skeln.UI;

/// <summary>Mirrors the graphic on the same node about the centre of its rectangle.</summary>
public sealed class UIFlippable : MeshEffect
{
    public bool horizontal { get; set => Flip(ref field, value); }

    public bool vertical { get; set => Flip(ref field, value); }

    public override void Change(QuadMesh mesh)
    {
        var center = RectTransform.Rect.Center;
        // With the centre at x = 50, a factor of -1 moves x = 10 to 90.
        Vector2 mirror = new(horizontal ? -1 : 1, vertical ? -1 : 1);
        foreach (ref var vertex in mesh.Vertices)
            vertex.Position = center + (vertex.Position - center) * mirror;
    }

    void Flip(ref bool axis, bool flipped)
    {
        axis = flipped;
        SceneObject.Find<Graphic>()?.MarkDirty();
    }
}
