/*
 * Keeps the placement and template of an object in plain fields and answers queries about its
 * model from them. The setters change nothing but their own field, so after a move or a new
 * template the covered area stays the old one until CalculateBounds runs again.
 */
namespace Skeln.Map;

/// <summary>An object that shows a template.</summary>
public class ModelData : MapObjectData
{
    ModelTemplate? modelTemplate;
    Rect bounds;
    Vector3 position, scale;
    Quaternion rotation;

    public ModelData(
        int id, ObjectFlag flag, Vector3 position, Quaternion rotation, Vector3 scale, ModelTemplate? modelTemplate, bool calculateBounds)
        : base(id, flag)
    {
        this.position = position;
        this.rotation = rotation;
        this.scale = scale;
        this.modelTemplate = modelTemplate;
        // This is a virtual call, so an override runs before the constructor body of its own class
        // and can rely only on the fields set above.
        if (calculateBounds) CalculateBounds();
    }

    public override ModelTemplate? GetModelTemplate() => modelTemplate;
    public void SetModelTemplate(ModelTemplate? template) => modelTemplate = template;
    public override int GetModelTemplateID() => modelTemplate?.id ?? 0;
    public override string GetAssetPath(int lod) => modelTemplate?.GetLODTemplatePath(lod) ?? "";

    /// <summary>Returns the result of the last <see cref="CalculateBounds"/>.</summary>
    public override Rect GetBounds() => bounds;

    public override Vector3 GetPosition() => position;
    public override Vector3 GetScale() => scale;
    public override Quaternion GetRotation() => rotation;
    public override void SetPosition(Vector3 pos) => position = pos;
    public override void SetScale(Vector3 scale) => this.scale = scale;
    public override void SetRotation(Quaternion rotation) => this.rotation = rotation;

    public virtual void CalculateBounds()
    {
        // Without a template the previous bounds are kept, not cleared.
        if (modelTemplate != null)
            bounds = Utils.TransformRect(modelTemplate.bounds, position, scale, rotation);
    }
}
