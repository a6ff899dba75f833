namespace Skeln.Map;

/// <summary>For whoever builds templates: which child is to stand for which other. The game itself replaces none.</summary>
public sealed class ReplaceChildTemplate : Component
{
    SceneObject?[] sources = [], targets = [];

    public SceneObject?[] sourceTemplates => sources;

    /// <summary>What takes the place of the source with the same number.</summary>
    public SceneObject?[] targetTemplates => targets;

    /// <summary>The first ones stay.</summary>
    public int templateCount
    {
        get => sources.Length;
        set
        {
            Array.Resize(ref sources, value);
            Array.Resize(ref targets, value);
        }
    }

    public void Replace() { }
    public void CreateTemplate(string newTemplatePath, SceneObject[] childTemplates) { }
    public string? GetChildTemplatePath(SceneObject template) => null;
    public string? GetTargetTemplatePath(string sourceTemplatePath) => null;
}
