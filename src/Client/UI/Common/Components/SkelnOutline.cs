namespace UI;

/// <summary>An outline without gaps, made of eight copies instead of four.</summary>
public sealed class SkelnOutline : Shadow
{
    public override void Change(QuadMesh mesh)
    {
        var (x, y) = (Distance.X, Distance.Y);
        AddCopies(mesh, new(x, y), new(x, -y), new(-x, y), new(-x, -y), new(-x, 0), new(x, 0), new(0, -y), new(0, y));
    }
}
