namespace UI;

/// <summary>References that a template passes to its window by index.</summary>
public sealed class HostGuiElements : Component
{
    public List<SceneObject> sceneObjects = [];
    public List<SkelnText> skelnTexts = [];
    public List<SkelnImage> skelnImages = [];
    public List<SkelnSlider> skelnSliders = [];
    public List<RectTransform> rectTransforms = [];
}
