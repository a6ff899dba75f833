namespace UI;

public sealed class UIPlayerReNameData : PopupData
{
    /// <summary>Runs when the player leaves by the close button.</summary>
    public Action? CancelCallBack;

    /// <summary>Runs when the name is saved.</summary>
    public Action? Named;

    /// <summary>Key of the line that says why a name is asked for; it goes with the first letter.</summary>
    public string? ReasonKey;
}

/// <summary>
/// Renames the player: the server first checks the name, then changes it. Once the free changes are used up it costs diamonds.
/// </summary>
[Popup("Player/UiPlayerRename")]
[OverTab(HERO, TRAIN, ALLIANCE, WORLD, StaysFor = [ALLIANCE])]
public sealed class UIPlayerReName : HistoricPopup
{
    [PopupField("Root/Content/Title/CloseBtn")] SceneObject closeButton;
    [PopupField("Root/Content/Input")] InputField input;
    [PopupField("Root/Content/ErrorTips")] Text error;
    [PopupField("Root/Content/FreeBtn")] SceneObject freeButton;
    [PopupField("Root/Content/OKBtn")] SceneObject payButton;

    /// <summary>
    /// The name that the server has been asked about; the player may type on. While there is none, answers belong to a form that was closed
    /// meanwhile.
    /// </summary>
    string? asked;

    public override bool DisposeOnClose => true;

    static bool IsFree => LPlayer.I.FreeChangeNameTimes > 0;

    static int Cost => MetaConfig.Player_change_name_cost;

    static bool IsUnderWay => MessageMgr.Owes(typeof(ChangeNameCheckAck)) || MessageMgr.Owes(typeof(ChangeNameAck));

    protected internal override void OnBack() => Cancel();

    protected override void OnLoad()
    {
        closeButton.OnClick(Cancel);
        freeButton.OnClick(CheckName);
        input.Changed += _ => error.Value = "";
        input.Entered = Submit;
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
        price.SetBtnClickCallBack(AskToPay);
        price.SetData(new VMData(ConfigID.VM_Diamond, Cost));
    }

    void Submit()
    {
        if (IsFree)
            CheckName();
        else
            AskToPay();
    }

    void AskToPay()
    {
        if (IsUnderWay) return;

        UIHelper.CostGoldToDo(CheckName, Cost, openComfirmBtn: true);
    }

    void CheckName()
    {
        if (IsUnderWay) return;

        asked = input.Value;
        LPlayer.I.ChangeNameCheckReq(asked);
    }

    [PopupEvent(TEventType.PlayerCheckName)]
    void OnChecked(ChangeNameCheckAck answer)
    {
        if (asked == null) return;

        if (answer.errCode != ErrCodeSuccess)
        {
            Refuse(answer.errCode);
        }
        else if (IsFree || PlayerAssetsMgr.I.HasDiamonds(Cost))
        {
            LPlayer.I.ChangeNameReq(asked);
        }
        else
        {
            // Diamonds have run short while the name was being checked.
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
            Refuse(answer.errCode);
            return;
        }

        var named = (Data as UIPlayerReNameData)?.Named;
        Hide();
        FloatTips.FloatKey("Player_infos_change_name_tips_03");
        named?.Invoke();
    }

    /// <summary>Says why, and takes the next name at once, as a click on the button has taken the keyboard from the field.</summary>
    void Refuse(ErrCode reason)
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
