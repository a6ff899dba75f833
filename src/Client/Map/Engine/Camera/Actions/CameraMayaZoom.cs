namespace Skeln.Map;

/// <summary>Holds a place among the actions for a way of zooming that the game doesn't offer.</summary>
public sealed class CameraMayaZoom(CameraActionType updateOrder) : CameraAction(updateOrder)
{
    public override void Update(Vector3 currentCameraPos) { }
    public override Vector3 GetTargetPosition() => default;
}
