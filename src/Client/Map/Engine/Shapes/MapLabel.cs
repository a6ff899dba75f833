namespace Skeln.Map;

/// <summary>Places short texts on the map, for map developers.</summary>
public static class MapLabel
{
    const string Template = "Assets/Res/map/label.template";

    public static void Create(SceneObject parent, string text)
    {
        if (MapModuleResourceMgr.LoadSceneObject(Template).Alive is not { } label) return;

        label.SetParent(parent, keepPlace: false);
        label.FindBelow<Text>()!.Value = text;
    }
}
