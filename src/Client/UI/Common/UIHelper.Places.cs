namespace Public;

public static partial class UIHelper
{
    /// <summary>Returns the window's size in units, divided by that of the screen in pixels.</summary>
    public static Vector2 GetCanvasScreenScale(UIBase? window) =>
        window?.sceneObject == null ? Vector2.Zero : window.rectTransform.Size / new Vector2(Screen.Width, Screen.Height);

    public static Vector2 WorldToUIPoint(Canvas canvas, Vector3 position, Camera camera) =>
        SceneObjectUtil.WorldToUIPoint2(canvas, position, camera);

    /// <summary>Converts a point seen by the main camera to a position in a UI rectangle. Returns zero if that isn't possible.</summary>
    public static Vector2 WordToScenePoint(RectTransform rect, Vector3 wordPosition) =>
        LocalPoint(rect, wordPosition, GameInstance.MainCamera);

    /// <summary>Converts a point seen by the camera to a position in a UI rectangle. Returns zero if that isn't possible.</summary>
    public static Vector2 LocalPoint(RectTransform rect, Vector3 point, Camera? camera) =>
        camera != null && rect.ScreenToLocal(camera.WorldToScreen(point).XY, GameInstance.UICamera, out var local) ? local : Vector2.Zero;

    /// <summary>Returns the centre of a rectangle in world space, regardless of its pivot.</summary>
    public static Vector3 CenterOf(Transform transform) =>
        transform.Alive is RectTransform rect ? rect.ToWorld(new(rect.Rect.Center, 0)) : transform.Position;
}
