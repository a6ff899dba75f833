namespace UI;

/// <summary>The panel in the message box template. Several popups use it, each with its own content.</summary>
sealed class MessageBoxView(SceneObject root) : UIWidgetBase(root)
{
    public const string Template = "Other/Ui_MessageBox";
    public const string Board = "CentreOther/Board/Content";

    [PopupField("BG/TitleBar/Title/CloseBtn")] public SceneObject CloseButton;
    [PopupField("Toggle")] public SceneObject ToggleRow;
    [PopupField("Toggle/Text/CheckBox")] public Toggle Toggle;

    [PopupField("ButtonGroup/BtnBlueM1")] public Button Blue;
    [PopupField("ButtonGroup/BtnBlueM1b")] public Button SecondBlue;
    [PopupField("ButtonGroup/BtnRedM1")] public Button Red;
    [PopupField("ButtonGroup/BtnGreenM1")] public Button Green;
    [PopupField("ButtonGroup/BtnGoldM1")] public Button Gold;

    [PopupField("BG/TitleBar/Title/TitleText")] Text title;
    [PopupField("TxtInfo")] Text content;
    [PopupField("ButtonGroup")] SceneObject buttons;

    public static void PlayPrompt() => GameAudio.PlayAudio(AudioChannelType.UI, "Assets/q5/Res/Audio/UI/UI_prompt.ogg", time: .5f);

    /// <summary>Resets the panel to this title and text, without toggle or buttons. An empty title is replaced by a default one.</summary>
    public void Show(string titleText, string contentText)
    {
        title.Value = titleText != "" ? titleText : LocalizationMgr.Get("MAIL_mail_pop_up_title");
        content.Value = contentText;
        ToggleRow.Active = false;
        buttons.Active = false;
        UIMgr.HideAllChilds(buttons);
    }

    /// <summary>Adds a button to the right of the previous ones.</summary>
    public void AddButton(Button button, string label, Action onClick)
    {
        buttons.Active = true;
        button.Show(label, onClick);
    }

    public sealed class Button(SceneObject root) : UIWidgetBase(root)
    {
        [PopupField("UniformText")] UniformText label;

        public void Show(string text, Action onClick)
        {
            rootObj.Active = true;
            rootObj.SiblingIndex = int.MaxValue;
            label.Text = text;
            rootObj.OnClick(onClick);
        }
    }
}
