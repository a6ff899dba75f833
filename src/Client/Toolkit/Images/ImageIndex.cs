namespace Skeln.UI;

/// <summary>Can hold an image's localization key. Nothing reads it.</summary>
public sealed class ImageIndex : Component
{
    public string LocalizationIndex = "";
}
