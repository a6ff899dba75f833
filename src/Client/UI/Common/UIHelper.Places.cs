namespace Public;

public static partial class UIHelper
{
    /// <summary>Units of the window for each pixel of the screen.</summary>
    public static Vector2 GetCanvasScreenScale(UIBase? window) =>
        window?.sceneObject == null ? Vector2.Zero : window.rectTransform.Size / new Vector2(Screen.Width, Screen.Height);

    public static Vector2 WorldToUIPoint(Canvas canvas, Vector3 position, Camera camera) =>
        SceneObjectUtil.WorldToUIPoint2(canvas, position, camera);

    /// <summary>Where a point of the level lies in a rectangle; zero when it can't be told.</summary>
    public static Vector2 WordToScenePoint(RectTransform rect, Vector3 wordPosition) =>
        LocalPoint(rect, wordPosition, GameInstance.MainCamera);

    /// <summary>Where a point that the camera sees lies in a rectangle of the interface; zero when it can't be told.</summary>
    public static Vector2 LocalPoint(RectTransform rect, Vector3 point, Camera? camera) =>
        camera != null && rect.ScreenToLocal(camera.WorldToScreen(point).XY, GameInstance.UICamera, out var local) ? local : Vector2.Zero;

    /// <summary>The middle of a rectangle in the world, wherever its pivot is.</summary>
    public static Vector3 CenterOf(Transform transform) =>
        transform.Alive is RectTransform rect ? rect.ToWorld(new(rect.Rect.Center, 0)) : transform.Position;
}
