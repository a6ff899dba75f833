using Skeln.Map;

namespace Dizi;

/// <summary>
/// Keeps a flat effect turned towards the camera, regardless of its parent's rotation. This is the battles' camera or, if that is off, the
/// map's.
/// </summary>
public sealed class FaceCamera : Component
{
    /// <summary>
    /// Whether to rotate the picture, which points to the right, so that it points in the direction in which its parent flies.
    /// </summary>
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
