namespace UI;

public sealed class UIPlayerReNameData : PopupData
{
    /// <summary>Called when the player cancels.</summary>
    public Action? CancelCallBack;

    /// <summary>Called when the name has been saved.</summary>
    public Action? Renamed;

    /// <summary>Text key of the line that says why a name is needed. It disappears when the player starts typing.</summary>
    public string? ReasonKey;
}

/// <summary>
/// Renames the player: the server first checks the name, then changes it. Once the free changes are used up it costs diamonds.
/// </summary>
[Popup("Player/UiPlayerRename")]
[OverTab(HERO, TRAIN, ALLIANCE, WORLD, KeepOpenFor = [ALLIANCE])]
public sealed class UIPlayerReName : HistoricPopup
{
    [PopupField("Root/Content/Title/CloseBtn")] SceneObject closeButton;
    [PopupField("Root/Content/Input")] InputField input;
    [PopupField("Root/Content/ErrorTips")] Text error;
    [PopupField("Root/Content/FreeBtn")] SceneObject freeButton;
    [PopupField("Root/Content/OKBtn")] SceneObject payButton;

    /// <summary>The last name sent to the server; null if this window hasn't sent any. The field may already contain another one.</summary>
    string? asked;

    public override bool DisposeOnClose => true;

    static bool IsFree => LPlayer.I.FreeChangeNameTimes > 0;

    static int Cost => MetaConfig.Player_change_name_cost;

    static bool IsPending => MessageMgr.IsAnswerPending(typeof(ChangeNameCheckAck)) || MessageMgr.IsAnswerPending(typeof(ChangeNameAck));

    protected internal override void OnBack() => Cancel();

    protected override void OnLoad()
    {
        closeButton.OnClick(Cancel);
        freeButton.OnClick(CheckName);
        input.Changed += _ => error.Value = "";
        input.Submitted = Submit;
    }

    protected override void OnPreShown()
    {
        ShowPrice();
        error.Value = Data is UIPlayerReNameData { ReasonKey: { } reason } ? LocalizationMgr.Get(reason) : "";
    }

    protected override void OnShown() => input.Focus();

    static string ErrorKey(ErrCode code) => code switch
    {
        ErrCodePlayerNameAlreadyExist => "PLAYER_already_used_tip",
        ErrCodePlayerNameLenLimit => "Player_Name_Change_Rule2",
        ErrCodePlayerNameBadWord => "Player_Name_Change_Rule3",
        ErrCodePlayerNameNoChange => "Player_Name_Change_Rule4",
        ErrCodePlayerNameLenShort => "Player_Name_Change_Rule1",
        ErrCodePlayerSpecialCharacters => "PLAYER_illegal_word_tip",
        _ => $"{code}",
    };

    void ShowPrice()
    {
        freeButton.Active = IsFree;
        payButton.Active = !IsFree;
        var price = new BtnCostWidget(payButton);
        price.SetBtnClickCallBack(ConfirmPay);
        price.SetData(new VMData(ConfigID.VM_Diamond, Cost));
    }

    void Submit()
    {
        if (IsFree)
            CheckName();
        else
            ConfirmPay();
    }

    void ConfirmPay()
    {
        if (IsPending) return;

        UIHelper.CostGoldToDo(CheckName, Cost, openComfirmBtn: true);
    }

    void CheckName()
    {
        if (IsPending) return;

        asked = input.Value;
        LPlayer.I.ChangeNameCheckReq(asked);
    }

    [PopupEvent(TEventType.PlayerCheckName)]
    void OnChecked(ChangeNameCheckAck answer)
    {
        if (asked == null) return;

        if (answer.errCode != ErrCodeSuccess)
        {
            ShowError(answer.errCode);
        }
        else if (IsFree || PlayerAssetsMgr.I.HasDiamonds(Cost))
        {
            LPlayer.I.ChangeNameReq(asked);
        }
        else
        {
            // The player has run out of diamonds while the name was being checked.
            ItemStoreMgr.I.OpenGetAssetPop(GameCurrencyEnum.CURRENCY_DIAMOND, Cost);
            Hide();
        }
    }

    [PopupEvent(TEventType.PlayerChangeName)]
    void OnChanged(ChangeNameAck answer)
    {
        if (asked == null)
        {
            ShowPrice();
            return;
        }

        if (answer.errCode != ErrCodeSuccess)
        {
            ShowError(answer.errCode);
            return;
        }

        var named = (Data as UIPlayerReNameData)?.Renamed;
        Hide();
        FloatTips.FloatKey("Player_infos_change_name_tips_03");
        named?.Invoke();
    }

    /// <summary>Shows the reason, and focuses the field for another name.</summary>
    void ShowError(ErrCode reason)
    {
        error.Value = LocalizationMgr.Get(ErrorKey(reason));
        input.Focus();
    }

    void Cancel()
    {
        (Data as UIPlayerReNameData)?.CancelCallBack?.Invoke();
        Hide();
    }
}
