namespace UI;

public sealed record UIHintButtonData(string text, Action? clickAction = null);

public sealed class UIHintData : PopupData
{
    public string title = "", description = "";

    /// <summary>The red button, then the blue one.</summary>
    public List<UIHintButtonData> buttonData = [];
}

/// <summary>A hint with two answers.</summary>
[Popup(MessageBoxView.Template)]
public sealed class UIHint : HistoricPopup
{
    [PopupField(MessageBoxView.Board)] MessageBoxView view;

    public override EPopPanelType PopPanelType => EPopPanelType.Mask;

    protected override void OnPreShown()
    {
        var data = (UIHintData)Data!;
        var red = data.buttonData[0];
        var blue = data.buttonData[1];

        view.Show(data.title, data.description);
        AddButton(view.Blue, blue);
        AddButton(view.Red, red);
    }

    void AddButton(MessageBoxView.Button button, UIHintButtonData answer) => view.AddButton(button, answer.text, () =>
    {
        var request = Context!;
        answer.clickAction?.Invoke();
        PopupManager.I.ClosePopup(request);
    });
}
