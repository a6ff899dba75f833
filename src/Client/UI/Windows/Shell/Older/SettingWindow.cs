namespace Dizi.UI;

/// <summary>Base class for windows of the stages' own settings. Each template has the name of its class.</summary>
public abstract class SettingWindow : UIPopWinBase
{
    public override string assetPath => $"Setting/{GetType().Name}";
    public override bool IsDiziPanel => false;

    protected void Bind(string path, Action click) => sceneObject.Child(path).OnClick(click);
}
