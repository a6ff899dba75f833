namespace Skeln;

/// <summary>Lines of text for developers. Created in code, so that they work even if the templates are broken.</summary>
static class DebugOverlay
{
    const int TextSize = 30;

    public static SceneObject New(SceneObject parent)
    {
        var canvas = new SceneObject("Overlay", parent).Add<Canvas>();
        canvas.Mode = CanvasMode.Overlay;
        canvas.SortingOrder = short.MaxValue;
        canvas.SceneObject.Add<CanvasScaler>().ReferenceSize = new(1080, 1920);
        return canvas.SceneObject;
    }

    /// <summary>Creates a text with outlined letters, which can be read on any background.</summary>
    public static Text CreateText(string name, SceneObject overlay)
    {
        var text = new SceneObject(name, overlay).Add<Text>();
        text.FontSize = TextSize;
        text.Wrap = false;
        text.SceneObject.Add<Outline>().Color = Color.Black;
        return text;
    }
}
