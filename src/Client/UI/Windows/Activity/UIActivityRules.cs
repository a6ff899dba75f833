namespace UI;

public sealed class UIActivityRuleData : PopupData
{
    public long activityId;

    /// <summary>Localization keys, or plain text if <see cref="isKey"/> is false.</summary>
    public string rules = "", title = "ActvRule";

    public bool isKey = true;
    public bool isScreenSpaceCamera = true;

    /// <summary>Action of the button below the text. The button is hidden if this is null.</summary>
    public Action? buttomBtnClick;

    public bool isShowTranslateBtn;
}

/// <summary>Help window with a title and a text of any length.</summary>
[Popup("Activity/UIActivityRules")]
public sealed class UIActivityRules : HistoricPopup
{
    [PopupField("Root/Title")] SceneObject title;
    [PopupField("Root/Scroll View/Viewport/Content/Text")] Text content;
    [PopupField("Root/Scroll View/Viewport/Content/RoomForButtons")] SceneObject roomForButtons;
    [PopupField("Root/Button")] SceneObject bottomBtn;
    [PopupField("Root/translate")] SceneObject translateBtn;

    public override bool DisposeOnClose => true;

    UIActivityRuleData Rules => (UIActivityRuleData)Data!;

    public static void Explain(string titleKey, string textKey) =>
        PopupManager.I.ShowDialog<UIActivityRules>(new UIActivityRuleData { title = titleKey, rules = textKey });

    protected override void OnLoad()
    {
        bottomBtn.OnClick(Go);
        translateBtn.OnClick(() => content.SceneObject.Get<TextTranslate>().Translate());
    }

    protected override void OnShown()
    {
        bottomBtn.Active = Rules.buttomBtnClick != null;
        translateBtn.Active = Rules.isShowTranslateBtn;
        roomForButtons.Active = bottomBtn.Active || translateBtn.Active;
        if (string.IsNullOrEmpty(Rules.rules)) return;

        title.FindBelow<Text>()!.Value = Read(Rules.title);
        content.Value = Read(Rules.rules).Replace(@"\n", "\n");
        FitPanel(sceneObject);
    }

    /// <summary>Adjusts the panel's height to its text, within limits. Longer text scrolls.</summary>
    internal static void FitPanel(SceneObject window)
    {
        const float aroundText = 200, lowest = 420, highest = 920;
        var panel = window.Child("Root").RectTransform;
        var page = window.Child("Root/Scroll View/Viewport/Content").RectTransform;
        page.LayoutNow();
        panel.Size = panel.Size with { Y = Math.Clamp(page.Size.Y + aroundText, lowest, highest) };
    }

    string Read(string text) => Rules.isKey ? LocalizationMgr.Get(text) : text;

    void Go()
    {
        var go = Rules.buttomBtnClick;
        Close();
        go?.Invoke();
    }
}
