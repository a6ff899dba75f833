using Skeln.Map;

namespace Game.Utils;

/// <summary>Places in a window for points of the world, and pictures from atlases.</summary>
public static partial class UIUtils
{
    const string AtlasFolder = "Assets/q5/Q5R7/Res/UI/Atlas/";

    /// <summary>The place on the screen of a point that the level's camera sees.</summary>
    public static Vector2 WorldToScreenLocalPoint(Camera? uiCamera, RectTransform parenTran, Vector3 worldPos) =>
        ToLocal(uiCamera, parenTran, DirUtils.GetScreenPosition(Dizi.GameInstance.MainCamera, worldPos));

    /// <summary>The place on the screen of a point of the world map.</summary>
    public static Vector2 MapWorldToScreenLocalPoint(Camera? uiCamera, RectTransform parenTran, Vector3 worldPos) =>
        ToLocal(uiCamera, parenTran, DirUtils.GetScreenPosition(MapMgr.MapCamera, worldPos));

    public static Vector2 ScreenLocalPoint(RectTransform parenTran, Vector3 screenPos) =>
        ToLocal(GameInstance.UICamera, parenTran, screenPos.XY);

    public static Vector2 CenterLocalPoint(Camera? uiCamera, RectTransform parenTran) =>
        ToLocal(uiCamera, parenTran, new Vector2(Screen.Width, Screen.Height) / 2);

    /// <summary>A missing atlas is logged, and leaves the image as it is.</summary>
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
