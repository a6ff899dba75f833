namespace UI;

/// <summary>The lines of the form. Mistakes in tag, name and description are shown beside them.</summary>
sealed partial class AllianceFormLines(SceneObject root) : WindowPart<UIAllianceSettings>(root)
{
    const string Panel = "UpgradePanel/";

    const int MaxLevel = 9999;

    [PopupField(Panel + "Input1/ChangeStateBtn")] BtnIconWidget languageButton;
    [PopupText(Panel + "Input3/Name", "Alliance_Manifesto_Title2")] Text manifestoTitle;
    [PopupField(Panel + "Input3/Num")] SkelninputField manifestoField;
    [PopupField(Panel + "Input3/Num/InputTxt")] TextTranslate manifestoTranslation;
    [PopupField(Panel + "Input3/Num/InputTxtScroll/Viewport/Content/ShowTxt")] Text manifestoHint;
    [PopupField(Panel + "Input3/Tip")] Text manifestoTip;
    [PopupField(Panel + "InputLevel")] SceneObject levelRow;
    [PopupField(Panel + "Input4")] SceneObject joinRow;
    [PopupField("LeftPanel")] SceneObject flagRow;
    [PopupField("Title/translate")] SceneObject translateButton;

    /// <summary>Draft for an alliance that hasn't been founded yet. Kept because buying more diamonds closes the window.</summary>
    AllianceForm? draft;

    /// <summary>The alliance's details when the form was last filled. For a new alliance, the default values.</summary>
    public AllianceForm Saved { get; private set; } = new();

    /// <summary>The details as edited by the player.</summary>
    public AllianceForm Form { get; private set; } = new();

    InputError? ManifestoError => Validate(Form.Manifesto, "Alliance_Manifesto_Title2", 0, AllianceTexts.MaxTextLength);

    /// <summary>Shows the player every mistake in the form. Returns true if there is none.</summary>
    public bool CheckAllLegal()
    {
        InputError[] mistakes = [.. new[] { TagError, NameError, ManifestoError }.OfType<InputError>()];
        foreach (var mistake in mistakes) FloatTips.FloatMsg(mistake.Message);
        return mistakes is [];
    }

    public void Fill()
    {
        Saved = Window.IsCreating ? AllianceForm.New() : AllianceForm.ForOwn();
        Form = Window.IsCreating && draft != null ? draft : Saved.Copy();
        ShowForm();
    }

    protected override void OnLoad()
    {
        manifestoField.Ended = SetManifesto;
        flagRow.Child("BtnBrowse").OnClick(EditFlag);

        // The form keeps the original text until the player clicks into the field.
        translateButton.OnClick(() => manifestoTranslation.Translate(text => manifestoField.Value = text));

        joinRow.Child("Close").OnClick(() => ShowJoinChoice(false));
        OfferJoinRule("Item1", needApply: true);
        OfferJoinRule("Item2", needApply: false);
    }

    protected override void OnShown()
    {
        translateButton.Active = !Window.IsCreating;
        Fill();
    }

    protected override void OnHidden() => draft = Window.IsCreating && !LPlayer.I.IsPlayerInUnion() ? Form : null;

    void OfferJoinRule(string item, bool needApply)
    {
        joinRow.Get<Text>($"Other/{item}/InputTxt").Value = LAllianceMgr.JoinRule(needApply);
        joinRow.Child($"Other/{item}").OnClick(() =>
        {
            Form.NeedApply = needApply;
            ShowForm();
        });
    }

    bool CanEdit(AlliancePermissionEnum right) => Window.IsCreating || LAllianceMgr.I.HavePermission(right);

    void ShowForm()
    {
        ShowName();
        nameButton.OnClick(EditName, CanEdit(AlliancePermissionEnum.UpdateNickname) || CanEdit(AlliancePermissionEnum.UpdateName));
        ShowLanguage();
        ShowAbout();
        ShowLevelRow();
        ShowJoinRow();
        ShowFlag();
        flagRow.Child("BtnBrowse").Active = CanEdit(AlliancePermissionEnum.UpdateFlag);
    }

    void ShowLanguage()
    {
        bool canChooseLanguage = CanEdit(AlliancePermissionEnum.UpdateLang);
        languageButton.ShowLanguage(Form.Lang);
        languageButton.rootObj.OnClick(ChooseLanguage, canChooseLanguage);
        languageButton.rootObj.Child("Arrow").Active = canChooseLanguage;
    }

    void ShowAbout()
    {
        manifestoField.Value = Form.Manifesto;
        manifestoField.Enabled = CanEdit(AlliancePermissionEnum.UpdateDesc);
        manifestoHint.Value = LocalizationMgr.Get(manifestoField.Enabled ? "Alliance_Manifesto_Title" : "Alliance_Notice_No_Content");
        ShowManifestoTip();
    }

