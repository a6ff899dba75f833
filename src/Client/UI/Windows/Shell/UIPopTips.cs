namespace UI;

public sealed class UIPopTipsData : UIData
{
    public string content = "";
}

/// <summary>A toast that disappears after a second, or when clicked.</summary>
public sealed class UIPopTips : TipsWindow
{
    const float Seconds = 1;

    [PopupField("Root/BG/Text")] Text tipsText;

    Tween? life;

    public override string assetPath => "Common/Tips/UINotOpenTips";
    public override bool IsDiziPanel => true;

    /// <summary>Shows a toast. If the previous one is still visible, replaces its text and restarts its time.</summary>
    public static void ShowToast(UIPopTipsData? data)
    {
        var toast = Get<UIPopTips>();
        toast.tipsText.Value = data?.content ?? LocalizationMgr.Get("ui_toast_undone");
        toast.life?.Kill();
        toast.life = Tween.Pause(Seconds).Unscaled().OnEnd(() => toast.Hide());
    }

    protected override void OnLoad() => sceneObject.Child("Root/Close").OnClick(() => Hide());
}
