namespace UI;

/// <summary>Refers to the node that a template treats as its root.</summary>
public sealed class GetRootNode : Component
{
    public SceneObject? root;

    public SceneObject? GetRoot() => root;
}
