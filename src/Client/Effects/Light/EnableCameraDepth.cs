namespace Skeln;

/// <summary>Lets effects that change a camera's picture ask how far away everything in it is.</summary>
public sealed class EnableCameraDepth : Component
{
    protected override void OnStart() => SceneObject.Get<Camera>().KeepsDepth = true;
}
