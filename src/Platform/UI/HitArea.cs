namespace Platform;

/// <summary>An invisible area that can be touched.</summary>
public class HitArea : Graphic
{
    public HitArea() => Touchable = true;

    protected override void Build(QuadMesh mesh) { }
}
