namespace UI;

/// <summary>The one-line banner that says that a technology has taken effect.</summary>
public sealed class BuffActiveSuccTips : Ins<BuffActiveSuccTips>
{
    public void Init() => TipsWindow.Get<UIBuffActiveSuccTips>();

    public void FloatMsg(string msg) => TipsWindow.Get<UIBuffActiveSuccTips>().FloatTips(msg);
}

public sealed class UIBuffActiveSuccTips : TipsWindow
{
    const float Seconds = 2.5f;

    [PopupField("BuffActiveSuccFlowText")] SceneObject _buffActiveTipsNode;
    [PopupField("BuffActiveSuccFlowText/Text")] Text _buffText;

    Tween? _buffTipsQuence;

    public override string assetPath => "Interchangeable/UIBuffActiveSuccTips";

    /// <summary>A banner that is still up starts over.</summary>
    public void FloatTips(string msg)
    {
        _buffText.Value = msg;
        _buffTipsQuence?.Kill();
        _buffActiveTipsNode.Active = false;
        _buffActiveTipsNode.Active = true;
        _buffActiveTipsNode.Get<Animation>().Play();
        _buffTipsQuence = Tween.Run(_buffActiveTipsNode, Seconds, _ => { }).OnEnd(() => _buffActiveTipsNode.Active = false);
    }
}
