namespace Platform;

/// <summary>Draws nothing, is hit.</summary>
public class HitArea : Graphic
{
    public HitArea() => Touchable = true;

    protected override void Build(QuadMesh mesh) { }
}
