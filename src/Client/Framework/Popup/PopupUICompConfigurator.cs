namespace DeepUI;

/// <summary>Turns all images of a subtree grey and back.</summary>
public sealed class PopupUICompConfigurator : Component
{
    /// <summary>Left empty, it is filled with all images below at the first use.</summary>
    public SkelnImage[] objects = [];

    public bool isGrey;

    public void GetAllImage() => objects = GetObject<SkelnImage>();

    /// <summary>All components of a kind here and below, hidden ones too.</summary>
    public T[] GetObject<T>() where T : Component => SceneObject.AllBelow<T>(inactive: true);

    public void SetImageGray(bool grey)
    {
        if (objects.Length == 0) GetAllImage();

        isGrey = grey;
        foreach (var image in objects) image.Alive?.Grey = grey;
    }
}
