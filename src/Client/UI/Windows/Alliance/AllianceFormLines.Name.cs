using static Game.Config.AllianceTexts;

namespace UI;

sealed partial class AllianceFormLines
{
    [PopupField(Panel + "Input1/Click")] SceneObject nameButton;
    [PopupField(Panel + "Input1/Click/Text")] Text nameText;
    [PopupField(Panel + "Input1/Tip")] Text nameTip;

    /// <summary>The server's objections to the tag or name of a new alliance, for example that it is already taken.</summary>
    readonly Dictionary<int, InputError?> refusals = [];

    /// <summary>Null if the value is valid or unchanged.</summary>
    InputError? TagError => Form.Tag == Saved.Tag ? null : ValidateTag() ?? refusals.GetValueOrDefault(LAllianceCreate.Tag);

    /// <inheritdoc cref="TagError"/>
    InputError? NameError => Form.Name == Saved.Name ? null : ValidateName() ?? refusals.GetValueOrDefault(LAllianceCreate.Name);

    void ShowName()
    {
        nameText.Value = Form.Tag == "" && Form.Name == ""
            ? LocalizationMgr.Get("UNION_click_to_input")
            : UIHelper.Tagged(Form.Tag, $"<color=#66E8FF>[{Form.Name}]</color>", ColorText.YELLOW, isApart: true);
        nameTip.Value = (TagError ?? NameError)?.Hint ?? "";
    }

    void EditName() => PopupManager.I.ShowPanel<UIPopInput>(new UIPopInputData
    {
        isAllianceName = true,
        title = LocalizationMgr.Get("Alliance_Setting_Name_Title"),
        showText = LocalizationMgr.Get("Alliance_Name_Input_1"),
        showText2 = LocalizationMgr.Get("Alliance_Name_Input_2"),
        text = Form.Tag,
        text2 = Form.Name,
        tagInputLimitCallBack = (text, _, typed) => text.Length < MaxTagLength && UIInputUtils.AllianceTagRegular(typed) ? typed : "",
        tagInputLimitCallBack2 = (text, _, typed) => text.Length < MaxNameLength ? typed : "",
        configCallBack2 = SetName,
    });

    /// <summary>Takes over the player's input. An empty field keeps the previous value.</summary>
    void SetName(string tag, string name)
    {
        if (tag != "") Form.Tag = tag;
        if (name != "") Form.Name = name;
        refusals.Clear();
        ShowName();
        if (!Window.IsCreating) return;

        if (TagError == null && Form.Tag != "")
            LAllianceCreate.I.CheckUnionCreateStrReq(Form.Tag, LAllianceCreate.Tag);
        if (NameError == null && Form.Name != "")
            LAllianceCreate.I.CheckUnionCreateStrReq(Form.Name, LAllianceCreate.Name);
    }

    [PopupEvent(TEventType.AllianceCreateCheck)]
    void OnChecked(int what, ErrCode verdict)
    {
        string message = GameUtils.GetErrorCodeLocalization(verdict);
        refusals[what] = verdict == ErrCodeSuccess ? null : new(message, message);
        ShowName();
    }

    InputError? ValidateTag() => Validate(
        Form.Tag, "UNION_title_modify_short", MinTagLength, MaxTagLength,
        UIInputUtils.AllianceTagRegular, "UNION_abbreviation_num_and_letter");

    InputError? ValidateName() => Validate(
        Form.Name, "UNION_title_modify_name", MinNameLength, MaxNameLength,
        UIInputUtils.AllianceNameRegular, "UNION_name_cant_include_symbol");
}
