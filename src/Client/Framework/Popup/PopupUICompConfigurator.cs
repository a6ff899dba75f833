namespace DeepUI;

/// <summary>Turns images grey and back.</summary>
public sealed class PopupUICompConfigurator : Component
{
    /// <summary>If empty, it is filled with all images on this node and below on first use.</summary>
    public SkelnImage[] objects = [];

    public bool isGrey;

    public void GetAllImage() => objects = GetObject<SkelnImage>();

    /// <summary>Returns all components of that type on this node and below, including inactive ones.</summary>
    public T[] GetObject<T>() where T : Component => SceneObject.AllBelow<T>(inactive: true);

    public void SetImageGray(bool grey)
    {
        if (objects.Length == 0) GetAllImage();

        isGrey = grey;
        foreach (var image in objects) image.Alive?.Grey = grey;
    }
}
