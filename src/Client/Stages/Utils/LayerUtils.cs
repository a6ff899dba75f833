/*
 * Pairs layer numbers, which are assigned to objects, with bit masks derived from them, which
 * choose the layers that a ray can hit.
 */
namespace Dizi.Game.Utils;

/// <summary>The layers of the stages. Finds the object on a layer at a point on the screen.</summary>
public static class LayerUtils
{
    public const int LAYER_UI = 5;
    public const int LAYER_GROUND = 8;
    public const int LAYER_TERRAIN = 9;
    public const int LAYER_SPRITE = 18;
    public const int LAYER_FORMATION = 19;
    public const int LAYER_BATTLE_AREA = 25;

    /// <summary>
    /// A mask has one bit per layer, so layer 8 becomes 1 &lt;&lt; 8 = 256.
    /// </summary>
    public const int CLICK_GROUND_RAY_LAYER = 1 << LAYER_GROUND;
    public const int CLICK_SPRITE_RAY_LAYER = 1 << LAYER_SPRITE;
    public const int CLICK_TERRAIN_RAY_LAYER = 1 << LAYER_TERRAIN;
    public const int CLICK_FORMATION_RAY_LAYER = 1 << LAYER_FORMATION;
    public const int LAYER_MASK_UI = 1 << LAYER_UI;
    public const int LAYER_MASK_BATTLE_AREA = 1 << LAYER_BATTLE_AREA;
    public const float RAY_DIS = 500;

    /// <summary>
    /// The flag is passed on in the recursion, so the whole subtree changes, not just the direct
    /// children.
    /// </summary>
    public static void SetSceneObjectLayer(int layerToSet, SceneObject go, bool includeChildren = false)
    {
        go.Layer = layerToSet;
        if (!includeChildren) return;

        foreach (var child in go.Children) SetSceneObjectLayer(layerToSet, child, includeChildren);
    }

    /// <summary>
    /// Expects a mask, not a layer number: a plain 8 would be the bit of layer 3. Returns null if
    /// the ray hits nothing within RAY_DIS.
    /// </summary>
    public static SceneObject? GetSceneObjectByRaycast(Camera cam, Vector2 point, int cullingLayer) =>
        Physics.Cast(cam.RayAt(point), out var hit, RAY_DIS, cullingLayer) ? hit.SceneObject : null;
}
