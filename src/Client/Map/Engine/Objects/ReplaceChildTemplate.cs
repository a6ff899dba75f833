namespace Skeln.Map;

/// <summary>Tells those who build templates which child is to replace which other. The game itself replaces none.</summary>
public sealed class ReplaceChildTemplate : Component
{
    SceneObject?[] sources = [], targets = [];

    public SceneObject?[] sourceTemplates => sources;

    /// <summary>Each replaces the source at the same place in the list.</summary>
    public SceneObject?[] targetTemplates => targets;

    /// <summary>The length of both lists. Setting it cuts or extends them at the end.</summary>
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
