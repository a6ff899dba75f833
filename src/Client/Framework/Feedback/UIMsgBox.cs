namespace UI;

/// <summary>
/// General message box with a title, a text and up to two buttons. A new box covers the previous one until it is answered.
/// </summary>
[Popup(MessageBoxView.Template)]
public class UIMsgBox : HistoricPopup
{
    [PopupField(MessageBoxView.Board)] MessageBoxView view;

    ClickGuard came;

    /// <summary>Shows a box, unless loading has failed for good.</summary>
    public static void Push(
        EMsgBoxType typ, string title, string content, MsgBoxBtnParam? btn1data = null, MsgBoxBtnParam? btn2data = null,
        ButtonColorGroup colorGroup = ButtonColorGroup.Default) =>
        Push(typ, title, content, isOpenSecondBtn: false, OpenSecondEnum.Gold, btn1data, btn2data, closedata: null, colorGroup);

    /// <summary>Shows a box with an optional "Don't ask again" toggle and a callback for when it closes.</summary>
    public static void Push(
        EMsgBoxType typ, string title, string content, bool isOpenSecondBtn, OpenSecondEnum openSecondEnum, MsgBoxBtnParam? btn1data,
        MsgBoxBtnParam? btn2data = null, MsgCloseBtnParam? closedata = null, ButtonColorGroup colorGroup = ButtonColorGroup.Default)
    {
        if (ResourceMgr.HasGivenUp) return;

        PopupManager.I.ShowDialog<UIMsgBox>(new UIMsgBoxInitData
        {
            Typ = typ,
            Title = title,
            Content = content,
            IsOpenSecondBtn = isOpenSecondBtn,
            openSecondEnum = openSecondEnum,
            Btn1data = btn1data,
            Btn2data = btn2data,
            Closedata = closedata,
            colorGroup = colorGroup,
            SourceButton = RunningClick.Button,
        });
    }

    /// <summary>Asks for confirmation: the right button confirms, the left one cancels.</summary>
    public static void Ask(string title, string question, Action confirmed, EMsgBoxType type = EMsgBoxType.two_nc) =>
        Push(type, title, question, CancelButton(), ConfirmButton(confirmed));

    /// <summary>Asks for confirmation of an action that is hard to undo. The left button confirms here, and is red.</summary>
    public static void Warn(string title, string question, Action confirmed, EMsgBoxType type = EMsgBoxType.two_nc) =>
        Confirm(title, question, confirmed, type, ButtonColorGroup.RedBlue);

    /// <summary>Asks for confirmation: the left button confirms, the right one cancels.</summary>
    public static void Confirm(
        string title, string question, Action confirmed, EMsgBoxType type = EMsgBoxType.two_nc,
        ButtonColorGroup colors = ButtonColorGroup.Default) =>
        Push(type, title, question, ConfirmButton(confirmed), CancelButton(), colors);

    /// <summary>Shows the explanation behind a help button, with a single button to close it.</summary>
    public static void Explain(string textKey) => Push(
        EMsgBoxType.one_nc, LocalizationMgr.Get("MAIL_mail_pop_up_title"), LocalizationMgr.Get(textKey),
        new(LocalizationMgr.Get("LC_MENU_confirm_cap")));

    public static bool CheckMsgBoxState() => PopupManager.I.FindPopupFromPool<UIMsgBox>()?.IsShow == true;

    /// <summary>Tells the player that the connection is lost. Without a callback, the button restarts the game.</summary>
    public static void PushNetDisconnectBox(Action? onClick = null) => PushNetErrorCodeBox(onClick ?? PlatformUtility.RestartGame);

    /// <summary>Tells the player that the connection is lost, with the error code if there is one. Replaces an earlier box.</summary>
    public static void PushNetErrorCodeBox(Action? onClick, string? errorCode = null)
    {
        string code = string.IsNullOrEmpty(errorCode) ? "" : $"[{errorCode}]";
        PopupManager.I.ClearDialog<BoxNetDisconnect>();
        PopupManager.I.ShowDialog<BoxNetDisconnect>(new UIMsgBoxInitData
        {
            Typ = EMsgBoxType.one_nc,
            Title = LocalizationMgr.Get("MENU_server_disconnected_title"),
            Content = LocalizationMgr.Get("MENU_server_disconnected_desc") + code,
            Btn1data = new(LocalizationMgr.Get("MENU_reconnect_cap"), onClick) { AcceptsEnter = true },
        });
    }

    protected internal override void OnBack() => Finish(Data as UIMsgBoxInitData ?? new(), Context!);

