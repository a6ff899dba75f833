/// <summary>Keeps a hero's bar on its hero: turned as the hero is, or to a camera.</summary>
public sealed class UpdateHeroHpRotPosByObject : Component
{
    /// <summary>How far before its hero the bar is, towards the camera: seen from there it still stands right over him.</summary>
    const float Ahead = .18f;

    public SceneObject? followObj;
    public bool useLocalRotation, useLocalPosition;

    Camera? facedCamera;

    /// <param name="target">Null leaves the bar where it is.</param>
    public void SetFollowObj(SceneObject? target) => followObj = target;

    public void SetFollowCameraRot(Camera? camera, bool enable) => facedCamera = enable ? camera : null;

    protected override void OnLateUpdate()
    {
        if (followObj == null) return;

        var followed = followObj.Transform;
        if (facedCamera != null)
        {
            var view = facedCamera.Transform;
            Transform.Rotation = view.Rotation;
            Transform.Position = followed.Position - view.Forward * Ahead;
            return;
        }

        if (useLocalRotation)
            Transform.LocalRotation = followed.LocalRotation;
        else
            Transform.Rotation = followed.Rotation;

        if (useLocalPosition)
            Transform.LocalPosition = followed.LocalPosition;
        else
            Transform.Position = followed.Position;
    }
}
