namespace Skeln.UI;

/// <summary>Lets touches fall through to whatever lies behind the object.</summary>
public sealed class TouchIgnore : Component, IHitFilter
{
    public bool isEnable = true;

    public bool IsHit(Vector2 screenPoint, Camera? camera) => !isEnable;
}
