/*
 * Draws a Mesh at its object's transform; without one, IsEmpty is true, Bounds starts from a zero
 * box, and Draw would throw.
 */
namespace Platform;

public sealed class MeshRenderer : Renderer
{
    public Mesh? Mesh { get; set; }

    public override Bounds Bounds => (Mesh?.Bounds ?? default).Transformed(Transform.LocalToWorld);

    private protected override bool IsEmpty => Mesh == null;
    private protected override Vector3 SortPoint => Bounds.Center;

    private protected override void Draw(Camera? camera) => Mesh!.Draw(Transform.LocalToWorld, Materials, OwnValues);
}
