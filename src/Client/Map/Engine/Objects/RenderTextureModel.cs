namespace Skeln.Map;

/// <summary>Shows a flat picture of a template in place of its model.</summary>
public sealed class RenderTextureModel : ModelBase
{
    static readonly ObjectPool<RenderTextureModel> pool = new(1000, () => new());

    ModelTemplate template = null!;

    public static RenderTextureModel Require(ModelTemplate template, Vector3 position, Vector3 scale, Quaternion rotation)
    {
        var model = pool.Require();
        model.template = template;
        model.sceneObject =
            Map.currentMap!.view.modelTemplateRenderToTextureSceneObjectManager.Require(template, position, scale, rotation);
        return model;
    }

    public override void Release()
    {
        if (sceneObject.Alive is { } picture)
            Map.currentMap?.view.modelTemplateRenderToTextureSceneObjectManager.Release(template, picture);
        sceneObject = null;
        pool.Release(this);
    }
}