    void ShowLevelRow()
    {
        bool canSetLevel = CanEdit(AlliancePermissionEnum.UpdateLevel);
        ShowLevel();
        foreach (string button in (string[])["Click", "Sub", "Add"])
            levelRow.Child(button).OnClick(EditLevel, canSetLevel);
        levelRow.Child("Sub").Active = canSetLevel;
        levelRow.Child("Add").Active = canSetLevel;
    }

    void ShowJoinRow()
    {
        bool canChooseRule = CanEdit(AlliancePermissionEnum.UpdateJoinCond);
        joinRow.Get<Text>("Input/InputTxt").Value = LAllianceMgr.JoinRule(Form.NeedApply);
        joinRow.Child("Input").OnClick(() => ShowJoinChoice(true), canChooseRule);
        joinRow.Child("Input/Arrow").Active = canChooseRule;
        ShowJoinChoice(false);
    }

    void SetManifesto(string text)
    {
        Form.Manifesto = text;
        ShowManifestoTip();
    }

    void ShowManifestoTip() => manifestoTip.Value = ManifestoError?.Hint ?? "";

    static InputError? Validate(
        string text, string titleKey, int minLength, int maxLength, Func<string, bool>? rule = null, string ruleKey = "")
    {
        string title = LocalizationMgr.Get(titleKey);
        string range = LocalizationMgr.Format("UNION_length_limit_less_greater_short_tip", minLength, maxLength);
        return UIInputUtils.CheckTextLegal(text, minLength, maxLength, rule) switch
        {
            UIInputUtils.TooShort => new(range, LocalizationMgr.Format("UNION_length_cant_less", title, minLength)),
            UIInputUtils.TooLong => new(range, LocalizationMgr.Format("UNION_length_cant_greater", title, maxLength)),
            UIInputUtils.Rejected => new(LocalizationMgr.Get("UNION_illegal_word_short_tip"), LocalizationMgr.Get(ruleKey)),
            _ => null,
        };
    }

    void ChooseLanguage() => PopupManager.I.ShowDialog<UIFlagPop>(new UIFlagPopData
    {
        flagData = LAllianceMgr.I.GetAllianceLanData(Form.Lang),
        title = LocalizationMgr.Get("PLAYER_settings_btn_language"),
        btnDesc = LocalizationMgr.Get("MENU_confirm_cap"),
        confirmCallBack = id =>
        {
            if (CH<CNationFlag>.I(id) is { } language) Form.Lang = language.IndexID;
            languageButton.ShowLanguage(Form.Lang);
        },
    });

    void EditFlag() => PopupManager.I.ShowPanel<UIAllianceCreateFlag>(new AllianceCreateFlagData
    {
        unionFlag = Form.Flag,
        OnOK = flag =>
        {
            Form.Flag = flag;
            ShowFlag();
        },
    });

    void ShowFlag()
    {
        UIHelper.SetAllianceFlag(flagRow.Child(LAllianceMgr.IconAllianceSymbol), Form.Flag);
        flagRow.Get<Text>("Text").Value = Window.IsCreating ? "" : LAllianceMgr.FullName(Saved.Tag, Saved.Name);
    }

    void ShowJoinChoice(bool isOpen)
    {
        joinRow.Child("Other").Active = isOpen;
        joinRow.Child("Close").Active = isOpen;
    }

    void EditLevel() => PopupManager.I.ShowPanel<UIPopInput>(new UIPopInputData
    {
        title = LocalizationMgr.Get("Union_Level_Limit_Title"),
        showText = LocalizationMgr.Get("Union_Level_Limit_Desc"),
        tagInputLimitCallBack = (text, _, typed) => IsValidLevelInput(text, typed) ? typed : "",
        configCallBack = text => SetLevel(int.TryParse(text, out int level) ? level : 1),
    });

    static bool IsValidLevelInput(string text, string typed)
    {
        bool hasRoom = text.Length < $"{MaxLevel}".Length;
        return hasRoom && typed.All(char.IsAsciiDigit);
    }

    void ShowLevel() => levelRow.Get<Text>("Click/Text").Value = $"{Form.LimitLevel}";

    void SetLevel(int level)
    {
        Form.LimitLevel = Math.Clamp(level, 0, MaxLevel);
        ShowLevel();
    }

    /// <param name="Hint">Shown beside the line.</param>
    /// <param name="Message">Shown as a toast when the player submits the form.</param>
    sealed record InputError(string Hint, string Message);
}
