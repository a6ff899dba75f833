namespace UI;

public sealed class UILoginProtocolData : UIData
{
    /// <summary>Hears true when the player agrees.</summary>
    public Action<bool>? callback;

    /// <summary>The terms are only read, not agreed to.</summary>
    public bool isOnlyRead;
}

/// <summary>The terms of service: to be agreed to, or only to be read.</summary>
public sealed class UILoginProtocol : UIBase
{
    [PopupField("Agree")] Toggle agree;
    [PopupField("Animation/BtnGreen")] SceneObject button;

    public override string assetPath => "Login/UILoginProtocol";

    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;

    bool IsOnlyRead => InitData is UILoginProtocolData { isOnlyRead: true };

    public static void ShowMenu(bool isView) => WndMgr.Show<UILoginProtocol>(new UILoginProtocolData { isOnlyRead = isView });

    protected override void OnLoad()
    {
        agree.Changed += on => button.Get<ButtonScale>().Interactable = on || IsOnlyRead;
        button.OnClick(Answer);
    }

    protected override void OnShown()
    {
        agree.SceneObject.Active = !IsOnlyRead;
        button.Get<ButtonScale>().Interactable = agree.On || IsOnlyRead;
    }

    void Answer()
    {
        if (!IsOnlyRead && !agree.On) return;

        WndMgr.Hide<UILoginProtocol>();
        if (!IsOnlyRead) (InitData as UILoginProtocolData)?.callback?.Invoke(true);
    }
}
