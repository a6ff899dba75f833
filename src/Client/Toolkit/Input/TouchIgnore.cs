namespace Skeln.UI;

/// <summary>Lets touches pass through to the objects behind this one.</summary>
public sealed class TouchIgnore : Component, IHitFilter
{
    public bool isEnable = true;

    public bool IsHit(Vector2 screenPoint, Camera? camera) => !isEnable;
}
