namespace UI;

public sealed class UIActivityRuleData : PopupData
{
    public long activityId;

    /// <summary>Localization keys, unless <see cref="isKey"/> is off.</summary>
    public string rules = "", title = "ActvRule";

    public bool isKey = true;
    public bool isScreenSpaceCamera = true;

    /// <summary>What the button below the text does. Without it there is no button.</summary>
    public Action? buttomBtnClick;

    public bool isShowTranslateBtn;
}

/// <summary>Explains something: a title and a text of any length.</summary>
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

    /// <summary>Makes the panel as high as its text. A long text scrolls.</summary>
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
