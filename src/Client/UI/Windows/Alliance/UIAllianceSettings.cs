namespace UI;

public enum UIAllianceSettingStatus { Create, Modify }

public sealed class UIAllianceSettingArgs : PopupData
{
    public UIAllianceSettingStatus status;
}

/// <summary>
/// Founds an alliance, or shows the own one's name, flag, texts and rules for joining. There each line can be changed by who has its right,
/// and only what was changed is sent.
/// </summary>
[OverTab(ALLIANCE)]
[Beside(typeof(UIChat))]
[Popup("Alliance/Ui5015AllianceAnnouncement_q5")]
public sealed partial class UIAllianceSettings : AllianceEntrance
{
    const string Board = "CentreOther/Animation/", Panel = Board + "UpgradePanel/", Buttons = Panel + "Btns/";

    [PopupField(Board + "Title/TitleText")] Text title;
    [PopupField(Buttons + "Btn1/BtnGoldM2")] BtnCostWidget createButton;
    [PopupField(Buttons + "Btn1/BtnConfirm")] ButtonScale confirmButton;
    [PopupField(Buttons + "MessageBoardBtn")] SceneObject boardButton;
    [PopupField(Buttons + "MessageBoardBtn/redpoint")] SceneObject boardMark;
    [PopupField(Panel + "AllianceListBtn")] SceneObject listButton;
    [PopupField(Panel + "ExitBtn")] SceneObject exitButton;
    [PopupField(Board + "Title/translate")] SceneObject translateButton;

    /// <summary>What was written for an alliance that isn't founded yet: the way to more diamonds closes the window.</summary>
    AllianceForm? unfinished;

    /// <summary>As the alliance is, and as it stands in the form.</summary>
    AllianceForm saved = new(), form = new();

    /// <summary>What is saved with each answer that is still to come. They come in this order.</summary>
    readonly Queue<Action> sent = [];
    bool isRefused;

    public override bool PopBackEnabled => true;

    bool IsCreating => Data is not UIAllianceSettingArgs { status: UIAllianceSettingStatus.Modify };

    protected override void OnLoad()
    {
        BindRows();
        confirmButton.SceneObject.OnClick(SendChanges);
        boardButton.OnClick(() =>
            PopupManager.I.ShowPanel<UIAllianceMessageBoard>(new UIAllianceMessageBoardData { unionId = LPlayer.I.UnionID }));
        listButton.OnClick(() => PopupManager.I.ShowPanel<UIAllianceList_q5>());
        exitButton.OnClick(UIAllianceMain.ConfirmLeaving);

        // To be read, not to be saved with the next change.
        translateButton.OnClick(() => aboutTranslation.Translate(text => aboutField.Value = text));
    }

    protected override void OnShown()
    {
        base.OnShown();
        title.Value = LocalizationMgr.Get(IsCreating ? "UNION_title_create_union" : "UNION_setting_setting_cap");
        createButton.rootObj.Active = IsCreating;
        foreach (var node in new[] { confirmButton.SceneObject, boardButton, listButton, exitButton, translateButton })
            node.Active = !IsCreating;

        ShowPrice();
        saved = IsCreating ? AllianceForm.New() : AllianceForm.OfOwn();
        form = saved.Copy();
        sent.Clear();
        confirmButton.interactable = Rights().Any(right => LAllianceMgr.I.HavePermission(right));
        if (IsCreating) form = unfinished ?? form;
        ShowForm();
        ShowBoardMark();
    }

    protected override void OnHidden()
    {
        base.OnHidden();
        unfinished = IsCreating && !LPlayer.I.IsPlayerInUnion() ? form : null;
    }

    /// <summary>The form is checked before the price, so the button keeps its own action while the player can't pay.</summary>
    [PopupEvent(TEventType.RefreshAssetAck)]
    void ShowPrice()
    {
        var price = LAllianceMgr.I.CreateUnionCoinNum()!;
        createButton.SetData(new VMData(price.Id, price.Val));
        createButton.SetBtnClickCallBack(Create);
    }

    [PopupEvent(TEventType.GetUnionMessageAck)]
    void ShowBoardMark() => boardMark.Active = !IsCreating && AllianceGameData.I.AlliancMsgBoardData.HaveSelfUnionNewMsg;

    [PopupEvent(TEventType.AllianceNameChange)]
    [PopupEvent(TEventType.AllianceNicknameChange)]
    [PopupEvent(TEventType.AllianceManifestoChange)]
    [PopupEvent(TEventType.AllianceFlagChange)]
    [PopupEvent(TEventType.AllianceLangChange)]
    [PopupEvent(TEventType.AllianceLimitLevelChange)]
    [PopupEvent(TEventType.AllianceJoinConditionChange)]
    void OnSaved(bool isDone)
    {
        if (isDone) EventMgr.FireEvent(TEventType.AllianceSettingChange);
        if (sent.TryDequeue(out var keep) && isDone) keep();
        isRefused |= !isDone;

        // Who reads that a name is taken goes on with what he has typed.
        if (sent.Count == 0 && !isRefused) Close();
    }

