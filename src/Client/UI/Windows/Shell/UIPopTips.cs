namespace UI;

public sealed class UIPopTipsData : UIData
{
    public string content = "";
}

/// <summary>The stages' own toast. It disappears after a second, or when clicked.</summary>
public sealed class UIPopTips : TipsWindow
{
    const float Seconds = 1;

    [PopupField("Root/BG/Text")] Text tipsText;

    Tween? life;

    public override string assetPath => "Common/Tips/UINotOpenTips";
    public override bool IsDiziPanel => true;

    /// <summary>Shows a toast. It replaces any that is still visible, and stays for the full duration.</summary>
    public static void ShowToast(UIPopTipsData? data)
    {
        var toast = Get<UIPopTips>();
        toast.tipsText.Value = data?.content ?? LocalizationMgr.Get("ui_toast_undone");
        toast.life?.Kill();
        toast.life = Tween.Pause(Seconds).Unscaled().OnEnd(() => toast.Hide());
    }

    protected override void OnLoad() => sceneObject.Child("Root/Close").OnClick(() => Hide());
}
