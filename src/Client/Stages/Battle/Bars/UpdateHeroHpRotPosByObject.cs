/// <summary>Keeps a hero's bar on its hero: turned as the hero is, or to a camera.</summary>
public sealed class UpdateHeroHpRotPosByObject : Component
{
    /// <summary>Towards the camera that it faces, so that it still stands right over its hero.</summary>
    const float Ahead = .18f;

    public SceneObject? followObj;
    public bool useLocalRotation, useLocalPosition;

    Camera? facedCamera;

    /// <summary>With null the bar stays where it is.</summary>
    public void SetFollowObj(SceneObject? target) => followObj = target;
    public void SetFollowCameraRot(Camera? camera, bool enable) => facedCamera = enable ? camera : null;

    protected override void OnLateUpdate()
    {
        if (followObj == null) return;

        var followed = followObj.Transform;
        if (facedCamera != null)
        {
            var view = facedCamera.Transform;
            (Transform.Rotation, Transform.Position) = (view.Rotation, followed.Position - view.Forward * Ahead);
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
