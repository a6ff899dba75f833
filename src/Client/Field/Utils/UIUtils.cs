using Skeln.Map;

namespace Game.Utils;

/// <summary>Converts world and screen positions to those of a window, and loads images from atlases.</summary>
public static partial class UIUtils
{
    const string AtlasFolder = "Assets/q5/Q5R7/Res/UI/Atlas/";

    /// <summary>Converts a world position seen by the battle camera to a position within the parent.</summary>
    public static Vector2 WorldToScreenLocalPoint(Camera? uiCamera, RectTransform parenTran, Vector3 worldPos) =>
        ToLocal(uiCamera, parenTran, DirUtils.GetScreenPosition(Dizi.GameInstance.MainCamera, worldPos));

    /// <summary>Converts a position on the world map to a position within the parent.</summary>
    public static Vector2 MapWorldToScreenLocalPoint(Camera? uiCamera, RectTransform parenTran, Vector3 worldPos) =>
        ToLocal(uiCamera, parenTran, DirUtils.GetScreenPosition(MapMgr.MapCamera, worldPos));

    public static Vector2 ScreenLocalPoint(RectTransform parenTran, Vector3 screenPos) =>
        ToLocal(GameInstance.UICamera, parenTran, screenPos.XY);

    public static Vector2 CenterLocalPoint(Camera? uiCamera, RectTransform parenTran) =>
        ToLocal(uiCamera, parenTran, new Vector2(Screen.Width, Screen.Height) / 2);

    /// <summary>If the atlas is missing, logs a warning and keeps the current image.</summary>
    public static void SetImage(Image? image, string atlasName, string textureName, bool setNativeSize = false)
    {
        if (!SetImage2(image, atlasName, textureName))
            D.Warning("没有该图集");
        else if (setNativeSize)
            image.Alive?.SetNativeSize();
    }

    /// <summary>False when the atlas is missing.</summary>
    public static bool SetImage2(Image? image, string atlasName, string textureName)
    {
        var atlas = Content.Load<PictureAtlas>($"{AtlasFolder}{atlasName}.spriteatlas");
        if (atlas != null) image.Alive?.Picture = atlas.Find(textureName);
        return atlas != null;
    }

    static Vector2 ToLocal(Camera? uiCamera, RectTransform parent, Vector2 screenPoint)
    {
        parent.ScreenToLocal(screenPoint, uiCamera, out var local);
        return local;
    }
}
