namespace UI;

public sealed class UIPopInputData : PopupData
{
    /// <summary>The title, and the hints of the two fields.</summary>
    public string title = "", showText = "", showText2 = "";

    /// <summary>What stands in the fields already.</summary>
    public string text = "", text2 = "";

    /// <summary>Asks for two texts, a name and a tag.</summary>
    public bool isAllianceName;

    public bool isSensitive;

    /// <summary>Get the texts as typed; checking them is the caller's business.</summary>
    public Action<string>? configCallBack, tagEditEndCallBack, tagEditEndCallBack2;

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

    [PopupField(Board + "Title/TitleText")] Text _titleText;
    [PopupField(Board + "Input/Num")] SkelninputField _inputFiled;
    [PopupField(Board + "Input/Num/ShowTxt")] Text _showText;
    [PopupField(Board + "Input2")] SceneObject _input2;
    [PopupField(Board + "Input2/Num")] SkelninputField _inputFiled2;
    [PopupField(Board + "Input2/Num/ShowTxt")] Text _showText2;
    [PopupField(Board + "BtnConfirm")] SceneObject _confirmObj;

    UIPopInputData _data = new();

    public override bool DisposeOnClose => true;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopupNoMask;

    protected override void OnLoad() => _confirmObj.OnClick(Confirm);

    protected override void OnDataReady() => _data = Data as UIPopInputData ?? new();

    protected override void OnPreShown()
    {
        _titleText.Value = _data.title;
        _showText.Value = _data.showText;
        _showText2.Value = _data.showText2;
        _input2.Active = _data.isAllianceName;
        _inputFiled.Value = _data.text;
        _inputFiled2.Value = _data.text2;
        _inputFiled.SetOnValidateInput(_data.tagInputLimitCallBack);
        _inputFiled2.SetOnValidateInput(_data.tagInputLimitCallBack2);
        _inputFiled.Focus();
    }

    // Back from under another popup, what has been typed is still there.
    protected override void OnShowComplete() => _inputFiled.Focus();

    void Confirm()
    {
        var (data, request, first, second) = (_data, Context!, _inputFiled.Value, _inputFiled2.Value);
        data.tagEditEndCallBack?.Invoke(first);
        if (data.isAllianceName)
        {
            data.tagEditEndCallBack2?.Invoke(second);
            data.configCallBack2?.Invoke(first, second);
        }
        else
        {
            data.configCallBack?.Invoke(first);
        }

        PopupManager.I.ClosePopup(request);
    }
}
