using System.Numerics;

namespace Platform;

public class Outline : MeshEffect
{
    public Color Color { get; set; }
    public Vector2 Distance { get; set; }
    public override void Change(QuadMesh mesh) { }
}

public class Shadow : Outline;
