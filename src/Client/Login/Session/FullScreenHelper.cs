/// <summary>Gives its rectangle the size of the root canvas, once.</summary>
public sealed class FullScreenHelper : Component
{
    public RectTransform? rootCanvasTrans;

    protected override void OnStart()
    {
        if (rootCanvasTrans != null) SceneObject.RectTransform.Size = rootCanvasTrans.Size;
    }
}
