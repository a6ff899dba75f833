namespace Dizi.UI;

/// <summary>A stage on the era's progress bar.</summary>
public sealed class LevelPointItem(SceneObject node)
{
    readonly Text textPoint = node.Get<Text>("num");
    readonly SceneObject iconNormal = node.Child("activate");
    readonly SceneObject iconGray = node.Child("unactivate");

    public void SetLevel(int level) => textPoint.Value = $"{level}";

    public void SetActive(bool isWon)
    {
        iconNormal.Active = isWon;
        iconGray.Active = !isWon;
        foreach (var effect in textPoint.SceneObject.AllBelow<MeshEffect>(inactive: true))
            effect.Enabled = isWon;
    }
}
