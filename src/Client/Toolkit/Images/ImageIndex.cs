namespace Skeln.UI;

/// <summary>Marks an image that contains text, with the key of that text.</summary>
public sealed class ImageIndex : Component
{
    public string LocalizationIndex = "";
}
