namespace UI;

/// <summary>The nodes of the message box template, which several popups fill each in its own way.</summary>
sealed class MessageBoxView(SceneObject root) : UIWidgetBase(root)
{
    public const string Template = "Other/Ui_MessageBox";

    const string Board = "CentreOther/Board/Content/", Buttons = Board + "ButtonGroup/";

    [PopupField(Board + "BG/TitleBar/Title/CloseBtn")] public SceneObject CloseButton;
    [PopupField(Board + "Toggle")] public SceneObject ToggleRow;
    [PopupField(Board + "Toggle/Text/CheckBox")] public Toggle Toggle;

    [PopupField(Buttons + "BtnBlueM1")] public SceneObject Blue;
    [PopupField(Buttons + "BtnBlueM1b")] public SceneObject SecondBlue;
    [PopupField(Buttons + "BtnRedM1")] public SceneObject Red;
    [PopupField(Buttons + "BtnGreenM1")] public SceneObject Green;
    [PopupField(Buttons + "BtnGoldM1")] public SceneObject Gold;

    [PopupField(Board + "BG/TitleBar/Title/TitleText")] Text title;
    [PopupField(Board + "TxtInfo")] Text content;
    [PopupField(Board + "ButtonGroup")] SceneObject buttons;

    public static void PlayPrompt() => GameAudio.PlayAudio(AudioChannelType.UI, "Assets/q5/Res/Audio/UI/UI_prompt.ogg", time: .5f);

    /// <summary>Starts over with these words, no toggle and no buttons.</summary>
    public void Show(string titleText, string contentText)
    {
        title.Value = titleText;
        content.Value = contentText;
        ToggleRow.Active = buttons.Active = false;
        UIMgr.HideAllChilds(buttons);
    }

    /// <summary>Buttons stand from left to right in the order they are added.</summary>
    public void AddButton(SceneObject button, string label, Action onClick)
    {
        button.Active = buttons.Active = true;
        button.SiblingIndex = int.MaxValue;
        button.FindBelow<UniformText>()!.Text = label;
        button.OnClick(onClick);
    }
}
