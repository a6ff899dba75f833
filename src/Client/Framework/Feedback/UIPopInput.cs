namespace UI;

public sealed class UIPopInputData : PopupData
{
    public string title = "";

    /// <summary>Placeholders of the two fields.</summary>
    public string showText = "", showText2 = "";

    /// <summary>Initial content of the two fields.</summary>
    public string text = "", text2 = "";

    /// <summary>Whether to ask for two texts, first the tag of an alliance and then its name.</summary>
    public bool isAllianceName;

    public bool isSensitive;

    // All callbacks get the texts as typed. Validating them is up to the caller.
    public Action<string>? configCallBack;
    public Action<string>? tagEditEndCallBack;
    public Action<string>? tagEditEndCallBack2;

    /// <summary>Called instead of <see cref="configCallBack"/> if there are two fields.</summary>
    public Action<string, string>? configCallBack2;

    /// <summary>See <see cref="SkelninputField.SetOnValidateInput"/>.</summary>
    public Func<string, int, string, string?>? tagInputLimitCallBack, tagInputLimitCallBack2;
}

/// <summary>Asks the player for one or two texts.</summary>
[Popup("Common/UICommonInput")]
public sealed class UIPopInput : HistoricPopup
{
    const string Board = "CentreOther/Animation/";

    [PopupField(Board + "Title/TitleText")] Text titleText;
    [PopupField(Board + "Input")] Line first;
    [PopupField(Board + "Input2")] Line second;
    [PopupField(Board + "BtnConfirm")] SceneObject confirmObj;

    UIPopInputData data = new();

    public override bool DisposeOnClose => true;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopupNoMask;

    protected override void OnLoad() => confirmObj.OnClick(Confirm);

    protected override void OnDataReady() => data = Data as UIPopInputData ?? new();

    protected override void OnPreShown()
    {
        titleText.Value = data.title;
        first.SetData(data.showText, data.text, data.tagInputLimitCallBack, data.isAllianceName ? second.Focus : Confirm);
        second.SetData(data.showText2, data.text2, data.tagInputLimitCallBack2, Confirm);
        second.SetRootVisible(data.isAllianceName);
        first.Focus();
    }

    // The fields keep what was typed before another popup covered this one.
    protected override void OnShowComplete() => first.Focus();

    void Confirm()
    {
        // Remember these, since a callback may ask the next question, which this same popup then shows.
        var inputData = data;
        var request = Context!;
        string text = first.EnteredText;
        string text2 = second.EnteredText;
        inputData.tagEditEndCallBack?.Invoke(text);
        if (inputData.isAllianceName)
        {
            inputData.tagEditEndCallBack2?.Invoke(text2);
            inputData.configCallBack2?.Invoke(text, text2);
        }
        else
        {
            inputData.configCallBack?.Invoke(text);
        }

        PopupManager.I.ClosePopup(request);
    }

    /// <summary>An input field with its placeholder.</summary>
    sealed class Line(SceneObject root) : UIWidgetBase(root)
    {
        [PopupField("Num")] SkelninputField input;
        [PopupField("Num/ShowTxt")] Text hint;

        public string EnteredText => input.Value;

        public void SetData(string hintText, string text, Func<string, int, string, string?>? check, Action onEntered)
        {
            hint.Value = hintText;
            input.Value = text;
            input.SetOnValidateInput(check);
            input.Submitted = onEntered;
        }

        public void Focus() => input.Focus();
    }
}
