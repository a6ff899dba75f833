namespace UI;

/// <summary>Sets layers and plays clips by name, and converts positions to those on a canvas.</summary>
public static class SceneObjectUtil
{
    /// <summary>Inactive descendants keep their layer.</summary>
    public static void SetLayerFromName(SceneObject sceneObject, string layerName)
    {
        int layer = Layers.Number(layerName);
        if (layer < 0)
        {
            Log.Info("SceneObjectUtil.SetLayerFromName layerName not exist!");
            return;
        }

        sceneObject.Layer = layer;
        foreach (var below in sceneObject.AllBelow<Transform>()) below.SceneObject.Layer = layer;
    }

    public static void AnimationPlay(SceneObject sceneObject, string name) => sceneObject.Get<Animation>().Play(name);

    public static bool AnimationIsPlaying(SceneObject sceneObject, string name) =>
        sceneObject.Get<Animation>().Find(name)?.IsPlaying == true;

    public static void AnimatorPlay(SceneObject sceneObject, string name) => sceneObject.Get<Animator>().Play(name);

    /// <summary>Converts a point on the screen to a point on the canvas.</summary>
    public static Vector2 WorldToUIPoint(Canvas canvas, Vector2 screenPos) => WorldToUIPointEx(canvas, screenPos, canvas.RectTransform);

    public static Vector2 WorldToUIPointEx(Canvas canvas, Vector2 screenPos, RectTransform rectTransform) =>
        rectTransform.ScreenToLocal(screenPos, canvas.EventCamera, out var local) ? local : Vector2.Zero;

    /// <summary>Converts a point in the world to the point on the canvas that covers it.</summary>
    public static Vector2 WorldToUIPoint2(Canvas canvas, Vector3 worldPos, Camera worldCamera) =>
        WorldToUIPoint(canvas, worldCamera.WorldToScreen(worldPos).XY);
}
