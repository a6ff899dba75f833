namespace Platform;

/// <summary>Draws nothing, but can be touched.</summary>
public class HitArea : Graphic
{
    public HitArea() => Touchable = true;

    protected override void Build(QuadMesh mesh) { }
}
