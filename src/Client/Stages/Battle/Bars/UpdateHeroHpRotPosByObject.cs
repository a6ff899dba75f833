/// <summary>Keeps a hero's health bar with its hero, with the same rotation as the hero or facing a camera.</summary>
public sealed class UpdateHeroHpRotPosByObject : Component
{
    /// <summary>
    /// Distance between the followed object and the bar, towards the camera. From there, the bar still appears above the hero.
    /// </summary>
    const float CameraOffset = .18f;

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
            Transform.Position = followed.Position - view.Forward * CameraOffset;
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
