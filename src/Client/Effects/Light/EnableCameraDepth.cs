namespace Skeln;

/// <summary>Makes the camera keep its depth buffer, for effects that need to read it.</summary>
public sealed class EnableCameraDepth : Component
{
    protected override void OnStart() => SceneObject.Get<Camera>().KeepsDepth = true;
}
