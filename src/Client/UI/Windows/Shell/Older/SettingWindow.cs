namespace Dizi.UI;

/// <summary>Base class for the stages' own settings and the windows opened from them.</summary>
public abstract class SettingWindow : UIPopWinBase
{
    public override string assetPath => $"Setting/{GetType().Name}";
    public override bool IsDiziPanel => false;

    protected void Bind(string path, Action click) => sceneObject.Child(path).OnClick(click);
}
