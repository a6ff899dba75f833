namespace Skeln.Map;

/// <summary>A list of replacements for child templates. The game doesn't use it.</summary>
public sealed class ReplaceChildTemplate : Component
{
    SceneObject?[] sources = [], targets = [];

    public SceneObject?[] sourceTemplates => sources;

    /// <summary>Each entry replaces the source with the same index.</summary>
    public SceneObject?[] targetTemplates => targets;

    /// <summary>The length of both lists. Setting it truncates or extends them.</summary>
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
