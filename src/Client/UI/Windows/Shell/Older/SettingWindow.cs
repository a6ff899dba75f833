namespace Dizi.UI;

/// <summary>What the formation game's settings and the windows behind them share.</summary>
public abstract class SettingWindow : UIPopWinBase
{
    public override string assetPath => $"Setting/{GetType().Name}";
    public override bool IsDiziPanel => false;

    protected void Bind(string path, Action click) => sceneObject.Child(path).OnClick(click);
}
