namespace Render;

[Later("Map")]
public sealed class Effect
{
    public int GId;
    public SceneObject Obj = null!;
    public Action? DestroyCallback;
}
