namespace UI;

public sealed class UIPopTipsData : UIData
{
    public string content = "";
}

/// <summary>The formation game's toast. It goes after a second, or at a click.</summary>
public sealed class UIPopTips : TipsWindow
{
    const float Seconds = 1;

    [PopupField("Root/BG/Text")] Text tipsText;

    Tween? life;

    public override string assetPath => "Common/Tips/UINotOpenTips";
    public override bool IsDiziPanel => true;

    /// <summary>Takes the place of a toast that is still in sight, and gets its own full time.</summary>
    public static void Tell(UIPopTipsData? data)
    {
        var toast = Get<UIPopTips>();
        toast.tipsText.Value = data?.content ?? LocalizationMgr.Get("ui_toast_undone");
        toast.life?.Kill();
        toast.life = Tween.Pause(Seconds).Unscaled().OnEnd(() => toast.Hide());
    }

    protected override void OnLoad() => sceneObject.Child("Root/Close").OnClick(() => Hide());
}
