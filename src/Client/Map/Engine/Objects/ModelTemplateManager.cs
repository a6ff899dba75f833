namespace Skeln.Map;

/// <summary>The map's templates by id and by path, and which of them each object uses.</summary>
public sealed class ModelTemplateManager
{
    readonly Dictionary<int, ModelTemplate> mModelTemplates = [];
    readonly Dictionary<string, ModelTemplate> mModelTemplatesByPath = [];
    readonly Dictionary<int, ModelTemplate> mObjectUsedModelTemplates = [];

    public IReadOnlyDictionary<int, ModelTemplate> modelTemplates => mModelTemplates;

    /// <summary>The first under an id stays.</summary>
    public void AddModelTemplate(ModelTemplate temp)
    {
        if (mModelTemplates.TryAdd(temp.id, temp) && temp.GetLODTemplatePath(0) is not "" and var path) mModelTemplatesByPath[path] = temp;
    }

    public void RemoveModelTemplate(string templatePath)
    {
        if (mModelTemplatesByPath.Remove(templatePath, out var removed)) mModelTemplates.Remove(removed.id);
    }

    public ModelTemplate? FindModelTemplate(string? templatePath) =>
        string.IsNullOrEmpty(templatePath) ? null : mModelTemplatesByPath.GetValueOrDefault(templatePath);

    /// <summary>Null for a path without a template.</summary>
    /// <param name="objectDataID">Who will use it, or 0.</param>
    public ModelTemplate? GetOrCreateModelTemplate(int objectDataID, string? templatePath, bool tileModelTemplate, bool preload)
    {
        var template = FindModelTemplate(templatePath) ?? Create(templatePath, tileModelTemplate, preload);
        if (template == null) return null;

        if (tileModelTemplate && !template.isTileModelTemplate) template.isTileModelTemplate = true;
        if (objectDataID != 0) mObjectUsedModelTemplates[objectDataID] = template;
        return template;
    }

    public void SetObjectUsedModelTemplate(int objectDataID, ModelTemplate? modelTemplate)
    {
        if (modelTemplate != null) mObjectUsedModelTemplates[objectDataID] = modelTemplate;
        else mObjectUsedModelTemplates.Remove(objectDataID);
    }

    public ModelTemplate? GetEntityModelTemplate(int objectDataID) => mObjectUsedModelTemplates.GetValueOrDefault(objectDataID);

    /// <summary>Each once.</summary>
    public List<ModelTemplate> GetUsedModelTemplates() =>
        MapModule.doNotExportFrontLayerModelTemplates ? [] : [.. mObjectUsedModelTemplates.Values.Distinct()];

    public void ReplaceModelTemplateTemplate(string oldTemplatePath, string newTemplatePath)
    {
        if (!mModelTemplatesByPath.Remove(oldTemplatePath, out var template)) return;

        if (!template.isTileModelTemplate) template.ReplaceTemplate(newTemplatePath);
        mModelTemplatesByPath[newTemplatePath] = template;
    }

    public void OnDestroy()
    {
        foreach (var template in mModelTemplates.Values) Map.currentMap?.DestroyObject(template);
        mModelTemplates.Clear();
    }

    ModelTemplate? Create(string? templatePath, bool tileModelTemplate, bool preload)
    {
        if (string.IsNullOrEmpty(templatePath) || MapModuleResourceMgr.LoadTemplate(templatePath).Alive is not { } asset) return null;

        var bounds = SceneObjectBoundsCalculator.CalculateRect(asset, resetTransform: true);
        var template = new ModelTemplate(Map.currentMap!.nextCustomObjectID, templatePath, bounds, tileModelTemplate, preload: preload);
        mModelTemplates[template.id] = template;
        mModelTemplatesByPath[templatePath] = template;
        return template;
    }
}
