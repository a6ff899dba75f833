namespace UI;

/// <summary>Names the node that a template regards as its root.</summary>
public sealed class GetRootNode : Component
{
    public SceneObject? root;

    public SceneObject? GetRoot() => root;
}
