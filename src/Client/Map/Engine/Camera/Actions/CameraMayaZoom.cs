namespace Skeln.Map;

/// <summary>A placeholder in the order of actions, for a type of zoom that the game doesn't have.</summary>
public sealed class CameraMayaZoom(CameraActionType updateOrder) : CameraAction(updateOrder)
{
    public override void Update(Vector3 currentCameraPos) { }
    public override Vector3 GetTargetPosition() => default;
}
