namespace Skeln.UI;

/// <summary>Marks an image that shows words, with the key of those words.</summary>
public sealed class ImageIndex : Component
{
    public string LocalizationIndex = "";
}
