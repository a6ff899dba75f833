namespace Dizi.UI;

/// <summary>A stage on the era's progress bar.</summary>
public sealed class LevelPointItem(SceneObject node)
{
    public void SetLevel(int level) => node.Get<Text>("num").Value = $"{level}";

    /// <param name="isReached">Only then does its number stand out.</param>
    public void SetActive(bool isReached)
    {
        node.Child("activate").Active = isReached;
        node.Child("unactivate").Active = !isReached;
        foreach (var effect in node.Child("num").AllBelow<MeshEffect>(inactive: true)) effect.Enabled = isReached;
    }
}
