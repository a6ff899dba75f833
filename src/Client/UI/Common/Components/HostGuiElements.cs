namespace UI;

public sealed class HostGuiElements : Component
{
    public List<SceneObject> sceneObjects = [];
    public List<SkelnText> skelnTexts = [];
    public List<SkelnImage> skelnImages = [];
    public List<SkelnSlider> skelnSliders = [];
    public List<RectTransform> rectTransforms = [];
}
