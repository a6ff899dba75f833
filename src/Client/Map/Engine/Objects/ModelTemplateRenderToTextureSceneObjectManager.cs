/*
 * Draws a template's model into a texture and shows that on a flat mesh, which can stand in for
 * the model. Require reuses a free picture or builds one, and Release puts it back on the
 * template's stack. The textures are kept per template, so Update redraws each just once, however
 * many pictures show it. ClearCachedPool drops both the stack and the texture, and OnDestroy does
 * so for all templates.
 */
namespace Skeln.Map;

/// <summary>A pool of flat pictures of templates, seen from above. All pictures of a template share one texture.</summary>
public sealed class ModelTemplateRenderToTextureSceneObjectManager(SceneObject parent)
{
    const int PictureSize = 512;
    const int DrawnAboveModels = 3202;
    const float CameraDistance = 40;
    const float MinCameraDistance = 10;
    const float AboveGround = .05f;

    readonly RenderObjectToTexture renderObjectToTexture = new(parent);
    readonly Dictionary<ModelTemplate, RenderTexture> renderTextures = [];
    readonly Dictionary<ModelTemplate, Stack<SceneObject>> free = [];

    static SceneObjectPool Instances => Map.currentMap!.view.reusableSceneObjectPool;

    public SceneObject Require(ModelTemplate template, Vector3 position, Vector3 scale, Quaternion rotation)
    {
        // GetOrAdd also creates the stack that Release needs later. A popped picture that equals
        // null is replaced by a new one.
        if (!free.GetOrAdd(template).TryPop(out var picture) || picture == null)
            picture = CreateRenderTextureAndSceneObject(template);

        picture.Transform.Position = position + new Vector3(0, AboveGround, 0);
        picture.Transform.Rotation = rotation;
        picture.Transform.LocalScale = scale;
        picture.Active = true;
        return picture;
    }

    public void Release(ModelTemplate template, SceneObject obj)
    {
        obj.Active = false;
        obj.SetParent(null);
        // Throws if the template has no stack, as after ClearCachedPool, so pictures have to be
        // released before that.
        free[template].Push(obj);
    }

    /// <summary>Renders all pictures again for this camera height.</summary>
    public void Update(float cameraHeight)
    {
        // A camera at height 4 gives a distance of 10, one at 60 a distance of 60.
        foreach (var (template, picture) in renderTextures)
            Draw(template, picture, MathF.Max(cameraHeight, MinCameraDistance));
    }

    /// <summary>Destroys a template's unused pictures and its texture. Call it only while no picture of the template is in use.</summary>
    public void ClearCachedPool(ModelTemplate template)
    {
        if (free.Remove(template, out var unused))
            foreach (var picture in unused) DestroyPicture(picture);

        if (renderTextures.Remove(template, out var texture)) texture.DestroyNow();
    }

    public void OnDestroy()
    {
        // Copies the keys, because ClearCachedPool removes them from the dictionary during the
        // loop. They cover the textures as well, since Require adds the stack before a texture is
        // made.
        foreach (var template in free.Keys.ToArray()) ClearCachedPool(template);
        renderObjectToTexture.OnDestroy();
    }

    static void DestroyPicture(SceneObject picture)
    {
        if (picture == null) return;

        // The mesh belongs to this picture alone, while the texture is shared and is left to
        // ClearCachedPool.
        picture.Get<MeshRenderer>().Mesh.Alive?.Destroy();
        picture.Destroy();
    }

    SceneObject CreateRenderTextureAndSceneObject(ModelTemplate template)
    {
        var texture = renderTextures.GetOrAdd(template, static _ => new(PictureSize, PictureSize, depthBits: 16));
        // Draws even if the texture exists already, because the area for the mesh is a result of
        // rendering. Other pictures of the template therefore change to this distance, too, until
        // the next Update.
        var ground = Draw(template, texture, CameraDistance);
        var picture = new SceneObject("RenderTextureSceneObject", parent);
        var renderer = picture.Add<MeshRenderer>();
        renderer.Material = new(Shader.Find("Gridwright/Transparent")!) { MainTexture = texture, Queue = DrawnAboveModels };
        renderer.Mesh = new("RenderTextureSceneObject");

        var sheet = new GroundSheets();
        sheet.Add(ground);
        sheet.Fill(renderer.Mesh);
        return picture;
    }

    /// <returns>The area that the template covers on the ground.</returns>
    Rect Draw(ModelTemplate template, RenderTexture picture, float cameraDistance)
    {
        string path = template.GetLODTemplatePath(0);
        // Placed at the origin, unscaled and unrotated, so that the area is in the template's own
        // space. Require applies the real placement to the picture.
        var model = Instances.Require(path, default, Vector3.One, Quaternion.Identity);
        Bounds bounds = default;
        renderObjectToTexture.Render(model, renderFront: false, cameraDistance, picture, ref bounds);
        Instances.Release(path, model);
        return Utils.BoundsToRect(bounds);
    }
}
