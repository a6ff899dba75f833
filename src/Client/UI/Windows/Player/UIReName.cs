namespace UI;

public sealed class UIReNameData : UIData
{
    public string titleText = "";

    /// <summary>Stands in the empty field, and is refused as a name.</summary>
    public string defalutText = "";

    /// <summary>In diamonds.</summary>
    public int cost;

    public Action<string>? ReNameCall;
}

/// <summary>Asks for a name and hands it to whoever opened the window.</summary>
[Popup("Player/UIRename")]
public sealed class UIReName : BasePopup
{
    [PopupField("Root/Content/Title/TitleText")] Text title;
    [PopupField("Root/Content/Input")] InputField input;
    [PopupField("Root/Content/Input/Txt")] Text hint;
    [PopupField("Root/Content/FreeBtn")] SceneObject freeButton;
    [PopupField("Root/Content/OKBtn")] SceneObject payButton;
    [PopupField("Root/Content/OKBtn/Layout/Text")] Text price;

    UIReNameData? mNameData;

    protected override void OnStart()
    {
        BindClickListener(freeButton, Submit);
        BindClickListener(payButton, Submit);
    }

    protected override void OnOpenStart()
    {
        mNameData = Data as UIReNameData;
        if (mNameData == null) return;

        title.Value = mNameData.titleText;
        hint.Value = mNameData.defalutText;
        input.Value = "";
        price.Value = $"{mNameData.cost}";
        (freeButton.Active, payButton.Active) = (mNameData.cost == 0, mNameData.cost > 0);
    }

    void Submit()
    {
        if (mNameData == null)
            Close();
        else if (input.Value == "" || input.Value == mNameData.defalutText)
            FloatTips.FloatKey("Player_Name_Change_Rule4");
        else
            UIHelper.CostGoldToDo(Finish, mNameData.cost, openComfirmBtn: true);
    }

    void Finish(bool agreed)
    {
        if (!agreed) return;

        mNameData?.ReNameCall?.Invoke(input.Value);
        Close();
    }
}