    protected internal override void OnEnter()
    {
        if (Data is not UIMsgBoxInitData data) return;

        int buttons = ButtonsOf(data).Length;
        bool onlyCloses = buttons == 1 && data.Btn1data?.func == null;
        if (buttons > 1 && data.Btn2data is { AcceptsEnter: true })
            OnClickBtn2(data, Context!);
        else if (onlyCloses || data.Btn1data is { AcceptsEnter: true })
            OnClickBtn1(data, Context!);
    }

    protected override void OnShown()
    {
        MessageBoxView.PlayPrompt();
        came = ClickGuard.Now;

        var data = Data as UIMsgBoxInitData ?? new();
        var request = Context!;
        view.Show(data.Title, data.Content);
        view.ToggleRow.Active = data.IsOpenSecondBtn;
        view.Toggle.Show(false, on => EventMgr.FireEvent(TEventType.SecondConfirm, on));
        view.CloseButton.Active = data.Typ is not (EMsgBoxType.one_nc or EMsgBoxType.two_nc);
        view.CloseButton.OnClick(() => HandleClick(() => Finish(data, request)));
        ShowButtons(data, request);
    }

    static MsgBoxBtnParam ConfirmButton(Action confirmed) => new(LocalizationMgr.Get("MENU_confirm_cap"), confirmed);

    static MsgBoxBtnParam CancelButton() => new(LocalizationMgr.Get("MENU_cancel_cap"));

    void ShowButtons(UIMsgBoxInitData data, Context request)
    {
        var buttons = ButtonsOf(data);
        if (buttons.Length > 0)
            view.AddButton(buttons[0], data.Btn1data?.str ?? "", () => HandleClick(() => OnClickBtn1(data, request)));
        if (buttons.Length > 1)
            view.AddButton(buttons[1], data.Btn2data?.str ?? "", () => HandleClick(() => OnClickBtn2(data, request)));
    }

    MessageBoxView.Button[] ButtonsOf(UIMsgBoxInitData data) => (data.Typ, data.colorGroup) switch
    {
        (EMsgBoxType.zero or EMsgBoxType.zero_nc, _) => [],
        (EMsgBoxType.one or EMsgBoxType.one_nc, ButtonColorGroup.Red) => [view.Red],
        (EMsgBoxType.one or EMsgBoxType.one_nc, ButtonColorGroup.Golden) => [view.Gold],
        (EMsgBoxType.one or EMsgBoxType.one_nc, ButtonColorGroup.Green) => [view.Green],
        (EMsgBoxType.one or EMsgBoxType.one_nc, _) => [view.Blue],
        (_, ButtonColorGroup.RedGreen) => [view.Red, view.Green],
        (_, ButtonColorGroup.RedGold) => [view.Red, view.Gold],
        (_, ButtonColorGroup.RedBlue) => [view.Red, view.Blue],
        (_, ButtonColorGroup.GreenGold) => [view.Green, view.Gold],
        (_, ButtonColorGroup.GreenBlue) => [view.Green, view.Blue],
        (_, ButtonColorGroup.BlueGlod or ButtonColorGroup.Default) => [view.Blue, view.Gold],
        (_, ButtonColorGroup.BlueBlue) => [view.Blue, view.SecondBlue],
        _ => [view.Blue, view.Red],
    };

    /// <summary>Runs a click handler, unless the click came before the player could have read the question.</summary>
    void HandleClick(Action click)
    {
        if (came.AcceptsAnswers) click();
    }

    static void HandleAnswer(MsgBoxBtnParam? button, UIMsgBoxInitData data, Context request)
    {
        Refusal.Agree(data.SourceButton, () =>
        {
            button?.func?.Invoke(button.param);
            if (button?.isClickAutoClose != false) Finish(data, request);
        });
    }

    /// <summary>
    /// Runs the closing callback and closes the request. The popup itself may already show the next box, if a callback has opened one.
    /// </summary>
    static void Finish(UIMsgBoxInitData data, Context request)
    {
        data.Closedata?.func?.Invoke(data.Closedata.param);
        PopupManager.I.ClosePopup(request);
    }

    static void OnClickBtn1(UIMsgBoxInitData data, Context request) => HandleAnswer(data.Btn1data, data, request);

    void OnClickBtn2(UIMsgBoxInitData data, Context request)
    {
        if (data.IsOpenSecondBtn) MaskGameData.I.SecondConfirm[(int)data.openSecondEnum] = view.Toggle.On;
        HandleAnswer(data.Btn2data, data, request);
    }
}

/// <summary>The notice of a lost connection.</summary>
public sealed class BoxNetDisconnect : UIMsgBox, IRequiresAnswer;
