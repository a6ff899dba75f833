namespace Skeln;

/// <summary>
/// Shadow mapping for objects that cast shadows on each other and on themselves. A hidden camera at the light renders a depth map, and the
/// shader "Lit/Paper" darkens every point that is behind the surface in this map. No scene of the game has one.
/// </summary>
public class CustomSelfShadow : Component
{
    static readonly ShaderKey depthVPBias = "_depthVPBias";
    static readonly ShaderKey shadowMap = "_shadowMap";
    static readonly ShaderKey lightShadowMapbias = "_lightShadowMapbias";
    static readonly ShaderKey shadowIntensity = "_ShadowIntensity";
    static readonly ShaderKey shadowMapSize = "_shadowMapSize";

    /// <summary>Width and height of the shadow map, in pixels.</summary>
    public int LightMapResolution = 256;

    /// <summary>Depth bias: how far behind the nearest surface a point still counts as lit, as a fraction of the light's range.</summary>
    public float lightShadowMapBias = .0001f;

    /// <summary>Half the side length of the square that the light covers.</summary>
    public float orthographicSize = 5;

    /// <summary>The range of the light.</summary>
    public float farClipPlane = 20;

    /// <summary>How much a shadow darkens a surface.</summary>
    public float Intensity = .15f;

    /// <summary>Softens the edges of the shadows.</summary>
    public bool ONPCF;

    /// <summary>The layers that cast shadows.</summary>
    public int ShadowRenderMask = -1;

    RenderTexture? shadowMapRT;
    Camera? cam;

    /// <summary>Where the light comes from.</summary>
    protected virtual Transform? Light => Transform;

    protected override void OnEnable() => Shader.Global.Switch("SHADOW_ON", true);

    protected override void OnDisable()
    {
        Shader.Global.Switch("SHADOW_ON", false);
        cam.Alive?.SceneObject.Destroy();
        shadowMapRT.Alive?.Destroy();
        shadowMapRT = null;
    }

    protected override void OnLateUpdate() => DrawShadows();

    protected void DrawShadows()
    {
        if (Light.Alive is not { } light) return;

        shadowMapRT = shadowMapRT.Alive ?? new(LightMapResolution, LightMapResolution, depthBits: 16) { Smooth = false };
        cam = cam.Alive ?? new SceneObject("shadowsCam").Add<Camera>();
        SetUpCamera(light, cam, shadowMapRT);

        Shader.Global.Switch("SHADOW_PASS", true);
        cam.Render();
        Shader.Global.Switch("SHADOW_PASS", false);

        SetShaderValues(cam, shadowMapRT);
    }

    void SetUpCamera(Transform light, Camera camera, RenderTexture map)
    {
        camera.Enabled = false;
        camera.Target = map;
        camera.Background = Color.White;
        camera.Orthographic = true;
        camera.HalfHeight = orthographicSize;
        camera.Near = .01f;
        camera.Far = farClipPlane;
        camera.Mask = ShadowRenderMask;
        camera.Transform.Position = light.Position;
        camera.Transform.Rotation = light.Rotation;
    }

    void SetShaderValues(Camera camera, RenderTexture map)
    {
        Shader.Global.Set(depthVPBias, WorldToTexture(camera));
        Shader.Global.Set(shadowMap, map);
        Shader.Global.Set(lightShadowMapbias, lightShadowMapBias);
        Shader.Global.Set(shadowIntensity, Intensity);
        Shader.Global.Set(shadowMapSize, map.Width);
        Shader.Global.Switch("PCF_ON", ONPCF);
    }

    /// <summary>Returns the matrix from world positions to shadow map coordinates, from 0 to 1. Depth 0 is the near plane.</summary>
    static Matrix4x4 WorldToTexture(Camera camera)
    {
        var origin = Place(default);
        var x = Place(Vector3.UnitX) - origin;
        var y = Place(Vector3.UnitY) - origin;
        var z = Place(Vector3.UnitZ) - origin;
        return new(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, origin.X, origin.Y, origin.Z, 1);

        Vector3 Place(Vector3 point)
        {
            var seen = camera.WorldToView(point);
            return seen with { Z = (seen.Z - camera.Near) / (camera.Far - camera.Near) };
        }
    }
}

/// <summary>Renders the shadow map just before the camera on the same node draws. The light is a separate object.</summary>
public sealed class CustomSelfShadowForCamera : CustomSelfShadow
{
    public DirectionalLight? mainLight;

    protected override Transform? Light => mainLight.Alive?.Transform;

    protected override void OnEnable()
    {
        base.OnEnable();
        SceneObject.Get<Camera>().Rendering += DrawShadows;
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        SceneObject.Get<Camera>().Rendering -= DrawShadows;
    }

    protected override void OnLateUpdate() { }
}
