namespace UI;

public sealed class UIReNameData : UIData
{
    public string titleText = "";

    /// <summary>Placeholder for the empty field. It isn't accepted as a name.</summary>
    public string defalutText = "";

    /// <summary>In diamonds.</summary>
    public int cost;

    public Action<string>? ReNameCall;
}

/// <summary>Asks for a name and passes it to the caller.</summary>
[Popup("Player/UIRename")]
public sealed class UIReName : BasePopup
{
    [PopupField("Root/Content/Title/TitleText")] Text title;
    [PopupField("Root/Content/Input")] InputField input;
    [PopupField("Root/Content/Input/Txt")] Text hint;
    [PopupField("Root/Content/FreeBtn")] SceneObject freeButton;
    [PopupField("Root/Content/OKBtn")] SceneObject payButton;
    [PopupField("Root/Content/OKBtn/Layout/Text")] Text price;

    UIReNameData? nameData;

    protected override void OnStart()
    {
        BindClickListener(freeButton, Submit);
        BindClickListener(payButton, Submit);
        input.Submitted = Submit;
    }

    protected override void OnOpenStart()
    {
        nameData = Data as UIReNameData;
        if (nameData == null) return;

        title.Value = nameData.titleText;
        hint.Value = nameData.defalutText;
        input.Value = "";
        int cost = nameData.cost;
        price.Value = $"{cost}";
        ShortageColor.Show(price, () => !PlayerAssetsMgr.I.HasDiamonds(cost));
        freeButton.Active = cost == 0;
        payButton.Active = cost > 0;
    }

    void Submit()
    {
        if (nameData == null)
            Close();
        else if (input.Value == "" || input.Value == nameData.defalutText)
            FloatTips.FloatKey("Player_Name_Change_Rule4");
        else
            UIHelper.CostGoldToDo(Finish, nameData.cost, openComfirmBtn: true);
    }

    void Finish(bool agreed)
    {
        if (!agreed) return;

        nameData?.ReNameCall?.Invoke(input.Value);
        Close();
    }
}
