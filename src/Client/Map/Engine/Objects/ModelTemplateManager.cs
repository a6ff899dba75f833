namespace Skeln.Map;

/// <summary>Finds the map's templates by id and by path, and keeps track of which one each object uses.</summary>
public sealed class ModelTemplateManager
{
    readonly Dictionary<int, ModelTemplate> templatesById = [];
    readonly Dictionary<string, ModelTemplate> modelTemplatesByPath = [];
    readonly Dictionary<int, ModelTemplate> objectUsedModelTemplates = [];

    public IReadOnlyDictionary<int, ModelTemplate> modelTemplates => templatesById;

    /// <summary>Does nothing if there is already a template with this id.</summary>
    public void AddModelTemplate(ModelTemplate temp)
    {
        if (!templatesById.TryAdd(temp.id, temp)) return;

        string path = temp.GetLODTemplatePath(0);
        if (path != "") modelTemplatesByPath[path] = temp;
    }

    public void RemoveModelTemplate(string templatePath)
    {
        if (modelTemplatesByPath.Remove(templatePath, out var removed)) templatesById.Remove(removed.id);
    }

    public ModelTemplate? FindModelTemplate(string? templatePath) =>
        string.IsNullOrEmpty(templatePath) ? null : modelTemplatesByPath.GetValueOrDefault(templatePath);

    /// <summary>Returns null if there is no template at this path.</summary>
    /// <param name="objectDataID">The object that will use the template, or 0.</param>
    public ModelTemplate? GetOrCreateModelTemplate(int objectDataID, string? templatePath, bool tileModelTemplate, bool preload)
    {
        var template = FindModelTemplate(templatePath) ?? Create(templatePath, tileModelTemplate, preload);
        if (template == null) return null;

        if (tileModelTemplate && !template.isTileModelTemplate) template.isTileModelTemplate = true;
        if (objectDataID != 0) objectUsedModelTemplates[objectDataID] = template;
        return template;
    }

    public void SetObjectUsedModelTemplate(int objectDataID, ModelTemplate? modelTemplate)
    {
        if (modelTemplate != null)
            objectUsedModelTemplates[objectDataID] = modelTemplate;
        else
            objectUsedModelTemplates.Remove(objectDataID);
    }

    public ModelTemplate? GetEntityModelTemplate(int objectDataID) => objectUsedModelTemplates.GetValueOrDefault(objectDataID);

    /// <summary>Returns the ids of the objects that are registered as using the template.</summary>
    public List<int> FindReference(int modelTemplateID) =>
        [.. objectUsedModelTemplates.Where(use => use.Value.id == modelTemplateID).Select(use => use.Key)];

    /// <summary>
    /// Returns the templates of all registered objects, without duplicates. Empty if
    /// <see cref="MapModule.doNotExportFrontLayerModelTemplates"/> is set.
    /// </summary>
    public List<ModelTemplate> GetUsedModelTemplates() =>
        MapModule.doNotExportFrontLayerModelTemplates ? [] : [.. objectUsedModelTemplates.Values.Distinct()];

    public void ReplaceModelTemplateTemplate(string oldTemplatePath, string newTemplatePath)
    {
        if (!modelTemplatesByPath.Remove(oldTemplatePath, out var template)) return;

        if (!template.isTileModelTemplate) template.ReplaceTemplate(newTemplatePath);
        modelTemplatesByPath[newTemplatePath] = template;
    }

    public void OnDestroy()
    {
        foreach (var template in templatesById.Values) Map.currentMap?.DestroyObject(template);
        templatesById.Clear();
    }

    ModelTemplate? Create(string? templatePath, bool tileModelTemplate, bool preload)
    {
        if (string.IsNullOrEmpty(templatePath) || MapModuleResourceMgr.LoadTemplate(templatePath).Alive is not { } asset)
            return null;

        var bounds = SceneObjectBoundsCalculator.CalculateRect(asset, resetTransform: true);
        var template = new ModelTemplate(Map.currentMap!.nextCustomObjectID, templatePath, bounds, tileModelTemplate, preload: preload);
        templatesById[template.id] = template;
        modelTemplatesByPath[templatePath] = template;
        return template;
    }
}