    /// <summary>What was under way stays without an answer.</summary>
    [PopupEvent(TEventType.ReconnectSuccess)]
    void OnReconnected() => sent.Clear();

    void Create()
    {
        if (form.Tag == "" || form.Name == "")
        {
            FloatTips.FloatKey(form.Tag == "" ? "UNION_input_union_abbreviation" : "UNION_input_union_name");
            return;
        }
        if (!CheckAllLegal()) return;

        var price = LAllianceMgr.I.CreateUnionCoinNum()!;
        if (PlayerAssetsMgr.I.GetVMCount(price.Id) < price.Val)
        {
            ItemStoreMgr.I.OpenGetAssetPop(GameCurrencyEnum.CURRENCY_DIAMOND, price.Val);
            return;
        }
        if (!OwnName.IsChosenOrAsk(Create)) return;

        string question = LocalizationMgr.Format(
            "UNION_whether_create_union", $"<color=#5B28FF>{UIStringUtils.ExchangeCostValue(price.Val)}</color>");
        UIHelper.CostGoldToDo(isAgreed =>
        {
            if (isAgreed) LAllianceCreate.I.CreateUnionReq(
                form.Tag, form.Name, form.Manifesto, form.Flag, form.NeedApply, form.Lang, form.LimitLevel);
        }, price.Val, LocalizationMgr.Get("UNION_title_create_union"), question);
    }

    void SendChanges()
    {
        if (!CheckAllLegal()) return;

        var manager = LAllianceMgr.I;
        var now = form.Copy();
        (bool IsChanged, Action Send, Action Keep)[] changes =
        [
            (now.Tag != saved.Tag, () => manager.UpdateUnionNickNameReq(now.Tag), () => saved.Tag = now.Tag),
            (now.Name != saved.Name, () => manager.UpdateUnionNameReq(now.Name), () => saved.Name = now.Name),
            (now.Manifesto != saved.Manifesto, () => manager.UpdateUnionManifestoReq(now.Manifesto), () => saved.Manifesto = now.Manifesto),
            (now.PackedFlag != saved.PackedFlag, () => manager.UpdateUnionFlagReq(now.PackedFlag), () => saved.Flag = now.Flag),
            (now.Lang != saved.Lang, () => manager.UpdateUnionLangReq(now.Lang), () => saved.Lang = now.Lang),
            (now.NeedApply != saved.NeedApply, () => manager.UpdateUnionJoinConditionReq(now.NeedApply),
                () => saved.NeedApply = now.NeedApply),
            (now.LimitLevel != saved.LimitLevel, () => manager.UpdateUnionLevelReq(now.LimitLevel),
                () => saved.LimitLevel = now.LimitLevel),
        ];
        isRefused = false;
        foreach (var (_, send, keep) in changes.Where(change => change.IsChanged))
        {
            sent.Enqueue(keep);
            send();
        }
    }

    static IEnumerable<AlliancePermissionEnum> Rights() =>
    [
        AlliancePermissionEnum.UpdateNickname, AlliancePermissionEnum.UpdateName, AlliancePermissionEnum.UpdateDesc,
        AlliancePermissionEnum.UpdateJoinCond,
        AlliancePermissionEnum.UpdateFlag, AlliancePermissionEnum.UpdateLang, AlliancePermissionEnum.UpdateLevel,
    ];

    /// <summary>What can be written about an alliance.</summary>
    sealed class AllianceForm
    {
        public string Tag = "", Name = "", Manifesto = "";
        public UnionFlagInfo Flag = new();
        public int Lang, LimitLevel = 1;
        public bool NeedApply;

        public uint PackedFlag => LAllianceMgr.Table2UnionFlag(Flag);

        public static AllianceForm New() => new()
        {
            Flag = LAllianceMgr.I.RandomUnionFlagDisplayInfo(),
            Lang = (LAllianceMgr.I.GetDefualtFlag() ?? LAllianceMgr.I.LanCfgMap.Values.First()).IndexID,
        };

        public static AllianceForm OfOwn() => new()
        {
            Tag = LAllianceMgr.I.GetUnionNickName(),
            Name = LAllianceMgr.I.GetUnionName(),
            Manifesto = LAllianceMgr.I.GetUnionManifesto(),
            Flag = LAllianceMgr.I.GetUnionFlag(),
            Lang = LAllianceMgr.I.GetUnionLangId(),
            LimitLevel = LAllianceMgr.I.GetUnionLevelLimit(),
            NeedApply = LAllianceMgr.I.IsUnionNeedApply(),
        };

        public AllianceForm Copy() => (AllianceForm)MemberwiseClone();
    }
}
