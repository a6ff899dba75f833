namespace UI;

/// <summary>One-line banner announcing that a research project has reached a new level.</summary>
public sealed class BuffActiveSuccTips : Ins<BuffActiveSuccTips>
{
    public void Init() => TipsWindow.Get<UIBuffActiveSuccTips>();

    public void FloatMsg(string msg) => TipsWindow.Get<UIBuffActiveSuccTips>().FloatTips(msg);
}

public sealed class UIBuffActiveSuccTips : TipsWindow
{
    const float Seconds = 2.5f;

    [PopupField("BuffActiveSuccFlowText")] SceneObject buffActiveTipsNode;
    [PopupField("BuffActiveSuccFlowText/Text")] Text buffText;

    Tween? hideTimer;

    public override string assetPath => "Interchangeable/UIBuffActiveSuccTips";

    /// <summary>Shows the banner, or restarts it if it is still visible.</summary>
    public void FloatTips(string msg)
    {
        buffText.Value = msg;
        hideTimer?.Kill();
        buffActiveTipsNode.Active = false;
        buffActiveTipsNode.Active = true;
        buffActiveTipsNode.Get<Animation>().Play();
        hideTimer = Tween.Run(buffActiveTipsNode, Seconds, _ => { }).OnEnd(() => buffActiveTipsNode.Active = false);
    }
}
