namespace UI;

public sealed class UICityBuffTipData : PopupData
{
    /// <summary>Localized texts.</summary>
    public string Title = "", Content = "", ConfirmBtnDes = "", CancleBtnDes = "";

    public Action? BtnConfirmCallBack, BtnCancleCallBack;

    /// <summary>2 for a question, or 1 to only show the close button.</summary>
    public int ShowBtnCount = 1;
}

/// <summary>Says why a shield can't be activated now, or asks for confirmation before extending one.</summary>
[Popup("ProtectionCover/UIProtectInfomation")]
public sealed class UICityBuffTip : HistoricPopup
{
    [PopupField("Root/Title/TitleText")] Text title;
    [PopupField("Root/ContentText")] Text content;
    [PopupField("Root/Btns/GreenBtn")] SceneObject confirm;
    [PopupField("Root/Btns/GreenBtn/Text")] Text confirmText;
    [PopupField("Root/Btns/RenBtn")] SceneObject cancel;
    [PopupField("Root/Btns/RenBtn/Text")] Text cancelText;

    public override EPopPanelType PopPanelType => EPopPanelType.PopUp;

    UICityBuffTipData Tip => (UICityBuffTipData)Data!;

    public static void ShowMessage(string key) => PopupManager.I.ShowPanel<UICityBuffTip>(new UICityBuffTipData
    {
        Title = LocalizationMgr.Get("MAIL_mail_pop_up_title"),
        Content = LocalizationMgr.Get(key),
        CancleBtnDes = LocalizationMgr.Get("UI_Button_Menuclose"),
    });

    public static void Ask(string key, Action onConfirm) => PopupManager.I.ShowPanel<UICityBuffTip>(new UICityBuffTipData
    {
        Title = LocalizationMgr.Get("MAIL_mail_pop_up_title"),
        Content = LocalizationMgr.Get(key),
        ConfirmBtnDes = LocalizationMgr.Get("Player_infos_avatar_btn_01"),
        CancleBtnDes = LocalizationMgr.Get("MENU_cancel_cap"),
        BtnConfirmCallBack = onConfirm,
        ShowBtnCount = 2,
    });

    protected override void OnLoad()
    {
        confirm.OnClick(() => CloseAndInvoke(Tip.BtnConfirmCallBack));
        cancel.OnClick(() => CloseAndInvoke(Tip.BtnCancleCallBack));
    }

    protected override void OnShown()
    {
        title.Value = Tip.Title;
        content.Value = Tip.Content;
        confirmText.Value = Tip.ConfirmBtnDes;
        cancelText.Value = Tip.CancleBtnDes;
        confirm.Active = Tip.ShowBtnCount > 1;
    }

    void CloseAndInvoke(Action? callback)
    {
        Close();
        callback?.Invoke();
    }
}
