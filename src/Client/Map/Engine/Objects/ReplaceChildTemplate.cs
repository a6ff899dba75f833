namespace Skeln.Map;

/// <summary>For whoever builds templates: which child is to stand for which other. The game itself replaces none.</summary>
public sealed class ReplaceChildTemplate : Component
{
    SceneObject?[] mSourceTemplates = [], mTargetTemplates = [];

    public SceneObject?[] sourceTemplates => mSourceTemplates;

    /// <summary>What takes the place of the source with the same number.</summary>
    public SceneObject?[] targetTemplates => mTargetTemplates;

    /// <summary>The first ones stay.</summary>
    public int templateCount
    {
        get => mSourceTemplates.Length;
        set
        {
            Array.Resize(ref mSourceTemplates, value);
            Array.Resize(ref mTargetTemplates, value);
        }
    }

    public void Replace() { }
    public void CreateTemplate(string newTemplatePath, SceneObject[] childTemplates) { }
    public string? GetChildTemplatePath(SceneObject template) => null;
    public string? GetTargetTemplatePath(string sourceTemplatePath) => null;
}
