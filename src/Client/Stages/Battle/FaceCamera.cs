using Skeln.Map;

namespace Dizi;

/// <summary>
/// Keeps a flat effect turned to the camera of the battle, or of the map while that covers it, however the object above it is turned.
/// </summary>
public sealed class FaceCamera : Component
{
    /// <summary>The picture points right, and is turned so that it points the way that the object above it flies.</summary>
    public bool AlongFlight;

    protected override void OnLateUpdate()
    {
        var board = GameInstance.MainCamera.Alive;
        bool isBoardSeen = board != null && board.Enabled;
        var camera = isBoardSeen ? board : MapMgr.MapCamera.Alive ?? board;
        if (camera == null) return;

        var view = camera.Transform.Rotation;
        if (AlongFlight)
        {
            var flight = Vector3.Transform(SceneObject.Parent!.Transform.Forward, Quaternion.Conjugate(view));
            view *= Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(flight.Y, flight.X));
        }

        Transform.Rotation = view;
    }
}
