namespace Dizi;

/// <summary>Keeps a flat effect turned to the battle camera, however the object above it is turned.</summary>
public sealed class FaceCamera : Component
{
    /// <summary>For a picture that points right: it points the way that the object above it flies.</summary>
    public bool AlongFlight;

    protected override void OnLateUpdate()
    {
        if (GameInstance.MainCamera.Alive?.Transform.Rotation is not { } view) return;

        if (AlongFlight)
        {
            var flight = Vector3.Transform(SceneObject.Parent!.Transform.Forward, Quaternion.Conjugate(view));
            view *= Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(flight.Y, flight.X));
        }

        Transform.Rotation = view;
    }
}
