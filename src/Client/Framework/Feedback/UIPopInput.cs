namespace UI;

public sealed class UIPopInputData : PopupData
{
    public string title = "";

    /// <summary>The hints of the two fields.</summary>
    public string showText = "", showText2 = "";

    /// <summary>What stands in the fields already.</summary>
    public string text = "", text2 = "";

    /// <summary>Asks for two texts, a name and a tag.</summary>
    public bool isAllianceName;

    public bool isSensitive;

    // All of them get the texts as typed; checking them is the caller's business.
    public Action<string>? configCallBack;
    public Action<string>? tagEditEndCallBack;
    public Action<string>? tagEditEndCallBack2;

    /// <summary>Takes the place of <see cref="configCallBack"/> when there are two fields.</summary>
    public Action<string, string>? configCallBack2;

    /// <summary>See <see cref="SkelninputField.SetOnValidateInput"/>.</summary>
    public Func<string, int, string, string?>? tagInputLimitCallBack, tagInputLimitCallBack2;
}

/// <summary>Asks for one text, or for two.</summary>
[Popup("Common/UICommonInput")]
public sealed class UIPopInput : HistoricPopup
{
    const string Board = "CentreOther/Animation/";

    [PopupField(Board + "Title/TitleText")] Text titleText;
    [PopupField(Board + "Input/Num")] SkelninputField inputFiled;
    [PopupField(Board + "Input/Num/ShowTxt")] Text showText;
    [PopupField(Board + "Input2")] SceneObject input2;
    [PopupField(Board + "Input2/Num")] SkelninputField inputFiled2;
    [PopupField(Board + "Input2/Num/ShowTxt")] Text showText2;
    [PopupField(Board + "BtnConfirm")] SceneObject confirmObj;

    UIPopInputData data = new();

    public override bool DisposeOnClose => true;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopupNoMask;

    protected override void OnLoad() => confirmObj.OnClick(Confirm);

    protected override void OnDataReady() => data = Data as UIPopInputData ?? new();

    protected override void OnPreShown()
    {
        titleText.Value = data.title;
        showText.Value = data.showText;
        showText2.Value = data.showText2;
        input2.Active = data.isAllianceName;

        inputFiled.Value = data.text;
        inputFiled2.Value = data.text2;
        inputFiled.SetOnValidateInput(data.tagInputLimitCallBack);
        inputFiled2.SetOnValidateInput(data.tagInputLimitCallBack2);

        inputFiled.Entered = data.isAllianceName ? inputFiled2.Focus : Confirm;
        inputFiled2.Entered = Confirm;
        inputFiled.Focus();
    }

    // What had been typed when another popup covered this one is still there.
    protected override void OnShowComplete() => inputFiled.Focus();

    void Confirm()
    {
        // A callback may open the next question, which this same popup then shows.
        var asked = data;
        var request = Context!;
        string first = inputFiled.Value;
        string second = inputFiled2.Value;
        asked.tagEditEndCallBack?.Invoke(first);
        if (asked.isAllianceName)
        {
            asked.tagEditEndCallBack2?.Invoke(second);
            asked.configCallBack2?.Invoke(first, second);
        }
        else
        {
            asked.configCallBack?.Invoke(first);
        }

        PopupManager.I.ClosePopup(request);
    }
}
