namespace UI;

/// <summary>One-line banner announcing that a technology has taken effect.</summary>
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

    Tween? buffTipsQueue;

    public override string assetPath => "Interchangeable/UIBuffActiveSuccTips";

    /// <summary>Shows the banner, or restarts it if it is still visible.</summary>
    public void FloatTips(string msg)
    {
        buffText.Value = msg;
        buffTipsQueue?.Kill();
        buffActiveTipsNode.Active = false;
        buffActiveTipsNode.Active = true;
        buffActiveTipsNode.Get<Animation>().Play();
        buffTipsQueue = Tween.Run(buffActiveTipsNode, Seconds, _ => { }).OnEnd(() => buffActiveTipsNode.Active = false);
    }
}
