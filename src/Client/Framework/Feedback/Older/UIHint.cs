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
        view.Show(data.title, data.description);
        AddButton(view.Blue, data.buttonData[1]);
        AddButton(view.Red, data.buttonData[0]);
    }

    void AddButton(MessageBoxView.Button button, UIHintButtonData answer) => view.AddButton(button, answer.text, () =>
    {
        var request = Context!;
        answer.clickAction?.Invoke();
        PopupManager.I.ClosePopup(request);
    });
}

/// <summary>Says that the gold isn't enough.</summary>
[Popup(MessageBoxView.Template)]
public sealed class UIGoldLack : HistoricPopup
{
    [PopupField(MessageBoxView.Board)] MessageBoxView view;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.Mask;

    protected override void OnLoad()
    {
        view.Show(LocalizationMgr.Get("MENU_cd_not_enough_title"), LocalizationMgr.Get("MENU_cd_not_enough_desc"));
        view.AddButton(view.Gold, LocalizationMgr.Get("MENU_buy_cap"), FloatTips.FloatNotOpenYet);
    }
}
