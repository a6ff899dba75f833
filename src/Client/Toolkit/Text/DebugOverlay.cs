namespace Skeln;

/// <summary>Lines over everything, for developers. Made in code, so that they show even when the templates are what is broken.</summary>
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

    /// <summary>Makes a text whose letters have an edge, so that they can be read on any ground.</summary>
    public static Text NewText(string name, SceneObject overlay)
    {
        var text = new SceneObject(name, overlay).Add<Text>();
        text.FontSize = TextSize;
        text.Wrap = false;
        text.SceneObject.Add<Outline>().Color = Color.Black;
        return text;
    }
}
